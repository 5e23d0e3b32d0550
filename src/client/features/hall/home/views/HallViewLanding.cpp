// Where the player arrives when the hall opens: on which page, and with which window above it.
#include "base/Logger.h"
#include "client/app/Stages.h"
#include "client/debug/LogTag.h"
#include "client/features/adventure/challenge/ChallengeEvents.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/views/LevelWndView.h"
#include "client/features/daily/activities/ActivityEvents.h"
#include "client/features/daily/activities/catching/CatchMonsterActivityController.h"
#include "client/features/daily/activities/catching/CatchMonsterMainWnd.h"
#include "client/features/daily/activities/concert/BeatActivityController.h"
#include "client/features/daily/activities/concert/BeatActivityMainView.h"
#include "client/features/daily/battlepass/BattlePassController.h"
#include "client/features/daily/battlepass/views/BattlePassView.h"
#include "client/features/daily/battlepass/views/HeroTrialLevelMain.h"
#include "client/features/daily/idle/views/AfkEventViews.h"
#include "client/features/daily/idle/views/AfkMainView.h"
#include "client/features/hall/home/HallEvents.h"
#include "client/features/hall/home/views/HallPages.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/run/FightSettlement.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/ui/common/TransitionView.h"
#include "config/DataTableManager.h"
#include "config/records/BattlePassDefine.h"
#include "config/records/LevelDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Waits.h"

