/*
 * Plays the quest guide through its window: a test shapes the account with sandbox commands, opens
 * the view, waits for it to settle and taps rows by their path. The outcome is read from the
 * controllers as well as from the screen, so that a window which shows one thing while the
 * controller holds another is found. Refusals come in two kinds: RefuseNext spoils a single
 * request, while a refuse command holds until it is set to Success. Where replies and animations
 * take time, a test waits with Run or RunUntil before it looks.
 */
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestGuideController.h"
#include "client/features/progress/quests/views/QuestGuideView.h"
#include "client/progress/Progress.h"
#include "client/support/Elements.h"
#include "client/support/Panes.h"

namespace client {

using QuestWindowTest = BeginnerTest;

TEST_F(QuestWindowTest, AClaimPaysOnceAlsoAfterARefusalAndRaisesTheLevel) {
    const auto state = [] { return QuestController::Instance().GetQuestState(101); }; // pays 200 experience
    game.Command("pass $player 2");                                                   // opens the daily quests
    game.Command("give $player Token 12 25");
    game.LogInAgain();
    QuestGuideView::Show(true);
    game.Settle();

    // One refusal is prepared, so the first tap has to leave the quest at Complete and claimable.
    // If the client marked it as Rewarded before the reply, the second tap would have nothing to
    // claim.
    game.RefuseNext("RewardQuest");
    game.Tap("questDailyList/0/BtnReward");
    EXPECT_EQ(state(), config::QuestState::Complete);
    game.Tap("questDailyList/0/BtnReward"); // the mask is gone
    game.Run(1);
    EXPECT_EQ(state(), config::QuestState::Rewarded);
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("RewardWnd"); }));
    EXPECT_EQ(CharacterController::Instance().CharacterLv(), 3);
    EXPECT_EQ(game.Find("questDailyList/0")->Scale().x, 1); // the next quest's row is at rest
    ASSERT_TRUE(game.BackOutUntil([&] { return !game.IsOpen("QuestGuideView"); }));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The two touch phases are sent by hand so that the size can be sampled right from the release on.
// The point is read once, so both phases hit the same spot even if the button moves meanwhile.
TEST_F(QuestWindowTest, ThePageKeepsItsSizeDuringAClaim) {
    QuestGuideView::Show();
    game.Settle();
    const Vector2 claim = game.Find("questGuideList/0/BtnReward")->GetMiddlePos();
    Elements::Touch(TouchPhase::Began, claim);
    game.Run(0.04);
    Elements::Touch(TouchPhase::Ended, claim);
    // Starting at 1 and keeping the maximum finds any growth, but not shrinking. Thirty samples
    // 0.03 apart cover 0.9 seconds.
    float widest = 1;
    for (int i = 0; i < 30; i++) {
        game.Run(0.03);
        widest = std::max(widest, Pane<ui::Component>("QuestGuideView")->Scale().x);
    }
    EXPECT_EQ(widest, 1);
}

// The quest is completed by a command while the window is already open. The assertion on Process
// proves that it was unfinished when the row was built, and the sync for this one ID brings the
// news to the client.
TEST_F(QuestWindowTest, AQuestThatIsDoneMeanwhileCanBeClaimed) {
    constexpr int32_t LevelUpAHero = 2;
    const auto state = [] { return QuestController::Instance().GetQuestState(LevelUpAHero); };
    QuestGuideView::Show();
    game.Settle();
    ASSERT_EQ(state(), config::QuestState::Process);
    game.Command(Format("quest $player {0} Completed", LevelUpAHero));
    QuestController::Instance().RequestSyncQuest(QuestController::IDs{LevelUpAHero});
    game.Run(0.5);
    game.Tap("questGuideList/1/BtnReward"); // the first row is complete from the start
    game.Run(1);
    EXPECT_EQ(state(), config::QuestState::Rewarded);
}

// The first quest brings the second hero.
TEST_F(QuestWindowTest, AHeroWhoIsThereAlreadyIsPromisedAsDreamPieces) {
    // The hero has to be owned before the window opens, because the entry then names pieces
    // instead of the hero.
    game.Command("give $player Hero 2 1");
    QuestGuideView::Show();
    game.Settle();
    game.Tap("questGuideList/0/ListReward/0");
    EXPECT_TRUE(game.Shows("小邮的碎梦"));
    EXPECT_EQ(game.RequestCount("RewardQuest"), 0) << "a look at the reward doesn't claim it";
}

// After the reward window is dismissed, the quest guide has to close by itself within the limit of
// 3. No back press is sent to it, since BackOutUntil stops as soon as the reward window is gone.
TEST_F(QuestWindowTest, ALevelUpOnlyInterruptsForItsReward) {
    game.Command("give $player Token 12 60");
    game.Settle();
    ASSERT_EQ(CharacterController::Instance().CharacterLv(), 2);
    QuestGuideView::ShowLevelRewards();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("RewardWnd"); }));
    ASSERT_TRUE(game.BackOutUntil([&] { return !game.IsOpen("RewardWnd"); }));
    EXPECT_TRUE(game.RunUntil([&] { return !game.IsOpen("QuestGuideView"); }, 3));
}

// The refusal stays in force over the login, which opens the guide for the waiting level reward. A
// back press must still get the player out, and once the refusal is lifted the next login hands
// the reward over.
TEST_F(QuestWindowTest, ARefusedLevelRewardDoesntKeepThePlayerInItsWindow) {
    game.Command("refuse RewardQuest ServerError");
    game.Command("give $player Token 12 60");
    game.LogInAgain();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("QuestGuideView"); }));
    game.Run(1);
    game.PressBack();
    game.Run(1);
    EXPECT_FALSE(game.IsOpen("QuestGuideView"));
    game.Command("refuse RewardQuest Success");
    game.LogInAgain();
    EXPECT_TRUE(game.RunUntil([&] { return game.IsOpen("RewardWnd"); }));
}

TEST_F(QuestWindowTest, TheTapOnTheHallsButtonClaimsAllThatIsComplete) {
    game.Command("pass $player 3"); // two of the quests bring a hero
    game.LogInAgain();
    game.ReturnToHall();
    // Checked before the tap, so that the false afterwards means the tap claimed the rewards and
    // not that there were none.
    ASSERT_TRUE(QuestGuideController::Instance().HasQuestGuideReward());
    game.Tap("ComQuest/BtnLv");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GeneralRewardView"); }));
    EXPECT_FALSE(QuestGuideController::Instance().HasQuestGuideReward());
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(QuestWindowTest, AHeroWhoJoinsIsIntroduced) {
    QuestGuideView::Show();
    game.Settle();
    game.Tap("questGuideList/0/BtnReward"); // for the first level
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GeneralRewardView"); }));
    // Confirming the reward has to lead on to the hero it brought, and the name shows that it is
    // the right one.
    game.Tap("yesBtn");
    ASSERT_TRUE(game.IsOpen("GeneralHeroMsgWnd"));
    EXPECT_EQ(game.Text("GeneralHeroMsgWnd/HeroName"), "小邮");
}

TEST_F(QuestWindowTest, TellsAtTheHighestLevelWhatBecomesOfExperience) {
    CharacterController& character = CharacterController::Instance();
    // The level is set in the client alone and before the window opens, so that the text is built
    // for the highest level. It says that each point of experience is exchanged for one button.
    character.SetCharacterLv(character.GetMaxLv());
    QuestGuideView::Show(true);
    game.Settle();
    EXPECT_EQ(game.Text("QuestGuideView/TxtAutoConvert"), "已满级：每点经验换 1 颗纽扣");
}

} // namespace client
