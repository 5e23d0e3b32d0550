// The update runner and the timer service, driven by the frame loop.
#include "base/OwnerScope.h"
#include "framework/EngineLogCapture.h"
#include "framework/GameClock.h"
#include "framework/common/UpdateRunner.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeEvents.h"

#include <gtest/gtest.h>

#include <functional>
#include <optional>

namespace framework {
namespace {

using Priority = TimeEventController::Priority;

// Writes its letter before it runs its work, so an object whose work throws still shows up in the
// string. It keeps a reference to that string, which must therefore outlive it.
struct Updated : base::Object, IUpdatable {
    Updated(std::string& calls, char name, std::function<void()> work = {})
        : calls(calls), name(name), work(std::move(work)) {}
    void Update() override {
        calls += name;
        if (work) work();
    }
    std::string& calls;
    char name;
    std::function<void()> work;
};

TEST(UpdateRunner, RunsAllWhileSomeAreAddedRemovedDestroyedOrThrow) {
    const EngineLogCapture log;
    platform::Application application;
    UpdateRunner& runner = UpdateRunner::Instance();
    std::string calls;
    // Returns a copy of the letters written during one step of the application. Clearing first
    // keeps the letters of earlier frames out of the comparison.
    const auto frame = [&] {
        calls.clear();
        application.Step();
        return calls;
    };
    Updated last(calls, 'z');
    Updated thrower(calls, 't', [] { throw base::InvalidOperationException("broken"); });
    // The lambda names the object it is being stored in. That works because it captures by
    // reference and only runs in a later frame, when the object is complete.
    Updated leaver(calls, 'l', [&] {
        runner.RemoveUpdate(&leaver);
        runner.RemoveUpdate(&last);
    });
    Updated adder(calls, 'a', [&] { runner.AddUpdate(&last); });
    // Held by a reference of its own, unlike the local objects, so that it can be destroyed while
    // the runner still has it on its list. Nobody calls RemoveUpdate for it.
    auto forgotten = base::Make<Updated>(calls, 'f');

    for (Updated* one : {&thrower, &leaver, forgotten.Get(), &last, &last}) runner.AddUpdate(one);
    EXPECT_EQ(frame(), "tlf"); // the last one was removed before its turn
    forgotten = nullptr;
    EXPECT_EQ(frame(), "t");
    // An object added during a frame is first served in the next one: the adder runs in "ta", and
    // the z it added appears in "taz".
    runner.AddUpdate(&adder);
    EXPECT_EQ(frame(), "ta");
    EXPECT_EQ(frame(), "taz");
    EXPECT_EQ(frame(), "tazz"); // adds another one in each frame
    runner.RemoveUpdate(&adder);
    // The adder has run three times by now, so three additions of the last one stand against this
    // single removal, and one z is still expected.
    runner.RemoveUpdate(&last);
    EXPECT_EQ(frame(), "tz");
    runner.RemoveUpdate(&thrower);
    runner.AddUpdate(&thrower);
    EXPECT_EQ(frame(), "zt"); // moved to the end of the list
    // The thrower takes part in each of the seven frames above and throws once in each, which
    // gives seven log entries.
    EXPECT_EQ(log.Count(base::LogKind::Exception), 7u);
}

TEST(UpdateRunner, ServesWhoComesInThePlaceOfOneThatWent) {
    platform::Application application;
    std::string calls;
    // The second emplace destroys the first object and builds the next one in the same storage, so
    // both have the same address. The runner must serve the new one once per frame, giving "bb",
    // and must not take it for the old one or for a duplicate.
    std::optional<Updated> place;
    UpdateRunner::Instance().AddUpdate(&place.emplace(calls, 'a'));
    UpdateRunner::Instance().AddUpdate(&place.emplace(calls, 'b'));
    application.Step();
    application.Step();
    EXPECT_EQ(calls, "bb");
}

// An owner whose validity a test can switch off, and which counts how often it is told that the
// clock was calibrated.
struct Owner : ITimeEvent {
    void CalibrateTime() override { calibrations++; }
    bool CheckValid() override { return isValid; }
    int calibrations = 0;
    bool isValid = true;
};

struct TimerTest : testing::Test {
    // Records the frames, counted from 1, in which the action runs.
    base::Action Note(std::vector<int>& frames) {
        // The frame number is read when the action runs, not when it is made. The vector is
        // captured by reference and must outlive the timer.
        return [this, &frames] { frames.push_back(frame); };
    }
    // The number is raised before the step, so that an action running in the first step records 1.
    void Frames(int count) {
        for (int i = 0; i < count; i++) {
            frame++;
            game.application.Step(0.1);
        }
    }

