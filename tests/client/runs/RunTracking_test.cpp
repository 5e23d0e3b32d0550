/*
 * Checks how the seconds of a run are measured, summed and reported. One test drives the named
 * timers of the recorder directly. The others start a real level, play to its first fight and then
 * fire the battle's events by hand, so that the tracker meets a known sequence of fight, pause,
 * shop and door. Recorder and tracker are singletons, so timers started by the played run are
 * still there when a test begins its own measurement.
 */
#include "client/run/tracking/RoomTrackController.h"

#include "client/presentation/RoomEvents.h"
#include "client/run/ScopedPause.h"
#include "client/run/tracking/RunReports.h"
#include "client/run/tracking/TimeRecorder.h"
#include "client/runs/RunTest.h"
#include "client/ui/battle/pause/PauseEvents.h"
#include "client/ui/battle/rooms/KeeperEvents.h"
#include "platform/time/TimeScale.h"

namespace client {
namespace {

using RunTrackingTest = RunTest;

std::string PropertiesOf(const RunReport& report) {
    std::string text;
    // Numbers and flags are the only values written, so a property of another type is missing from
    // the text and isn't compared.
    for (const auto& [name, value] : report.properties)
        if (const auto* number = std::get_if<int32_t>(&value))
            text += Format("{0}={1} ", name, *number);
        else if (const auto* flag = std::get_if<bool>(&value))
            text += Format("{0}={1} ", name, *flag);
    return text;
}

TEST_F(RunTrackingTest, OnlyTheCurrentTimerGoesOnAfterAPause) {
    TimeRecorder& timers = TimeRecorder::Instance();
    timers.StartRecord("waiting", false, false);
    timers.StartRecord("running", false, true);
    game.Run(3);
    timers.PauseAll();
    game.Run(2);
    timers.StartRecord("running", false, true); // already there
    // Resumes "running" alone, as "waiting" was started with false as its last argument. The
    // result is 3 + 1 = 4 seconds: the 2 paused ones and the single step of 3600 don't count.
    timers.ResumeAll();
    game.Run(1);
    game.Step(3600); // the laptop was closed
    EXPECT_NEAR(timers.EndRecord("running"), 4, 0.5);
    EXPECT_EQ(timers.GetRecordTime("running"), -1);
    EXPECT_EQ(timers.EndRecord("waiting"), -1);
    // The timer that gave -1 because it had never run can still be set going by name.
    timers.ResumeRecord("waiting");
    game.Run(1);
    EXPECT_NEAR(timers.PauseRecord("waiting"), 1, 0.1);
}

TEST_F(RunTrackingTest, ARoomsSecondsGoToItsFightItsIdlingAndItsEvent) {
    RoomTrackController& tracker = RoomTrackController::Instance();
    EXPECT_EQ(tracker.now_stage_no(), -1);
    EXPECT_EQ(tracker.remain_hp_ratio(), -1);
    Start(1);
    PlayToFight();
    TimeScale::SetPaused("test", true); // the monsters wait, and the timers count real time
    const Subscription monsters([] { TimeScale::SetPaused("test", false); });
    game.Run(2.6);
    EventDispatcher::TriggerEvent(EventDef::OpenPauseUI, true);
    Subscription countdown = ScopedPause::Hold();
    game.Run(5);
    EventDispatcher::TriggerEvent(EventDef::ClosePauseUI);
    // Closing the pause window isn't enough to go on: the hold lasts until the count-down is over,
    // so these 3 seconds count as little as the 5 before.
    game.Run(3);
    EXPECT_EQ(tracker.level_fighting_seconds(), 3);
    EventDispatcher::TriggerEvent(EventDef::PauseCountdownFinished);
    countdown = {};
    EXPECT_EQ(tracker.level_fighting_seconds(), 3);
    EXPECT_EQ(tracker.open_pause_ui_count, 0);

    EventDispatcher::TriggerEvent(EventDef::LastKeyMonsterDying);
    game.Run(1.5);
    EventDispatcher::TriggerEvent(EventDef::LastKeyMonsterDying); // the fight ends once
    EventDispatcher::TriggerEvent(EventDef::OpenShopUI, config::RoomClearEvent::Therapist);
    game.Run(4.5);
    EventDispatcher::TriggerEvent(EventDef::CloseDoctorUI, CloseDoctorData{});
    game.Run(2);
    EventDispatcher::TriggerEvent(EventDef::OpenDoor);
    // Each finished part loses its fraction: 2.6 gives 2, 1.5 + 2 gives 3 and 4.5 gives 4. The
    // total is the sum of these, 9, and not the 10.6 seconds that passed. The running fight above
    // was still read as 3.
    EXPECT_EQ(tracker.GetFightTimeInCurrentRoom(), 2);
    EXPECT_EQ(tracker.level_idle_seconds(), 3);
    EXPECT_EQ(tracker.level_events_seconds(), 4);
    EXPECT_EQ(tracker.level_clear_level_seconds(), 9);

    const RunReports reports(tracker);
    EXPECT_EQ(PropertiesOf(reports.QuitAdventure(QuitReason::Die)),
              Format("now_region_id=1 now_level_id=1 now_floor_no=1 now_pp=0 coin_num={0} level_fighting_seconds=2 "
                     "level_idle_seconds=3 level_events_seconds=4 adventure_quit_kind=2 now_score=0 "
                     "complete_dpquest_count=0 life_decrease_collected_count=0 is_level_passed=True ",
                     tracker.coin_num()));
    // The four numbers differ, so two swapped fields would show in the text.
    EXPECT_EQ(PropertiesOf(reports.RoomEventClosed(SelectiveRoomCloseData{5, 1, 20, 70}, 4)),
              "coin_num=70 cost_coin_num=20 floor_shop_stay_seconds=4 choose_room_event_id=5 choose_no=1 ");
}

// The window that explains a level opens just before the timer of the first fight starts.
TEST_F(RunTrackingTest, APausedRunCostsNoTimeOfARoomsGoal) {
    Start(1);
    PlayToFight();
    // Drops the timers that the played part has started, so the event below starts the fight's
    // timer anew, this time under a hold.
    TimeRecorder::Instance().Clear();
    Subscription window = ScopedPause::Hold();
    EventDispatcher::TriggerEvent(EventDef::OnBattleStageBegin);
    game.Run(20);
    EXPECT_EQ(RoomTrackController::Instance().GetFightTimeInCurrentRoom(), 0);
    window = {};
    game.Run(1);
    window = ScopedPause::Hold();
    game.Run(20);
    EXPECT_NEAR(RoomTrackController::Instance().GetFightTimeInCurrentRoom(), 1, 0.1);
    RoomTrackController::Instance().QuitAdventureStopTimeRecord(); // after the hero's death
    EXPECT_EQ(RoomTrackController::Instance().level_fighting_seconds(), 1);
    EXPECT_NEAR(RoomTrackController::Instance().GetFightTimeInCurrentRoom(), 1, 0.1);
}

} // namespace
} // namespace client