namespace client {

// These views are named only as template arguments of UIManager::Show, so a declaration is enough
// here and their headers aren't needed.
class BossRushMainView;
class BranchRegionMainView;
class PlaybackView;
class PlotRegionView;
class RacingMainView;

using config::PlayMode;

// Splits into two paths. An ordinary opening tries the level quest, then a run to resume, and only
// then announces the hall and queues the pop-ups. An opening with showLevelView_ set looks for the
// place that the player came from instead.
void HallView::OnShowDone() {
    TransitionView::Close();
    if (!showLevelView_) {
        // The order counts: HasResumeBreakPoint is asked only if no level quest was shown. Either
        // one takes the place of the pop-ups, so EnteredHallView isn't triggered then.
        if (TryShowLevelQuest() || HasResumeBreakPoint()) return;
        EventDispatcher::TriggerEvent(EventDef::EnteredHallView, curItem_);
        return AddAutoEject();
    }
    // The tutorial ignores the hall's page until this is cleared, so clear it on every way out.
    const Subscription landing([this] { showLevelView_ = false; });
    // A playback returns to its own view, but only within the same session. After a fresh login
    // the login path wins, and otherwise the last run decides. An empty result from LandAfterRun
    // leaves the current page as it is.
    if (RogueLikeGame::IsLastGameStartedWithOption(BootGameOption::Playback) && !HasJustLoggedIn())
        Shown().Add(CallLater(0.4f, [] { UIManager::Instance().Show<PlaybackView>(); }));
    else if (HasJustLoggedIn())
        LandAfterLogin();
    else if (const std::optional<HallNavItem> page = LandAfterRun())
        SwitchToPage(*page, false);
}

// Tries the candidates in order and stops at the first that applies: an interrupted run, a newly
// opened infinite mode, the level quest, and at last the pop-ups.
void HallView::LandAfterLogin() {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    PlayMode playMode{};
    int32_t levelID = 0;
    // The call fills in playMode and levelID, which mean something only when it returns true.
    if (breakPoints.HasResumeBreakPoint(playMode, levelID)) {
        if (playMode != PlayMode::Infinite) return; // the hall stage offers to resume it
        BackToInfiniteMode(levelID);
        // The quick resume entry is cleared only after BackToInfiniteMode has used the level ID,
        // and it's cleared even when that found no entry to return to.
        return breakPoints.Model().ClearQuickResumeBp();
    }
    RegionController& regions = RegionController::Instance();
    // If the controller names a region but has no data for it, the code falls through to the level
    // quest and the pop-ups.
    if (const auto regionID = regions.HasAnyInfModeUnlockShow())
        if (const auto region = regions.GetRegionData(*regionID))
            return OpenLevelWindow(region->InfiniteLevelID(), UICMD::BackToLevelViewAndShowInfModeUnlock);
    if (!TryShowLevelQuest()) AddAutoEject();
}

// Turns the mode of the last run into a page, and opens the matching window on the way. An empty
// result means that the window, if there is one, simply lies above the page that the hall already
// has.
std::optional<HallNavItem> HallView::LandAfterRun() {
    const FightSettlement& settlement = FightSettlement::Instance();
    const int32_t levelID = settlement.LastLevelID;
    switch (settlement.LastPlayedMode) {
    case PlayMode::Adventure: return LandAfterAdventure(levelID);
    case PlayMode::Infinite: return BackToInfiniteMode(levelID);
    case PlayMode::Racing:
    case PlayMode::BossRush:
    case PlayMode::Trophy:
    case PlayMode::ElementRegion: LandAfterChallenge(levelID); return HallNavItem::Challenge;
    case PlayMode::Catch:
        // The activity can end while the run lasts. The player then lands on the plain hall.
        // Otherwise the window is opened first, so that it's there when the command with the level
        // is sent.
        if (!CatchMonsterActivityController::Instance().HasActivity()) break;
        CatchMonsterMainWnd::Show();
        SendViewCmd(UICMD::BattleBackToHall, levelID);
        break;
    case PlayMode::AfkCombat: AfkMainView::Show(false, [] { AfkEventView::Show(); }); break;
    case PlayMode::Beat:
        // Opens a view for each concert whose schedule is still active, and none if all have
        // ended.
        for (const auto& [id, concert] : BeatActivityController::Instance().GetAllBeatActivityDatas())
            if (concert->ScheduleData->IsActive()) BeatActivityMainView::Show(id);
        break;
    default: break;
    }
    return std::nullopt;
}

// Several kinds of level share PlayMode::Adventure, so the level itself decides here, and the
// first kind that fits wins. The usual adventure level comes last.
HallNavItem HallView::LandAfterAdventure(int32_t levelID) {
    const Ref<LevelData> level = AdventureController::Instance().GetLevelData(levelID);
    HeroController& heroes = HeroController::Instance();
    if (level->IsBattlePassTrialLevel()) {
        BattlePassView::Show();
        HeroTrialLevelMain::Show(
            BattlePassController::Instance().ActiveBattlePassData()->BattlePassModule->Define.LevelID);
        return HallNavItem::Adventure;
    }
    if (level->IsBranchLevel() || level->IsPlotLevel()) {
        if (level->IsBranchLevel())
            UIManager::Instance().Show<BranchRegionMainView>();
        else
            UIManager::Instance().Show<PlotRegionView>();
        return HallNavItem::Challenge;
    }
    // TestFightHeroID and TestFightHeroTab are used up here. The tab is sent before it's reset to
    // Ability, and the ID goes back to 0, so that a later landing isn't taken for a return from
    // this test.
    if (level->IsHeroTestLevel() && heroes.TestFightHeroID != 0) {
        (*pages_)[HallNavItem::Hero].ReturnFromRun(PlayMode::Adventure);
        SendViewCmd(UICMD::SwitchHeroTab, heroes.TestFightHeroTab);
        heroes.TestFightHeroID = 0;
        heroes.TestFightHeroTab = HeroWndTab::Ability;
        return HallNavItem::Hero;
    }
    // Both branches lead to ReturnFromRun on the adventure page. With an unlock of the infinite
    // mode to show, the level window comes first and its callback makes that call later.
    if (RegionController::Instance().HasInfModeRegionIDUnlockShow(level->RegionID()))
        OpenLevelWindow(levelID, UICMD::BackToLevelViewAndShowInfModeUnlock);
    else
        (*pages_)[HallNavItem::Adventure].ReturnFromRun(PlayMode::Adventure);
    return HallNavItem::Adventure;
}

// Takes the mode from the level table and not from the settlement. A level that isn't in the table
// counts as Others and opens nothing, so the player just sees the challenge page that LandAfterRun
// returns.
void HallView::LandAfterChallenge(int32_t levelID) {
    const auto level = config::DataTableManager::Instance().ConfigData()->GetLevelByID(levelID);
    const PlayMode mode = level ? level->PlayMode : PlayMode::Others;
    if (mode == PlayMode::Racing) UIManager::Instance().Show<RacingMainView>();
    if (mode == PlayMode::BossRush) UIManager::Instance().Show<BossRushMainView>();
    if (mode == PlayMode::Trophy || mode == PlayMode::ElementRegion)
        (*pages_)[HallNavItem::Challenge].ReturnFromRun(mode);
    // Sent after ReturnFromRun, so that the page has dealt with the mode before it hears of the
    // level.
    if (mode == PlayMode::ElementRegion) SendViewCmd(UICMD::Back2ElementRegion, levelID);
}

// Returns to the place from which the infinite mode was entered, as saved in the entry code. A
// code that is neither MainLine nor Branch is reset to None, and the empty result keeps the
// current page.
std::optional<HallNavItem> HallView::BackToInfiniteMode(int32_t levelID) {
    const InfiniteModeEntry entryCode = RegionController::Instance().InfiniteModeEntryCode();
    GAME_LOG_T(LogTag::InfiniteMode, "获取无尽模式入口位置恢复，位置:{0}。0:无记录；1:主线；2:支线",
               static_cast<int32_t>(entryCode));
    if (entryCode == InfiniteModeEntry::MainLine) {
        OpenLevelWindow(levelID, UICMD::BackToLevelViewAndClickInfiniteModeEntry);
        return HallNavItem::Adventure;
    }
    if (entryCode == InfiniteModeEntry::Branch) {
        // LandAfterLogin ignores the returned page, so the switch has to happen here. After a run,
        // OnShowDone asks for the same page once more.
        SwitchToPage(HallNavItem::Challenge, false);
        UIManager::Instance().Show<BranchRegionMainView>();
        SendViewCmd(UICMD::BackToBranchRegionMainAndClickInfiniteModeEntry, levelID);
        return HallNavItem::Challenge;
    }
    RegionController::Instance().Save_InfiniteModeEntryCode(InfiniteModeEntry::None);
    return std::nullopt;
}

// Closing that window leads on to the region map.
void HallView::OpenLevelWindow(int32_t levelID, const Command<Action>& command) {
    // The window has to exist before the command is sent, because the command hands it the
    // callback to run later. The callback uses `this`, so it's tied to the time that the hall is
    // shown.
    LevelWndView::Show(levelID);
    SendViewCmd(command, Shown().Guard([this] {
        // The flag is set before ReturnFromRun, so that it already holds if the hall resumes
        // because of that call.
        justFlashResume_ = true;
        (*pages_)[HallNavItem::Adventure].ReturnFromRun(PlayMode::Adventure);
    }));
}

} // namespace client
