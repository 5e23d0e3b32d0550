#include "client/features/achievements/AchievementController.h"
#include "client/features/achievements/views/AchievementMain.h"
#include "client/support/GameTest.h"
#include "framework/mvc/UIID.h"

namespace client {
namespace {

using AchievementTest = AdvancedTest;

TEST_F(AchievementTest, ACompleteQuestIsClaimedAndBringsItsPointsOnce) {
    AchievementMain::Show();
    game.Settle();
    const AchievementController& achievements = AchievementController::Instance();
    const auto quest = achievements.GetCurrentAllAchievementQuest().front();
    ASSERT_EQ(quest->State(), config::QuestState::Complete);
    const int32_t points = achievements.AchievementPoint() + achievements.GetAchievementPointByQuestID(quest->ID);
    game.RefuseNext("RewardQuest");
    game.Tap("ListAchievementQuest/0/BtnReward");
    EXPECT_EQ(quest->State(), config::QuestState::Complete);
    game.Tap("ListAchievementQuest/0/BtnReward");
    ASSERT_TRUE(game.BackOutUntil([&] { return !game.IsOpen(UIID::GeneralRewardView); }));
    EXPECT_EQ(quest->State(), config::QuestState::Rewarded);
    EXPECT_EQ(achievements.AchievementPoint(), points);
    EXPECT_EQ(game.HoldingsDifferences(), "");
    EXPECT_EQ(AchievementController::Instance().AchievementPoint(), points);
}

} // namespace
} // namespace client
