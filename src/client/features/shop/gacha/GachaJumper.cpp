// Jump links to the capsule machines.
#include "client/features/hall/home/HallJumps.h"
#include "client/features/progress/jump/Jumper.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/shop/gacha/GachaEvents.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "framework/mvc/BaseController.h"

namespace client::jumping {
namespace {

void OpenGacha(const JumpLink&) {
    if (!HasPlayed(UnlockFeature::Shop)) return ShowUnlockOnPage(Page::Adventure);
    CloseAboveHall();
    SendViewCmd(UICMD::RefreshGachaMainView);
    SwitchToPage(Page::Shop);
}

} // namespace

JUMPER(
    Gacha, .CloseAllWnd = true,
    .IsUnlocked = [](const JumpLink&) { return GashaponController::Instance().IsUnLocked(); },
    .ShowLockTips = [](const JumpLink&) { LockGate::Of(Feature::Gashapon).ShowLockedText(); }, .JumpWnd = OpenGacha)

} // namespace client::jumping
