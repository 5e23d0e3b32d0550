/*
 * Claims rewards in the achievements window by tapping and checks that each is granted exactly
 * once. A tap sends a request, and the controllers' quests, points and gems change only when the
 * server grants it, so both tests let the server refuse one request first and expect nothing to
 * change. They read their starting values after the window has settled. At the end they expect no
 * differences in the holdings.
 */
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/achievements/AchievementController.h"
#include "client/features/progress/achievements/views/AchievementMain.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/support/GameTest.h"
#include "client/support/HastyFinger.h"
#include "framework/reddot/RPath.h"

namespace client {
namespace {

using AchievementTest = AdvancedTest;

TEST_F(AchievementTest, ACompleteQuestIsClaimedAndBringsItsPointsOnce) {
    AchievementMain::Show();
    game.Settle();
    const AchievementController& achievements = AchievementController::Instance();
    const auto quest = achievements.GetCurrentAllAchievementQuest().front();
    ASSERT_EQ(quest->State(), config::QuestState::Complete);
    // The expected total is worked out before the claim, from the current points and those of the
    // quest.
    const int32_t points = achievements.AchievementPoint() + achievements.GetAchievementPointByQuestID(quest->ID);
    game.RefuseNext("RewardQuest");
    game.Tap("ListAchievementQuest/0/BtnReward");
    EXPECT_EQ(quest->State(), config::QuestState::Complete);
    game.Tap("ListAchievementQuest/0/BtnReward");
    ASSERT_TRUE(game.BackOutUntil([&] { return !game.IsOpen("GeneralRewardView"); }));
    EXPECT_EQ(quest->State(), config::QuestState::Rewarded);
    EXPECT_EQ(achievements.AchievementPoint(), points);
    EXPECT_EQ(game.HoldingsDifferences(), "");
    EXPECT_EQ(AchievementController::Instance().AchievementPoint(), points);
}

TEST_F(AchievementTest, PointsBringARewardOfTheirOwnOnce) {
    AchievementMain::Show();
    game.Settle();
    const AchievementController& achievements = AchievementController::Instance();
    const auto hasDot = [] { return RedPointController::Instance().IsActive(RPath::HallBtnTerritory_Achievement); };
    // The first row is claimed again and again until there are 40 points. The dot must be lit each
    // time, which also ends the test instead of looping forever when nothing is left to claim.
    while (achievements.AchievementPoint() < 40) {
        ASSERT_TRUE(hasDot());
        game.Tap("ListAchievementQuest/0/BtnReward");
        ASSERT_TRUE(game.BackOutUntil([&] { return !game.IsOpen("GeneralRewardView"); }));
    }
    EXPECT_TRUE(hasDot());
    EXPECT_EQ(game.Text("ComAchievement/TxtCumulativeDay"), std::to_string(achievements.AchievementPoint()));
    const int32_t gems = TokenController::Instance().GetToken(config::Token::Gem);
    game.RefuseNext("GetAchievementReward");
    game.Tap("ComScrollBar/ComCumulativeReward");
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gem), gems);
    // The second of two quick taps must not send anything: the two requests counted below are the
    // refused one and one more, and the 20 gems come once.
    TapHastily(game, "ComScrollBar/ComCumulativeReward", 2);
    game.Settle();
    EXPECT_EQ(game.RequestCount("GetAchievementReward"), 2);
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gem), gems + 20);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
