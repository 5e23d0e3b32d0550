/*
 * Checks how activities begin, end and keep their progress, with changes coming from server
 * commands, from pushes built by hand and from the passing of time. The login tests hold a login
 * open between BeginLogin and EndLogin and let something happen in that gap, which the client must
 * know once it is in the hall. The last tests build reward tracks and rank lists directly on a
 * module with chosen dates. Many tests end by asking that client and server hold the same things.
 */
#include "client/app/Restart.h"
#include "client/features/adventure/map/ElementRegionModel.h"
#include "client/features/daily/activities/ActivityCumulativeRewardComponent.h"
#include "client/features/daily/activities/ActivityModuleElementRegion.h"
#include "client/features/daily/activities/ActivityRankListComponent.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/daily/activities/ScheduleActivityBase.h"
#include "client/features/daily/activities/theme/ThemeActivityController.h"
#include "client/features/daily/dailysign/DailySignController.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/social/mail/MailController.h"
#include "client/progress/Progress.h"
#include "client/utility/TimeFormulateHelper.h"
#include "config/enums/ActivityUIType.h"
#include "config/enums/Token.h"
#include "config/records/RelativeOpenDateInfo.h"
#include "framework/mvc/ModelManager.h"
#include "framework/time/TimeUtility.h"
#include "protocol/Push.h"

namespace client {

namespace {

constexpr int32_t ElementSchedule = 5;

// Lets a test choose a module's type and relative dates itself. The module keeps to the schedule
// data it is given.
struct ModuleOfType final : ActivityModuleBase {
    ModuleOfType(config::ActivityModule type, ScheduleActivityData& schedule, config::RelativeOpenDateInfo dates)
        : ActivityModuleBase(type, 1, schedule, dates) {}
};

struct ActivitiesTest : AdvancedTest {
    Ref<ScheduleActivityData> Activity(int32_t id) { return schedule.GetScheduleActivityDataByScheduleID(id).Get(); }
    // Asks for the module, while IsOpen asks the schedule entry; the two are checked together
    // where an activity ends.
    bool IsElementActive() { return schedule.CheckActivityIsActive(config::ActivityModule::ElementRegion, 1); }

    // Stops a new login while the player's data is requested. One part is refused, and asked for again after a second.
    void BeginLogin() {
        // Returns void because the fatal ASSERT macros need that.
        Restart();
        ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("AnnouncerView"); }));
        game.Tap("AnnouncerView/ButtonClose");
        game.RefuseNext("GetPublicTalent");
        // Counted before the tap, so that the wait below ends with this login's request and not
        // with an earlier one.
        const int asked = game.RequestCount("GetPublicTalent");
        game.Tap("LoginView/StartButton");
        ASSERT_TRUE(game.RunUntil([&] { return game.RequestCount("GetPublicTalent") > asked; }));
    }
    void EndLogin() {
        // If the hall were already reached, the events sent since BeginLogin might have come after
        // the login and the test would prove nothing.
        ASSERT_FALSE(game.IsInHall());
        ASSERT_TRUE(game.RunUntil([&] { return game.IsInHall() && !game.IsOpen("LoadingView"); }));
    }

    ActivityScheduleController& schedule = ActivityScheduleController::Instance();
};

} // namespace

TEST_F(ActivitiesTest, PushesEndAndBeginActivities) {
    EXPECT_TRUE(IsElementActive());
    // A choice of the player that has to outlast the new login.
    schedule.SetSkipAnim(ElementSchedule, true);
    game.LogInAgain();
    EXPECT_TRUE(schedule.IsSkipAnim(ElementSchedule));

    game.Command("festival 5 0");
    // Both must be false: the module is inactive and the schedule entry is closed.
    EXPECT_FALSE(IsElementActive() || Activity(ElementSchedule)->IsOpen());
    game.Command("festival 5 100");
    game.Run(2);
    EXPECT_TRUE(IsElementActive());
    // The activity was given 100 seconds, so 200 seconds later it has to end by the clock, without
    // another command.
    game.PassServerTime(200);
    EXPECT_FALSE(IsElementActive());
}

