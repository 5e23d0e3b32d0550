/*
 * Checks challenges of quests, stars and bonus rows, both the player's own and those in a tab of a
 * festival. Quests are completed by server command, usually followed by a new login, and then
 * claimed by taps in the window. What the window shows is compared with the held tokens, and
 * HoldingsDifferences has to come back empty after claims. Days and ends are reached by moving the
 * server's time or by restarting the festival with another duration in seconds. The last fixture
 * keeps the popups that follow a login and counts them.
 */
#include "client/activities/ActivityList.h"
#include "client/features/daily/activities/challenge/LocalActivityController_Challenge.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/activities/theme/FestivalActivityMain.h"
#include "client/features/daily/activities/theme/ThemeActivityController.h"
#include "client/features/daily/activities/views/ActivityMain.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/support/GameTest.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Controller.h"

namespace client {
namespace {

constexpr config::Token Stars{95};

class ChallengeTest : public GameTest {
protected:
    ChallengeTest() : GameTest(TestAccount::Advanced) {}

    void OpenFromHall(std::string_view name) { OpenActivityFromHall(game, name); }
    static int32_t HeldStars() { return TokenController::Instance().GetToken(Stars); }
};

TEST_F(ChallengeTest, StarsOfAClaimedQuestLeadToTheBonusRow) {
    for (const int quest : {841, 842}) game.Command(Format("quest $player {0} Completed", quest));
    game.LogInAgain();
    OpenFromHall("新人的三天");
    ASSERT_TRUE(game.IsOpen("ChallengeActivityMain"));
    EXPECT_EQ(game.Text("ComBonus/TxtNum"), "0");

    // The refused claim must leave no stars behind, and the quest must be claimable again when the
    // window is reopened.
    game.RefuseNext("RewardQuest");
    game.Tap("ListQuest/0/BtnReward");
    EXPECT_EQ(HeldStars(), 0);
    game.ReturnToHall();
    OpenFromHall("新人的三天");

    game.Tap("ListQuest/0/BtnReward");
    game.Run(4);
    EXPECT_EQ(game.Text("ComBonus/TxtNum"), "15");
    // The same row is tapped again: the claimed quest has made room for the second completed one.
    // Each is worth 15 stars, so the count goes from 0 to 15 to 30.
    game.Tap("ListQuest/0/BtnReward");
    game.Run(4);
    EXPECT_EQ(HeldStars(), 30);
    // Thirty stars are enough for the first bonus row.
    game.Tap("ListBonus/0");
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ChallengeTest, AChallengeOfThePlayersOwnCountsFromTwo) {
    game.PassServerTime(3 * TimeUtility::DaySeconds); // after the other one
    game.LogInAgain();
    // Sets the second reward to a count of one in the client's data only. The player's own
    // challenge leaves a single item without a number, while the festival's tab writes "1".
    for (const int quest : {837, 847}) QuestController::Instance().GetQuestData(quest)->GetRewards().at(1)->Num = 1;
    game.ReturnToHall();
    OpenFromHall("老朋友的三天");
    EXPECT_EQ(game.Text("ListQuest/0/ComRewardIcon/TxtNum"), "");
    EXPECT_EQ(game.Text("ListBonus/0/TxtNum"), "20");
    game.ReturnToHall();
    FestivalActivityMain::Show(1);
    game.Tap("ListLabel/1");
    EXPECT_EQ(game.Text("ListQuest/0/ComRewardIcon/TxtNum"), "1");
}

// Both count the same stars.
TEST_F(ChallengeTest, TheNextChallengeOfThePlayersOwnWaitsAndStartsWithoutStars) {
    // Looked up anew at each call, because the activity appears only after the first challenge has
    // ended.
    const auto next = [] { return LocalActivityController::Instance().GetActivity(102); };
    EXPECT_FALSE(next());
    game.Command("quest $player 841 Completed");
    game.LogInAgain();
    game.ReturnToHall();
    OpenFromHall("新人的三天");
    game.Tap("ListQuest/0/BtnReward");
    game.Run(4);
    EXPECT_EQ(HeldStars(), 15);
    game.ReturnToHall();
    game.PassServerTime(3 * TimeUtility::DaySeconds); // while the player stays
    game.Run(2);
    EXPECT_TRUE(next());
    // The 15 stars from the first challenge are gone. Otherwise the next one would begin with
    // them, as it counts the same token.
    EXPECT_EQ(HeldStars(), 0);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The other rewards are shown first; the tickets fly when that window closes.
TEST_F(ChallengeTest, AFestivalsQuestIsClaimedFromItsTab) {
    game.Command("quest $player 847 Completed");
    game.LogInAgain();
    OpenFromHall("灯笼节");
    const auto tabs = Ref<ui::Element>(game.Find("FestivalActivityMain/ListLabel"));
    if (tabs)
        for (const auto& tab : tabs->AsComponent()->Children())
            if (tab->AsComponent()->GetChild("TxtName")->Text() == "三夜不眠") game.Tap(*tab);
    game.Tap("ListQuest/0/BtnReward");
    ASSERT_TRUE(game.IsOpen("GeneralRewardView"));
    // Closes the reward window; the four seconds after it are for the tickets, which the number
    // includes only when they have arrived.
    game.PressBack();
    game.Run(4);
    EXPECT_EQ(game.Text("FestivalActivityMain/ComBonus/TxtNum"), "20");
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");

    // The next festival begins with the same quests, even if the server announces them late.
    game.RefuseNext("SyncQuest");
    // Starts the festival again with 604800 seconds, which is seven days.
    game.Command("festival 1 604800");
    game.Run(30); // some heartbeats
    game.ReturnToHall();
    FestivalActivityMain::Show(1);
    game.Tap("ListLabel/1");
    // Neither the old stars nor the old quest states may carry over, so the count is zero and
    // every row is back in its first state.
    EXPECT_EQ(game.Text("FestivalActivityMain/ComBonus/TxtNum"), "0");
    for (const auto& row : game.Find("ListQuest")->AsComponent()->Children())
        EXPECT_EQ(row->AsComponent()->GetController("CtrlQuestState")->SelectedIndex(), 0);
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// A local challenge opens on the first day with a claimable reward instead.
TEST_F(ChallengeTest, AFestivalShowsTodaysQuestsFirst) {
    game.Command("festival 1 604800");
    game.Command("quest $player 847 Completed");
    // Makes it the festival's second day. Days are counted from 0 in the list, so ListSelectDay/1
    // has to be the selected one, although quest 847 can be claimed.
    game.PassServerTime(TimeUtility::DaySeconds);
    game.LogInAgain();
    FestivalActivityMain::Show(1);
    game.Tap("ListLabel/1");
    EXPECT_EQ(game.Find("ListSelectDay/1")->AsComponent()->GetController("CtrlState")->SelectedIndex(), 1);
}

// It ends two days before its festival. Bonus quests can't be claimed from then on, but those of the days can.
TEST_F(ChallengeTest, AnEndedChallengeRemindsOnlyOfWhatCanBeClaimed) {
    // Completes one more quest, logs in again and reads the red dot of the festival's second tab.
    // Quests from earlier calls stay completed and unclaimed.
    const auto hasDot = [&](int quest) {
        game.Command(Format("quest $player {0} Completed", quest));
        game.LogInAgain();
        FestivalActivityMain::Show(1);
        game.Settle();
        return game.Find("ListLabel/1")->AsComponent()->GetController("CtrlRedPoint")->SelectedIndex() == 1;
    };
    game.Command(Format("festival 1 {0}", 14 * TimeUtility::DaySeconds));
    EXPECT_TRUE(hasDot(834));
    // Of 14 days the challenge gets 12. After 13 it has ended while the festival goes on: bonus
    // quests 834 and 835 give no dot any more, but quest 847 of a day still does.
    game.PassServerTime(13 * TimeUtility::DaySeconds);
    EXPECT_FALSE(hasDot(835));
    EXPECT_TRUE(hasDot(847));
}

TEST_F(ChallengeTest, ADayOpensWhenTheServersDayChanges) {
    OpenFromHall("新人的三天");
    game.Tap("ListSelectDay/1");
    EXPECT_TRUE(game.Shows("还没到那天"));
    game.PassServerTime(TimeUtility::DaySeconds);
    // The window stays open and there is no new login, so it has to notice the new day by itself.
    game.Run(2);
    game.Tap("ChallengeActivityMain/ListSelectDay/1");
    EXPECT_EQ(game.Find("ListSelectDay/1")->AsComponent()->GetController("CtrlState")->SelectedIndex(), 1);
}

TEST_F(ChallengeTest, AFestivalsWindowClosesOnceWithItsEnd) {
    // Counts the calls, because a window that is closed by the festival's end must report it
    // exactly once, not twice and not never.
    int closed = 0;
    FestivalActivityMain::Show(1, [&closed] { closed++; });
    game.Run(1);
    ASSERT_TRUE(game.IsOpen("FestivalActivityMain"));
    game.Command("festival 1 0");
    game.Run(1);
    EXPECT_FALSE(game.IsOpen("FestivalActivityMain"));
    EXPECT_EQ(closed, 1);
}

// The rewards that were left came by mail.
TEST_F(ChallengeTest, AnEndedChallengeLeavesNothingToClaim) {
    for (const int quest : {831, 841}) game.Command(Format("quest $player {0} Completed", quest));
    game.LogInAgain();
    // One day more than the three after which the next challenge takes over in the test above.
    game.PassServerTime(4 * TimeUtility::DaySeconds);
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

class ActivityPopupsTest : public GameTest {
protected:
    // The popups are what this test counts, so they are kept here.
    ActivityPopupsTest() : GameTest(TestAccount::Advanced, {.keepsPopups = true}) {}
};

// One after the other was closed, and no more on the same day. Which ones remain doesn't matter: they have red dots.
TEST_F(ActivityPopupsTest, TwoOpenOnADay) {
    std::vector<NamedView> opened;
    // Watches for 20 times half a second, closing each window of the four kinds that it finds,
    // which makes room for the next. Returns how many there were; the list is cleared first, so
    // each call counts only its own.
    const auto closeAll = [&] {
        opened.clear();
        for (int i = 0; i < 20; i++) {
            game.Run(0.5);
            for (const NamedView view :
                 {"ActivityMain", "ChallengeActivityMain", "FestivalActivityMain", "DailySignView"})
                if (game.IsOpen(view)) {
                    opened.push_back(view);
                    game.PressBack();
                }
        }
        return opened.size();
    };
    EXPECT_EQ(closeAll(), 2u);
    // The login is a new one but the day is the same, so the two popups of the day are used up.
    game.LogInAgain();
    EXPECT_EQ(closeAll(), 0u);
}

} // namespace
} // namespace client
