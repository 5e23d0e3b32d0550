/*
 * Takes the player from the hall through the map into a battle and back, and checks how regions
 * open. One test plays a level by taps and derives its expectations from the stars that the run
 * earned. Others set the progress by server commands, and where the client has to know of a win at
 * once, its controllers are told as well.
 */
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/views/RegionMainView.h"
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/support/GameTest.h"
#include "client/support/HeadlessRuns.h"
#include "framework/mvc/UIManager.h"

namespace client {
namespace {

using AdventureLoopTest = BeginnerTest;

TEST_F(AdventureLoopTest, ALevelIsStartedByTapsAndLeadsBackToTheMap) {
    HeadlessRuns runs([&] { game.Run(1.0 / 30); });
    game.Tap("btnExplore");
    game.Tap("ListLevelItems/0");
    game.Tap("BtnFight1_1");
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    runs.Play();
    ASSERT_FALSE(IsInBattleStage()) << runs.Describe();
    ASSERT_TRUE(game.BackOutUntil([] { return !IsInBattleBalanceStage(); }));
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("RegionMainView"); }));
    game.Run(4);
    EXPECT_FALSE(game.IsOpen("QuestGuideView") || game.IsOpen("NewFeatureUnlockMain")); // they wait for the hall
    ASSERT_TRUE(game.BackOutUntil([&] { return !game.Find("RegionMainView/mask"); }));
    ASSERT_TRUE(game.IsOpen("RegionMainView"));

    // The run's result is not fixed, so the checks follow the stars it earned: quest 711 is
    // rewarded from 2 stars on, and with 1 star it must not be.
    const int32_t stars = AdventureController::Instance().GetLevelDpCollection(1).Collected;
    EXPECT_EQ(game.Text("TxtRegionDPProcess"), Format("{0}/6", stars));
    EXPECT_EQ(QuestController::Instance().GetQuestState(711) == config::QuestState::Rewarded, stars >= 2);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(AdventureLoopTest, ALockedRegionCanBeLookedAtButNotEntered) {
    game.Tap("nextBtn");
    game.Run(1);
    EXPECT_TRUE(game.Find("regionList/1/lockTips1"));
    // Browsing shows the second region without selecting it, so the selection still holds 1.
    EXPECT_EQ(RegionController::Instance().SelectedRegionID(), 1);
    game.Tap("btnExplore");
    EXPECT_FALSE(game.IsOpen("RegionMainView"));
    game.Tap("previousBtn");
    game.Run(1);
    game.Tap("btnExplore");
    EXPECT_TRUE(game.IsOpen("RegionMainView"));
}

TEST_F(AdventureLoopTest, APassedLevelOpensTheNextRegionAndItsLevelIsShownOpening) {
    game.Command("win $player 2");
    AdventureController::Instance().SetAsPassed(2, 2);
    AdventureController::Instance().TryUnlockLevel();
    game.Settle();
    BeginCheckHallViewFlow();
    game.Run(3);
    game.ReturnToHall();
    game.Tap("nextBtn");
    game.Run(1);
    EXPECT_FALSE(game.Find("regionList/1/lock"));
    game.Tap("btnExplore");
    // The level is first drawn with its lock although its region is open; the map shows it opening
    // before the card window comes.
    EXPECT_TRUE(game.Find("ListLevelItems/0/lock"));
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("CardRelicUnlockShowView"); }, 5));
    game.PressBack();
    game.Tap("ListLevelItems/0");
    EXPECT_TRUE(game.RunUntil([&] { return game.IsOpen("LevelWndView"); }, 2));
}

// Keeps the tutorial and the pop-ups, because the announcement is itself a pop-up that waits its
// turn.
class RegionUnlockTest : public GameTest {
protected:
    RegionUnlockTest()
        : GameTest(TestAccount::Beginner, {.hasTutorial = true, .keepsPopups = true, .commands = {"pass $player 2"}}) {}
};

TEST_F(RegionUnlockTest, ANewRegionIsAnnouncedOnceAndTheMapTurnsToIt) {
    // Selecting region 1 first makes the later 2 a result of the announcement.
    RegionController::Instance().SetSelectedRegionID(1);
    RegionMainView::Show(1); // closing it gives the pop-ups their turn
    game.Settle();
    const auto isAnnounced = [&] { return game.IsOpen("RegionUnlockView"); };
    const auto isHallOnTop = [] { return UIManager::Instance().PeekUI()->ID == NamedView("HallView"); };
    // Other pop-ups may come first. Each round backs out until the announcement is open or the
    // hall is on top, then runs on so that the next one can open; 60 rounds are the limit.
    for (int i = 0; i < 60 && !isAnnounced(); i++) {
        game.BackOutUntil([&] { return isAnnounced() || isHallOnTop(); });
        game.Run(1);
    }
    game.Tap("RegionUnlockView/BlackBackground");
    game.Run(2);
    EXPECT_TRUE(NewFeatureUnlockController::Instance().RegionUnlockState().contains(2));
    EXPECT_EQ(RegionController::Instance().SelectedRegionID(), 2);
}

} // namespace
} // namespace client
