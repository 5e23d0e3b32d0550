#include "client/features/adventure/map/AdventureController.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/activities/theme/FestivalActivityMain.h"
#include "client/features/daily/activities/views/ActivityMain.h"
#include "client/features/daily/dailysign/DailySignController.h"
#include "client/features/daily/dailysign/views/DailySignView.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/run/quests/FightTasks.h"
#include "client/support/GameTest.h"
#include "config/enums/QuestState.h"
#include "config/enums/UnlockConditionType.h"
#include "framework/time/TimeUtility.h"
#include "network/SandboxServer.h"
#include "platform/ui/Controller.h"

#include <algorithm>

namespace client {
namespace {

using SignInsTest = AdvancedTest;

TEST_F(SignInsTest, TheDailyCycleAdvancesOnceADayAndBeginsAnew) {
    const auto signs = [] { return DailySignController::Instance().Data()->SignTimes; };
    DailySignView::Show();
    game.RefuseNext("ReqDailySignReward");
    game.Tap("ListSlot/0");
    game.ReturnToHall();
    EXPECT_TRUE(DailySignController::Instance().Data()->HasReward());
    DailySignView::Show();
    game.Tap("ListSlot/0");
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
    game.PressBack();
    EXPECT_FALSE(DailySignController::Instance().Data()->HasReward());
    game.ReturnToHall();
    for (int32_t day = 2; day <= DailySignController::CycleLength(); day++) {
        game.PassServerTime(TimeUtility::DaySeconds);
        game.Run(2);
        ASSERT_EQ(signs(), day);
    }
    EXPECT_EQ(game.HoldingsDifferences(), "");
    game.PassServerTime(TimeUtility::DaySeconds);
    game.Run(2);
    EXPECT_EQ(signs(), 1);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(SignInsTest, ARefusedSignInIsRepeated) {
    game.RefuseNext("ReqDailySign");
    game.PassServerTime(TimeUtility::DaySeconds);
    game.PassServerTime(0); // a heartbeat
    EXPECT_EQ(DailySignController::Instance().Data()->SignTimes, 2);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(SignInsTest, ARefusedRewardDoesNotHoldBackThatOfTheNextDay) {
    game.PassServerTime(TimeUtility::DaySeconds);
    game.RefuseNext("ReqDailySignReward");
    DailySignController::Instance().ClaimRewards();
    game.Settle();
    EXPECT_EQ(DailySignController::Instance().Data()->RewardState, std::set<int32_t>{1});
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(SignInsTest, ADayThatBeginsDuringTheSignInIsNotCountedTwice) {
    game.RefuseNext("ReqDailySign");
    game.PassServerTime(TimeUtility::DaySeconds);
    game.Server().Command(Format("time {0}", TimeUtility::DaySeconds)); // the client's clock is still on the day before
    DailySignController::Instance().RefreshDailySign();
    game.Run(1);
    game.PassServerTime(0);
    EXPECT_EQ(DailySignController::Instance().Data()->SignTimes, 2);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The calendar stays open over midnight.
TEST_F(SignInsTest, AFestivalsCalendarBeginsAnewWithTheFestival) {
    const auto pages = [&] {
        std::string shown;
        for (const char* slot : {"ListSlot/0", "ListSlot/1", "slot_7"})
            shown += std::to_string(game.Find(slot)->AsComponent()->GetController("ctrlReward")->SelectedIndex());
        return shown;
    };
    game.Command("festival 1 604800");
    FestivalActivityMain::Show(1);
    EXPECT_EQ(pages(), "100");
    game.Tap("ListSlot/0");
    game.PressBack();
    EXPECT_EQ(pages(), "200");
    game.PassServerTime(TimeUtility::DaySeconds);
    game.Run(1);
    EXPECT_EQ(pages(), "210");
    game.Command("festival 1 604800");
    game.Run(1);
    EXPECT_EQ(pages(), "100");
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(SignInsTest, ADayOfACalendarIsClaimedOnce) {
    constexpr double Long = 10;
    int ends = 0;
    ActivityMain::Show(*LocalActivityController::Instance().GetActivity(2), [&] { ends++; });
    const auto page = [&](std::string_view slot) {
        return game.Find(slot)->AsComponent()->GetController("ctrlReward")->SelectedIndex();
    };
    EXPECT_EQ(page("ListSlot/0"), 1);
    EXPECT_EQ(page("slot_7"), 0);
    game.Tap("ListSlot/0");
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
    game.PressBack();
    EXPECT_EQ(page("ListSlot/0"), 2);
    game.Run(Long);
    EXPECT_EQ(ends, 0) << "the player may still look at the other days";
    game.PressBack();
    EXPECT_EQ(ends, 1);
    DailySignView::Show([&] { ends++; });
    game.Tap("DailySignView/ListSlot/0");
    game.PressBack();
    game.Run(Long);
    EXPECT_EQ(ends, 1);
    game.PressBack();
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(SignInsTest, OneTapClaimsAllDaysOfACalendar) {
    const auto activity = [] { return LocalActivityController::Instance().GetActivity(2); };
    for (int day = 0; day < 2; day++) {
        game.PassServerTime(TimeUtility::DaySeconds);
        game.LogInAgain();
        game.ReturnToHall();
    }
    ActivityMain::Show(*activity());
    game.Tap("ListSlot/1");
    EXPECT_FALSE(activity()->HasReward());
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

using FirstFestivalTest = BeginnerTest;

TEST_F(FirstFestivalTest, AFestivalBeginsWhenThePlayerCanSeeIt) {
    constexpr int32_t FirstDay = 891, SecondDay = 892, Monsters = 852, Opening = 4;
    const auto state = [](int32_t quest) { return QuestController::Instance().GetQuestState(quest); };
    const auto runsCountMonsters = [] {
        return std::ranges::any_of(GetFightTasksByLevel(1), [](const auto& quest) { return quest->ID == Monsters; });
    };
    game.Command("festival 1 604800");
    game.PassServerTime(TimeUtility::DaySeconds);
    game.Run(1);
    EXPECT_EQ(state(FirstDay), config::QuestState::Process);
    EXPECT_FALSE(runsCountMonsters());
    game.Command(Format("win $player {0}", Opening));
    AdventureController::Instance().SetAsPassed(Opening, Opening);
    UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::PassLevel, {Opening});
    game.Run(1);
    EXPECT_EQ(state(FirstDay), config::QuestState::Complete);
    EXPECT_EQ(state(SecondDay), config::QuestState::Process);
    EXPECT_TRUE(runsCountMonsters());
}

} // namespace
} // namespace client
