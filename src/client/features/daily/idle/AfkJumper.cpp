// Jump links to idle production.
#include "client/features/daily/idle/AfkController.h"
#include "client/features/daily/idle/AfkUnlockShows.h"
#include "client/features/daily/idle/views/AfkMainView.h"
#include "client/features/hall/home/HallJumps.h"
#include "client/features/progress/jump/Jumper.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/DataTableManager.h"
#include "config/Global.h"
#include "config/records/AfkProjectDefine.h"
#include "config/records/AfkTeamDefine.h"
#include "config/records/GlobalDefine.h"
#include "framework/mvc/UIManager.h"

namespace client {

// Only named as template arguments below, so declarations are enough; AfkMainView needs its header
// because a method of it is called.
class AfkAccelerateView;
class AfkTeamView;
class AfkTreasureInfoView;

namespace jumping {
namespace {

// A link's InfoWndType.
enum AfkWindow { AfkMain, AfkAcceleration, AfkTreasure, AfkTeam };

// One open slot or project is enough for its window, and empty lists count as locked. Acceleration
// looks at the total of token uses, not at those left, so the link stays open after the day's uses
// are spent.
bool IsAfkUnlocked(const JumpLink& link) {
    const AfkController& idle = AfkController::Instance();
    switch (link.InfoWndType) {
    case AfkTeam: return std::ranges::any_of(idle.GetAfkSlots(), [](const auto& slot) { return slot->IsUnlocked; });
    case AfkTreasure:
        return std::ranges::any_of(idle.GetAfkProjects(), [](const auto& one) { return one->IsUnlock(); });
    case AfkAcceleration: return idle.TotalTokenTimes() > 0;
    default: return LockGate::Of(Feature::Afk).IsOpen();
    }
}

// Reached when no row is open, so the first row's condition stands for the whole window. It is a
// template because the two tables have different row types. An empty table shows nothing.
template <class Rows>
void ShowLockOfFirstRow(const Rows& rows) {
    if (!rows.empty()) LockGate{.Conditions = rows[0].UnlockCondition, .Texts = rows[0].UnlockText}.ShowLockedText();
}

void ShowAfkLockTips(const JumpLink& link) {
    const auto tables = config::DataTableManager::Instance().ConfigData();
    const auto levels = config::Global::Define()->AfkQuickenTokenTimeCondition;
    switch (link.InfoWndType) {
    case AfkTeam: return ShowLockOfFirstRow(tables->AfkTeam);
    case AfkTreasure: return ShowLockOfFirstRow(tables->AfkProject);
    case AfkAcceleration:
        if (!levels.empty()) MessageBoxView::ShowTips(config::MessageType::InsufficientCharacterLv, levels[0]);
        return;
    default: LockGate::Of(Feature::Afk).ShowLockedText();
    }
}

// Until the entry's unlock show has been played, every link leads to the adventure page, where
// that show belongs.
void OpenAfk(const JumpLink& link) {
    if (!HasPlayed(UnlockFeature::AfkEntry)) return ShowUnlockOnPage(Page::Adventure);
    switch (link.InfoWndType) {
    // Windows lying over the main view are closed first, or they would still cover it.
    case AfkMain: UIManager::Instance().CloseAllUIAboveUI<client::AfkMainView>(); return AfkMainView::ShowFromEntry();
    case AfkAcceleration: return BringUp<client::AfkAccelerateView>();
    case AfkTreasure: {
        const auto show = ShowSysManager::Instance().TryGetSys<AfkIncomEntryUnlockShow>();
        // While the unlock show of the treasure entry still has data waiting, the link stops at
        // the main view instead of going past it to the treasure window. The team link below does
        // the same with its own show.
        const bool isShowDue = show && show->Data;
        return BringUp(isShowDue ? UIID::GetID<client::AfkMainView>() : UIID::GetID<client::AfkTreasureInfoView>());
    }
    case AfkTeam: {
        const auto show = ShowSysManager::Instance().TryGetSys<AfkTeamSettingEntryUnlockShow>();
        return BringUp(show && show->Data ? UIID::GetID<client::AfkMainView>() : UIID::GetID<client::AfkTeamView>());
    }
    }
}

} // namespace

JUMPER(Afk, .IsUnlocked = IsAfkUnlocked, .ShowLockTips = ShowAfkLockTips, .JumpWnd = OpenAfk)

} // namespace jumping
} // namespace client
