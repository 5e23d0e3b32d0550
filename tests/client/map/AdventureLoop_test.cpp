#include "client/features/adventure/AdventureController.h"
#include "client/features/adventure/RegionController.h"
#include "client/features/newfeatures/NewFeatureUnlockController.h"
#include "client/features/quests/QuestController.h"
#include "client/support/GameTest.h"
#include "client/support/HeadlessRuns.h"
#include "framework/mvc/UIID.h"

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
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen(UIID::RegionMainView); }));
    game.Run(4);
    ASSERT_TRUE(game.BackOutUntil([&] { return !game.Find("RegionMainView/mask"); }));
    ASSERT_TRUE(game.IsOpen(UIID::RegionMainView));

    const int32_t stars = AdventureController::Instance().GetLevelDpCollection(1).Collected;
    EXPECT_EQ(game.Text("TxtRegionDPProcess"), Format("{0}/6", stars));
    EXPECT_EQ(QuestController::Instance().GetQuestState(711) == config::QuestState::Rewarded, stars >= 2);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(AdventureLoopTest, ALockedRegionCanBeLookedAtButNotEntered) {
    game.Tap("nextBtn");
    game.Run(1);
    EXPECT_TRUE(game.Find("regionList/1/lockTips1"));
    EXPECT_EQ(RegionController::Instance().SelectedRegionID(), 1);
    game.Tap("btnExplore");
    EXPECT_FALSE(game.IsOpen(UIID::RegionMainView));
    game.Tap("previousBtn");
    game.Run(1);
    game.Tap("btnExplore");
    EXPECT_TRUE(game.IsOpen(UIID::RegionMainView));
}

} // namespace
} // namespace client