    // The clock is declared first and thus destroyed last: the scope below ends its subscriptions
    // while the application still exists.
    GameClock game;
    TimeEventController& timers = TimeEventController::Instance();
    Owner owner;
    base::OwnerScope scope;
    int frame = 0;
};

// The 0.3 s timer would be due in frame 3 but is expected in frame 4, together with the 0.2 s
// timer. Three steps after that is frame 7, and again it comes one later, in frame 8.
TEST_F(TimerTest, RunsIntervalsInStepsOfATenthAndLetsLongOnesWaitForShortOnes) {
    Frames(1);
    frame = 0;
    std::vector<int> fifth, third;
    scope.Add(TimeEventController::Every(0.2f, Note(fifth)));
    scope.Add(TimeEventController::Every(0.3f, Note(third)));
    Frames(1); // registrations take effect at the end of the frame
    // Counting begins anew because the frame that applied the registrations doesn't belong to the
    // intervals.
    frame = 0;
    Frames(8);
    EXPECT_EQ(fifth, (std::vector{2, 4, 6, 8}));
    EXPECT_EQ(third, (std::vector{4, 8}));
}

TEST_F(TimerTest, CountsIntervalsInSinglePrecision) {
    // A tenth has no exact binary form, so the rounding of the sum decides whether an interval is
    // reached on time or one step late: 10 s takes exactly 100 steps, but 3 s takes 31.
    const std::pair<float, int> cases[] = {{0.5f, 5}, {1, 10}, {2, 20}, {3, 31}, {5, 51}, {10, 100}, {60, 601}};
    for (const auto& [seconds, steps] : cases) {
        std::vector<int> runs;
        scope.Add(TimeEventController::Every(seconds, [&] { runs.push_back(0); }));
        // A step without any time applies the registration, so that the count of steps begins at
        // zero.
        game.application.Step(0);
        int passed = 0;
        // The limit ends the loop if the timer doesn't run at all. It lies well above the 601
        // steps of the longest case.
        while (runs.empty() && passed < 1000) {
            game.application.Step(0.1000001); // slightly more than a step, to avoid rounding errors
            passed++;
        }
        EXPECT_EQ(passed, steps) << seconds;
        // The action refers to a vector that lives for one round of the loop, so the timer has to
        // be gone before the next case begins. The empty step below applies the removal.
        scope.End();
        game.application.Step(0);
    }
}

TEST_F(TimerTest, MakesUpForLongFramesButNotForAWholeNight) {
    int seconds = 0;
    scope.Add(TimeEventController::Every(1, [&] { seconds++; }));
    game.application.Step(0);
    // One long frame contains two whole seconds, and both runs are made up for within it.
    game.application.Step(2.5);
    EXPECT_EQ(seconds, 2);
    game.application.Step(86400);
    // A day would be 86400 runs of this timer. Two have happened already, so the limit leaves room
    // for 1801 more.
    EXPECT_LE(seconds, 1803);
}

// A step of 0.25 s holds two tenths. In each of them the doubtful owner and the throwing action
// cause one exception, which makes four, and the actions behind them still run.
TEST_F(TimerTest, RunsAllWhileSomeThrowOrRemoveOthers) {
    const EngineLogCapture log;
    std::string calls;
    base::Subscription last;
    struct : ITimeEvent {
        bool CheckValid() override { throw base::InvalidOperationException("broken"); }
    } doubtful;
    timers.RegisterTickEvent(
        &doubtful, [&] { calls += "?"; }, 0.1f, Priority::Normal);
    scope.Add(TimeEventController::Every(0.1f, [&] { throw base::InvalidOperationException("broken"); }));
    // Cancels a timer that stands behind it in the same round. The "x" must be missing already in
    // the first round, while the "b" registered after it still comes.
    scope.Add(TimeEventController::Every(0.1f, [&] {
        calls += "a";
        last.Cancel();
    }));
    last = TimeEventController::Every(0.1f, [&] { calls += "x"; });
    scope.Add(TimeEventController::Every(0.1f, [&] { calls += "b"; }));
    game.application.Step(0);
    game.application.Step(0.25);
    EXPECT_EQ(calls, "abab");
    EXPECT_EQ(log.Count(base::LogKind::Exception), 4u);
}

TEST_F(TimerTest, AppliesWhatWasAskedLastInAFrame) {
    int calls = 0;
    const base::Action count = [&] { calls++; };
    // The empty step applies the requests made so far, and the next one is slightly longer than a
    // tenth, so a timer that is registered runs exactly once.
    const auto run = [&] {
        calls = 0;
        game.application.Step(0);
        game.application.Step(0.101);
        return calls;
    };
    timers.RegisterTickEvent(&owner, count, 0.1f, Priority::Normal);
    // A timer is found again by its action and interval, so both calls are given the same ones.
    // The later request wins, and nothing runs.
    timers.UnRegisterTickEvent(count, 0.1f);
    EXPECT_EQ(run(), 0);
    timers.RegisterTickEvent(&owner, count, 0.1f, Priority::Normal);
    EXPECT_EQ(run(), 1);
    // Repeated pairs of removal and registration within one frame must not add up: one run is
    // expected, not three.
    for (int i = 0; i < 2; i++) {
        timers.UnRegisterTickEvent(count, 0.1f);
        timers.RegisterTickEvent(&owner, count, 0.1f, Priority::Normal);
    }
    EXPECT_EQ(run(), 1);
    // An invalid owner costs the timer its place for good. Becoming valid again doesn't bring it
    // back.
    owner.isValid = false;
    EXPECT_EQ(run(), 0);
    owner.isValid = true;
    EXPECT_EQ(run(), 0); // it was removed
}

struct TickCounter : base::Object {
    void Tick() { ticks++; }
    int ticks = 0;
};

TEST_F(TimerTest, ARenewedSubscriptionKeepsItsTimer) {
    game.Set(2024, 3, 5, 10);
    const auto counter = base::Make<TickCounter>();
    const int64_t end = TimeUtility::GetGameTime() + 3;
    base::Subscription ticking, atEnd;
    for (int i = 0; i < 3; i++) {
        // The new subscription is made before the assignment replaces the old one, so ending the
        // old one must not take the equal new one with it. Binding the same method and object
        // gives an action that can be recognised as the same.
        ticking = TimeEventController::Every(1, base::Bind<&TickCounter::Tick>(counter.Get()));
        atEnd = TimeEventController::At(end, base::Bind<&TickCounter::Tick>(counter.Get()));
        game.application.Step(0);
    }
    game.Pass(1.2);
    EXPECT_EQ(counter->ticks, 1);
    // After 4.2 s in total the timer has run four times and the timestamp at 3 s once, which makes
    // five. Duplicates left by the three rounds would give more.
    game.Pass(3);
    EXPECT_EQ(counter->ticks, 5);
    ticking.Cancel();
    game.Pass(2);
    EXPECT_EQ(counter->ticks, 5);
}

TEST_F(TimerTest, RunsEachTimestampOnceLowPrioritiesFirst) {
    game.Set(2024, 3, 5, 10);
    std::string calls;
    const auto call = [&](const char* name) -> base::Action { return [&calls, name] { calls += name; }; };
    const int64_t now = TimeUtility::GetGameTime();
    // Registered before the normal one for the same second, yet expected after it: the result ends
    // in "NT".
    timers.RegisterTimeStampEvent(&owner, now + 3, call("T"), Priority::Top, false);
    timers.RegisterTimeStampEvent(&owner, now + 3, call("N"), Priority::Normal, false);
    // The last argument decides about a time that has already passed: with true the action still
    // runs, with false it is dropped.
    timers.RegisterTimeStampEvent(&owner, now - 60, call("late "), Priority::Normal, true);
    timers.RegisterTimeStampEvent(&owner, now - 60, call("dropped "), Priority::Normal, false);
    // Kept in a variable because the removal below needs the same action and the same timestamp.
    // It happens at 1.5 s, before the action is due at 2 s.
    const base::Action gone = call("gone ");
    timers.RegisterTimeStampEvent(&owner, now + 2, gone, Priority::Normal, true);
    game.Pass(1.5);
    EXPECT_EQ(calls, "late ");
    timers.UnRegisterTimeStampEvent(now + 2, gone);
    game.Pass(5);
    EXPECT_EQ(calls, "late NT");
}

TEST_F(TimerTest, RunsWhatAJumpOfTheClockLeftBehindAndTellsOwnersOfIt) {
    game.Set(2024, 3, 5, 10);
    game.application.Step(0);
    int calls = 0;
    // Adds 1 while the other action adds 10, so 11 proves that both ran exactly once. They are due
    // after 30 and 50 minutes, and the jump of an hour passes both.
    scope.Add(TimeEventController::At(TimeUtility::GetGameTime() + 1800, [&] { calls++; }));
    timers.RegisterMillTimeStampEvent(
        &owner, TimeController::Instance().GetMillisecondsGameTime() + 3'000'000, [&] { calls += 10; },
        Priority::Normal, true);
    timers.RegisterTickEvent(
        &owner, [] {}, 1, Priority::Normal);
    game.application.Step(0);
    // Clears what setting the clock may have counted, so that only the jump is measured. The owner
    // has two timers but is to be told once.
    owner.calibrations = 0;
    TimeController::Instance().CalibrateTime(TimeController::Instance().GetMillisecondsGameTime() + 3'600'000);
    game.Pass(1.2);
    EXPECT_EQ(calls, 11);
    EXPECT_EQ(owner.calibrations, 1);
}

TEST_F(TimerTest, RaisesTheClocksEventsOnceTheServerToldItsTime) {
    std::string calls;
    const std::pair<Event<>, const char*> events[] = {
        {EventDef::Hourly, "h"}, {EventDef::CustomOfTheClock, "d"}, {EventDef::FixedClock, "f"},
        {EventDef::Monday, "m"}, {EventDef::Monthly1St, "1"},       {EventDef::Monthly16Th, "6"},
    };
    // The letter's pointer is copied into the action, so the listener doesn't depend on the loop's
    // binding.
    for (const auto& [event, name] : events)
        scope.Add(EventDispatcher::Listen(event, [&calls, name = name] { calls += name; }));
    game.Set(2024, 7, 1, 3, 59, 58); // a Monday
    game.Pass(1);
    EXPECT_EQ(calls, "");
    // Passes four o'clock on a Monday that is also the first of a month, so the events for the
    // hour, the day, Monday and the first come together, in this order.
    game.Pass(3);
    EXPECT_EQ(calls, "hdm1");
    TimeController::Instance().Reset();
    game.Set(2024, 7, 1, 18);
    game.Pass(2);
    EXPECT_EQ(calls, "hdm1");
    // At 18:00 nothing was raised after the reset. Once this is set, the events for the hour and
    // the fixed time follow, but the day isn't announced again.
    TimeController::Instance().ConnectedServer = true;
    game.Pass(2);
    EXPECT_EQ(calls, "hdm1hf");

    calls.clear();
    scope.Add(TimeEventController::At(At(2024, 7, 2, 6), [&] { calls += "!"; }));
    game.application.Step(0);
    game.application.Step(86400); // the device was suspended for a day; each event is raised once
    game.Pass(5);
    EXPECT_EQ(calls, "hdf!");
}

TEST_F(TimerTest, RaisesTheNextDayAlsoAfterTheDevicesClockWasAheadForAWhile) {
    int days = 0;
    scope.Add(EventDispatcher::Listen(EventDef::CustomOfTheClock, [&] { days++; }));
    TimeController& clock = TimeController::Instance();
    clock.ConnectedServer = true;
    game.Set(2024, 7, 2, 12);
    game.Pass(2);
    const int64_t now = clock.GetMillisecondsGameTime();
    // The suffix makes the product 64 bits wide: 30 days are 2,592,000,000 ms, more than a 32-bit
    // int holds.
    clock.CalibrateTime(now + 30 * 86'400'000LL);
    game.Pass(2);
    clock.CalibrateTime(now);
    game.Pass(2);
    // The trip 30 days ahead and back may count as one new day only, and it must not keep the real
    // next day below from being raised.
    EXPECT_EQ(days, 1);
    clock.CalibrateTime(now + 86'400'000);
    game.Pass(2);
    clock.CalibrateTime(clock.GetMillisecondsGameTime() - 5000); // drift doesn't begin the day again
    game.Pass(10);
    EXPECT_EQ(days, 2);
}

} // namespace
} // namespace framework