TEST_F(ActivitiesTest, WhatAPushTellsDuringALoginIsKnownAfterIt) {
    BeginLogin();
    game.Command(Format("time {0}", 14 * TimeUtility::DaySeconds));
    game.Command("festival 1 604800"); // includes the others
    // The command answers with the new mail's ID, by which the mail is found later.
    const std::string letter = game.Command(R"(mail $player {"type": 2, "title": "{}", "content": "{}"})");
    EndLogin();
    game.ReturnToHall();
    EXPECT_TRUE(Activity(1)->IsOpen());
    // Exactly one: the mail is neither lost nor listed twice when the push and the requested mails
    // both tell of it.
    EXPECT_EQ(MailController::Instance().GetMailCount([&](const MailData& mail) { return mail.ID == letter; }), 1);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ActivitiesTest, ADayThatBeginsDuringALoginIsNotMissed) {
    AfkController& idle = AfkController::Instance();
    const int32_t accelerations = idle.LeftTokenTimes();
    // Spends one acceleration and, below, the sign-in reward. Both have to come back with the new
    // day.
    idle.ReqAfkAccelerate(AfkController::AccelerateType::ByToken, [](const StuffData::Stuffs&) {});
    DailySignController::Instance().ClaimRewards();
    game.Command("score $player 2 1");
    game.ReturnToHall();
    // Without this spent acceleration the comparison after the login would hold even if the new
    // day were missed.
    ASSERT_EQ(idle.LeftTokenTimes(), accelerations - 1);
    BeginLogin();
    game.Command(Format("time {0}", TimeUtility::DaySeconds));
    game.RefuseNext("GetPublicTalent"); // the login goes on for two seconds of the new day
    EndLogin();
    game.Run(2);
    EXPECT_TRUE(DailySignController::Instance().Data()->HasReward());
    EXPECT_EQ(idle.LeftTokenTimes(), accelerations);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The new mail makes the client request the mails again, and the festival begins meanwhile.
TEST_F(ActivitiesTest, APushDuringTheSecondRequestOfADifferentPartIsKnownToo) {
    // Taken before the login, so mails + 1 is the login's own request and mails + 2 the one caused
    // by the push.
    const int mails = game.RequestCount("PullMail");
    BeginLogin();
    ASSERT_TRUE(game.RunUntil([&] { return game.RequestCount("PullMail") > mails; }));
    // Shorter than the second after which the refused part is asked for again, so the login is
    // still going on.
    game.Run(0.2);
    game.Command(R"(mail $player {"type": 2, "title": "{}", "content": "{}"})");
    // The second request for the mails is refused too and has to be repeated, which leaves time
    // for the festival to begin.
    game.RefuseNext("PullMail");
    ASSERT_TRUE(game.RunUntil([&] { return game.RequestCount("PullMail") > mails + 1; }));
    game.Command(Format("time {0}", 14 * TimeUtility::DaySeconds));
    game.Command("festival 1 604800");
    EndLogin();
    game.ReturnToHall();
    EXPECT_TRUE(Activity(1)->IsOpen());
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ActivitiesTest, ANewActivityReachesItsHandlersAndResetsItsPoints) {
    // A reference, so that the sizes read below include what the activity adds.
    const auto& regions = ModelManager::Instance().GetModel<ElementRegionModel>()->ActivityElementRegions;
    const size_t regionsBefore = regions.size();
    constexpr config::Token BonusPoints{96};
    // A balance other than 0, to make the reset by the new activity visible.
    TokenController::Instance().SetToken(BonusPoints, 40);

    // One start for both activities, so each lasts exactly 90,000 seconds, which is 25 hours.
    const int64_t now = TimeUtility::GetGameTime();
    for (const int32_t id : {1, ElementSchedule})
        schedule.OnReceiveNewGlobalActivity(
            {.Data = protocol::ActivityGlobalData{.Id = id, .BeginTimestamp = now, .EndTimestamp = now + 90'000}});
    const auto festival = ThemeActivityController::Instance().GetThemeDataByID(1);
    EXPECT_EQ(festival->EndTimeText(), TimeFormulateHelper::TimeFormulate1(90'000));
    // Fatal, because back() on an empty list is undefined.
    ASSERT_EQ(regions.size(), regionsBefore + 1);
    EXPECT_EQ(regions.back().ElementRegionModule->ElementRegionID(), 1);
    EXPECT_EQ(TokenController::Instance().GetToken(BonusPoints), 0);
}

TEST_F(ActivitiesTest, ThePushOfAllActivitiesKeepsOrRefetchesProgress) {
    // Keeps the old entry alive, so that it can be compared with whatever the pushes leave in its
    // place.
    const Ref<ScheduleActivityData> held = Activity(ElementSchedule);
    const int fetches = game.RequestCount("InitGameActivityData");
    protocol::AllGlobalActivityS2C push;
    // The first row repeats the known dates and must leave the entry as it is. The second has an
    // ID the client doesn't know and must add nothing.
    push.Data = {{.Id = ElementSchedule, .BeginTimestamp = held->BeginTimestamp, .EndTimestamp = held->EndTimestamp},
                 {.Id = 7777}};
    schedule.OnReceiveAllGlobalActivity(push);
    EXPECT_EQ(Activity(ElementSchedule), held);
    EXPECT_FALSE(Activity(7777));

    // The greatest possible end must still count as lying ahead.
    push.Data[0].EndTimestamp = INT64_MAX;
    schedule.OnReceiveAllGlobalActivity(push);
    game.Settle();
    // The held entry still has its old end, so the changed dates came with a new entry.
    EXPECT_TRUE(Activity(ElementSchedule)->EndTimestamp > held->EndTimestamp && IsElementActive());
    // One fetch for both pushes together: the unchanged dates asked for nothing.
    EXPECT_EQ(game.RequestCount("InitGameActivityData"), fetches + 1);
}

TEST_F(ActivitiesTest, ANewDayCountsTheQuestsWhoseRewardsCameByMail) {
    // Completed but not claimed, so its reward is still due when the day ends.
    game.Command("quest $player 851 Completed");
    game.PassServerTime(86400);
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ActivitiesTest, ATrackPaysAStepOnlyWhenTheServerAgrees) {
    const Ref<ScheduleActivityData> activity = Activity(1);
    const auto module =
        Make<ModuleOfType>(config::ActivityModule::Quest, *activity, config::RelativeOpenDateInfo{1, 3});
    // From day 1 to day 3 makes 2 days, or 172,800 seconds.
    EXPECT_EQ(module->EndTimestamp() - module->BeginTimestamp, 2 * 86400);
    // Declared after the module it points to, so it is destroyed first.
    const auto track = Make<QuestModuleCumulativeRewardComponent>(1, module.Get());
    // A value of 7 reaches steps 0 and 1 but not step 2. Step 0 is marked as paid, which leaves
    // step 1.
    track->CountValue = 7; // of 3, 7 and 14
    track->Rewarded[0] = true;
    // There are steps 0 to 2, so -1 and 3 send nothing. The second 1 comes while the first is
    // under way and sends nothing either, which makes one request.
    for (const int32_t step : {-1, 3, 1, 1}) track->TryReward(step);
    game.Settle();
    EXPECT_EQ(game.RequestCount("ReqQuestCumulativeReward"), 1);
    EXPECT_TRUE(track->HasCanReward()); // the server has counted nothing

    // Now the server counts as well: seven rewarded quests reach the 7 that step 1 asks for.
    for (int i = 0; i < 7; i++) {
        game.Command("quest $player 851 Completed");
        QuestController::Instance().RequestRewardQuest(851, [](int32_t, const StuffData::Stuffs&) {});
        game.Settle();
    }
    const int32_t gems = TokenController::Instance().GetToken(config::Token::Gem);
    track->TryReward(1);
    game.Settle();
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gem), gems + 30);
    // Steps 0 and 1 are paid and step 2 needs 14, so nothing is left to claim.
    EXPECT_FALSE(track->HasCanReward());
}

TEST_F(ActivitiesTest, ARankListFetchesItselfAndPicksItsGroupIn64Bits) {
    const Ref<ScheduleActivityData> activity = Activity(3);
    const auto module =
        Make<ModuleOfType>(config::ActivityModule::CatchMonster, *activity, config::RelativeOpenDateInfo{0, 0, true});
    // Nothing but the construction asks for the list; after Settle its data is there.
    const auto ranks = Make<CatchMonsterModuleRankListComponent>(1, module.Get());
    game.Settle();
    EXPECT_EQ(ranks->RewardDataList.size(), 3u);
    EXPECT_EQ(TimeUtility::ToLocalDateTime(ranks->NextRefreshTime.value()).Hour(), 21);
    // The second group starts at exactly 500. Cut to 32 bits, the last score would be 0 and fall
    // below it.
    for (const auto& [score, items] : {std::pair<int64_t, size_t>(499, 1), {500, 2}, {int64_t{1} << 32, 2}})
        EXPECT_EQ(ranks->RewardsForAverageScore(score).at(0).size(), items) << score;

    const int64_t five = TimeUtility::GetDateTime(2024, 3, 1, 5).Timestamp();
    EXPECT_EQ(ActivityRankListComponent::NextSettlementTime("5:00:30", five), five + 30);
    // A time equal to now counts as past, so the next one is a whole day later.
    EXPECT_EQ(ActivityRankListComponent::NextSettlementTime("05:00", five), five + 86400);
    // Missing, surplus, negative or too large parts give no time at all, rather than a guessed
    // one.
    for (const std::string_view text : {"", "5", "24:00", "5:60", "5:00:", "5:0:0:0", "-1:00", "noon"})
        EXPECT_FALSE(ActivityRankListComponent::NextSettlementTime(text, five)) << text;
}

} // namespace client
