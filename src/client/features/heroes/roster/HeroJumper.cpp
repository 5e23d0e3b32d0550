// Jump links to the heroes' page.
#include "client/features/hall/home/HallJumps.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/progress/jump/Jumper.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/BaseController.h"

namespace client::jumping {
namespace {

void ShowHeroLockTips(const JumpLink&) {
    const LockGate gate = LockGate::Of(Feature::HeroTab);
    // The index picks the tip out of gate.Texts. It stays -1 unless the manager names a failed
    // condition, and the range check below also covers a gate with fewer texts than conditions; in
    // both cases no tip is shown.
    int32_t index = -1;
    if (UnlockManager::IsUnlockedWithIndex(gate.Conditions, gate.Relation, index)) return;
    if (index >= 0 && static_cast<size_t>(index) < gate.Texts.size())
        MessageBoxView::ShowTips(LocalizedStr(gate.Texts[static_cast<size_t>(index)]));
}

void OpenHeroPage(const JumpLink& link) {
    // Until the unlock of the hero page has been played, the jump leads to the adventure page
    // instead, and the tab and hero in the link are dropped.
    if (!HasPlayed(UnlockFeature::HeroPage)) return ShowUnlockOnPage(Page::Adventure);
    CloseAboveHall();
    HallView::Show(false, HallNavItem::Adventure);
    SwitchToPage(Page::Hero);
    SendViewCmd(UICMD::SwitchHeroTab, static_cast<HeroWndTab>(link.HeroWndTab));
    // An id of 0 means that the link names no hero, so only the tab is switched.
    if (link.HeroID != 0) SendViewCmd(UICMD::SwitchHeroTabHeroID, link.HeroID);
}

} // namespace

JUMPER(
    HeroMain, .CloseAllWnd = true,
    .IsUnlocked = [](const JumpLink&) { return LockGate::Of(Feature::HeroTab).IsOpen(); },
    .ShowLockTips = ShowHeroLockTips, .JumpWnd = OpenHeroPage)

} // namespace client::jumping
