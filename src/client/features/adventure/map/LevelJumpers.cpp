// Jumps to the adventure map and to the challenge modes.
#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/features/adventure/challenge/views/BranchLevelView.h"
#include "client/features/adventure/challenge/views/BranchRegionMainView.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/map/ChallengeController.h"
#include "client/features/adventure/map/MapUnlockShows.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/views/LevelWndView.h"
#include "client/features/adventure/map/views/RegionMainView.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/hall/home/HallJumps.h"
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"
#include "client/features/progress/jump/Jumper.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/shop/drawshop/views/ShopDrawView.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/DataTableManager.h"
#include "config/records/ChapterDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/RegionDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/UIManager.h"

#include <algorithm>
#include <optional>

namespace client {

// Supplies, for each kind of link, three callbacks: whether the link is unlocked, what to tell the
// player if it isn't, and how to open its window. Lock answers mostly come from the LockGate that
// a link's region, level or feature leads to. The opening callbacks first check for an unlock
// animation that hasn't been played. If one is pending, they send the player to the page for it
// and leave the linked window closed, so a ShowPending function that returns true ends the jump.
class BossRushMainView;
class RaceRoyalMainView;
class RacingMainView;

namespace jumping {
namespace {

// Empty for a level without a row.
std::optional<LockGate> GateOfLevel(int32_t levelID) {
    const auto level = config::DataTableManager::Instance().ConfigData()->GetLevelByID(levelID);
    return level ? std::optional(LockGate::Of(*level)) : std::nullopt;
}

// Turn a function that finds a link's gate into the two functions of a Jumper. A link without a gate is locked.
template <auto GateOf>
bool IsGateOpen(const JumpLink& link) {
    const std::optional<LockGate> gate = GateOf(link);
    return gate && gate->IsOpen();
}
template <auto GateOf>
void ShowGateTips(const JumpLink& link) {
    // A link whose gate can't be found is locked, yet it shows no text, because there is no
    // condition to describe.
    if (const std::optional<LockGate> gate = GateOf(link)) gate->ShowLockedText();
}

// --- regions and levels

std::optional<LockGate> GateOfRegion(const JumpLink& link) {
    const auto region = config::DataTableManager::Instance().ConfigData()->GetRegionByID(link.RegionID);
    // A region has no gate of its own: it opens with its first level, so the order of LevelID
    // matters. A region with levels 201, 202 and 203 is gated by 201 alone.
    if (region && !region->LevelID.empty()) return GateOfLevel(region->LevelID[0]);
    GAME_LOG("地区跳转配置了没有levelID的地区,RegionID = {0}", link.RegionID);
    return std::nullopt;
}

// Gives GateOfLevel the signature that IsGateOpen and ShowGateTips expect of their template
// argument.
std::optional<LockGate> GateOfLinkedLevel(const JumpLink& link) {
    return GateOfLevel(link.LevelID);
}

// Null for a region that comes later in its difficulty. ShowPendingRegionUnlock uses this to tell
// the unlock of a chapter from that of a single region. The pointer is borrowed from the chapter
// data of RegionController.
ChapterDifficulty* DifficultyThatBeginsWith(int32_t regionID) {
    for (const auto& chapter : RegionController::Instance().GetAllChapterData())
        for (const auto& difficulty : chapter->DifficultyLevel)
            if (!difficulty->Regions.empty() && difficulty->Regions.front()->ID == regionID) return difficulty.Get();
    return nullptr;
}

// The first row of the chapter table has no unlock animation.
bool HasPlayedChapterShow(const ChapterDifficulty& difficulty) {
    // The unlock state is keyed by the row's position in the chapter table, not by the chapter's
    // ID: a difficulty found at row 3 is looked up as 3. ID and HardLevel must both match. The
    // search starts at row 1, so a difficulty in row 0, like one without a row, falls through to
    // true and counts as played.
    const auto chapters = config::DataTableManager::Instance().ConfigData()->Chapter;
    for (size_t row = 1; row < chapters.size(); row++)
        if (chapters[row].ID == difficulty.ID && chapters[row].HardLevel == difficulty.DifficultyLevel)
            return NewFeatureUnlockController::Instance().ChapterUnlockState().contains(static_cast<int32_t>(row));
    return true;
}

// Leaves the selection as it is for a null difficulty or one without regions. The refresh command
// goes out after the selections, so a handler that reads them finds the new values.
void SelectFirstRegion(ChapterDifficulty* difficulty, bool selectsDifficulty) {
    if (!difficulty || difficulty->Regions.empty()) return;
    RegionController& regions = RegionController::Instance();
    if (selectsDifficulty) regions.SetSelectedChapterDifficulty(difficulty);
    regions.SetSelectedRegionID(difficulty->Regions.front()->ID);
    SendViewCmd(UICMD::RefreshChapterSelectorBtn);
}

// Sends the player to the map if the unlock animation of the region or its chapter is still to come.
bool ShowPendingRegionUnlock(int32_t regionID, bool selectsDifficulty) {
    // A region that begins a difficulty is unlocked together with it, so only the chapter's
    // animation counts here and the region's own state isn't looked at.
    if (ChapterDifficulty* difficulty = DifficultyThatBeginsWith(regionID)) {
        if (HasPlayedChapterShow(*difficulty)) return false;
        CloseAboveHall();
        SwitchToPage(Page::Adventure);
        SelectFirstRegion(difficulty, true);
        TriggerHallUnlocks();
        return true;
    }
    if (NewFeatureUnlockController::Instance().RegionUnlockState().contains(regionID)) return false;
    const RegionController& regions = RegionController::Instance();
    const ChapterDifficulty* selected = regions.SelectedChapterDifficulty();
    // If the selected difficulty already contains the region, the player's selection is kept.
    // Otherwise the selection moves to the first region of the right difficulty, which needn't be
    // the linked region.
    const bool isOnMap = selected && selected->ContainsRegionID(regionID);
    CloseAboveHall();
    // Level links pass false for selectsDifficulty, which changes the selected region but leaves
    // the selected difficulty alone.
    if (!isOnMap) SelectFirstRegion(regions.GetChapterDifficultyByRegionID(regionID), selectsDifficulty);
    SwitchToPage(Page::Adventure);
    TriggerHallUnlocks();
    return true;
}

void OpenRegion(const JumpLink& link) {
    if (ShowPendingRegionUnlock(link.RegionID, true)) return;
    RegionController& regions = RegionController::Instance();
    // If the window already shows this region, it stays open and only what lies above it is
    // closed. A window that shows another region takes the full path below, which also moves the
    // map's selection and scroll position.
    if (RegionMainView::ShownRegionID() == link.RegionID)
        return UIManager::Instance().CloseAllUIAboveUI<client::RegionMainView>();
    CloseAboveHall();
    regions.SetSelectedRegionID(link.RegionID);
    SendViewCmd(UICMD::ScrollToRegion, link.RegionID, false);
    RegionMainView::Show(link.RegionID);
}

// A level that no region lists counts as part of region 1, so OpenLevel then checks the unlock
// animation of region 1.
int32_t RegionOfLevel(int32_t levelID) {
    for (const config::RegionDefine& region : config::DataTableManager::Instance().ConfigData()->Region)
        if (std::ranges::count(region.LevelID, levelID) > 0) return region.ID;
    return 1;
}

// A level window that is already open is reused: the windows above it are closed, and a command
// switches it to the linked level. Only if none is showing is a new one opened.
void OpenLevel(const JumpLink& link) {
    if (ShowPendingRegionUnlock(RegionOfLevel(link.LevelID), false)) return;
    UIManager& views = UIManager::Instance();
    views.CloseAllUIAboveUI<client::LevelWndView>();
    if (views.IsShowing<client::LevelWndView>())
        SendViewCmd(UICMD::RefreshLevelWndViewByLevelID, link.LevelID);
    else
        LevelWndView::Show(link.LevelID);
}

// --- challenge modes

bool IsChallengeShowPending(ChallengeType type) {
    // If the show system has no ChallengeUnlockShow, nothing is pending and the jump goes ahead.
    const auto show = ShowSysManager::Instance().TryGetSys<ChallengeUnlockShow>();
    return show && show->Data.contains(type);
}

// Sends the player to the hall if the unlock animation of the challenge page or of this mode is still to come.
bool ShowPendingChallengeUnlock(ChallengeType type) {
    // The page's own animation comes before that of a mode. A player who hasn't seen the page is
    // sent to Adventure, even if the mode is pending too. One who has seen it is sent to
    // Challenge, and only if the mode is pending.
    const bool hasSeenPage = HasPlayed(UnlockFeature::ChallengePage);
    if (hasSeenPage && !IsChallengeShowPending(type)) return false;
    ShowUnlockOnPage(hasSeenPage ? Page::Challenge : Page::Adventure);
    return true;
}

// LevelID 0 means the overview of the branch levels, which is gated by the feature. Any other
// value is gated by that level's own conditions.
std::optional<LockGate> GateOfBranch(const JumpLink& link) {
    return link.LevelID != 0 ? GateOfLevel(link.LevelID) : LockGate::Of(Feature::BranchRegion);
}

// Makes the same two checks as ShowPendingChallengeUnlock, but for a pending branch mode it just
// closes the windows and switches to the challenge page.
void OpenBranch(const JumpLink& link) {
    if (!HasPlayed(UnlockFeature::ChallengePage)) return ShowUnlockOnPage(Page::Adventure);
    if (IsChallengeShowPending(ChallengeType::BranchLevel)) {
        CloseAboveHall();
        return SwitchToPage(Page::Challenge);
    }
    // A link without a level returns to the overview by closing what is above it. A link to a
    // level that isn't a branch level is a configuration error and opens nothing. In the remaining
    // case the overview is shown first and the level's view after it.
    if (link.LevelID == 0)
        UIManager::Instance().CloseAllUIAboveUI<client::BranchRegionMainView>();
    else if (!RegionController::Instance().IsBranchLevel(link.LevelID))
        return EngineLog::Error("支线跳转中配置了不为支线关卡的LevelID");
    BranchRegionMainView::Show();
    if (link.LevelID != 0) BranchLevelView::Show(link.LevelID);
}

// A link's InfoWndType.
enum TrophyWindow { TrophyMain, TrophyDrawShop };

// Only the draw shop has a gate of its own. Every other InfoWndType falls back to the gate of the
// trophy feature.
LockGate GateOfTrophy(const JumpLink& link) {
    return LockGate::Of(link.InfoWndType == TrophyDrawShop ? Feature::ShopDraw : Feature::Trophy);
}

// The gate's texts explain a link to the shop, or a race whose challenge state is false. Otherwise
// the race's stage is the reason: one message for Clearing, another for None without an award. In
// any other case, such as None with an award still waiting, nothing is shown.
void ShowTrophyLockTips(const JumpLink& link) {
    if (link.InfoWndType == TrophyDrawShop ||
        !ChallengeController::Instance().GetChallengeState(ChallengeType::RaceRoyal))
        return GateOfTrophy(link).ShowAllLockedTexts();
    const RaceStage stage = PointsRaceController::Instance().GetCurrentRaceStage();
    const bool hasAward = PointsRaceController::Instance().HasAward();
    if (stage == RaceStage::Clearing) MessageBoxView::ShowTips(config::MessageType::RaceRoyalOnClearingTips);
    if (stage == RaceStage::None && !hasAward) MessageBoxView::ShowTips(config::MessageType::RaceRoyalHasntStarted);
}

// An InfoWndType other than the two in TrophyWindow opens no window. The pending animation is
// checked for both, so it also holds back the shop.
void OpenTrophy(const JumpLink& link) {
    if (ShowPendingChallengeUnlock(ChallengeType::RaceRoyal)) return;
    if (link.InfoWndType == TrophyMain) BringUp<client::RaceRoyalMainView>();
    if (link.InfoWndType != TrophyDrawShop) return;
    UIManager::Instance().CloseAllUIAboveUI<client::ShopDrawView>();
    ShopDrawView::Show(protocol::ShopDrawType::RaceRoyalShopDrawType);
}

// For modes whose link carries no further choice. Gate, type and view are template arguments, so
// the lambdas need no captures and can ignore the link.
template <Feature Gate, ChallengeType Type, class View>
constexpr Jumper ChallengeJumper{
    .IsUnlocked = [](const JumpLink&) { return LockGate::Of(Gate).IsOpen(); },
    .ShowLockTips = [](const JumpLink&) { LockGate::Of(Gate).ShowLockedText(); },
    .JumpWnd =
        [](const JumpLink&) {
            if (!ShowPendingChallengeUnlock(Type)) BringUp<View>();
        },
};

} // namespace

JUMPER(
    LevelWnd,
    .IsUnlocked =
        [](const JumpLink& link) {
            // The gate is only tested for existence here, which rules out a level without a row.
            // Whether the level is open is decided by AdventureController: a level whose
            // conditions hold stays locked for links until it has been recorded there as unlocked.
            // The tips still come from the gate.
            return GateOfLinkedLevel(link) && AdventureController::Instance().IsUnlocked(link.LevelID);
        },
    .ShowLockTips = ShowGateTips<GateOfLinkedLevel>, .JumpWnd = OpenLevel)

JUMPER(RegionMain, .IsUnlocked = IsGateOpen<GateOfRegion>, .ShowLockTips = ShowGateTips<GateOfRegion>,
       .JumpWnd = OpenRegion)

JUMPER(BranchLevel, .IsUnlocked = IsGateOpen<GateOfBranch>, .ShowLockTips = ShowGateTips<GateOfBranch>,
       .JumpWnd = OpenBranch)

JUMPER(RacingMain, ChallengeJumper<Feature::Racing, ChallengeType::Racing, RacingMainView>)

JUMPER(BossRushMain, ChallengeJumper<Feature::BossRush, ChallengeType::BossRush, BossRushMainView>)

JUMPER(
    RacingTrophyMain, .IsUnlocked = [](const JumpLink& link) { return GateOfTrophy(link).IsOpen(); },
    .ShowLockTips = ShowTrophyLockTips, .JumpWnd = OpenTrophy)

} // namespace jumping
} // namespace client
