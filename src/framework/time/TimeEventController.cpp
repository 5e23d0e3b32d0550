/*
 * Drives the game's timers: repeating actions, actions at a time stamp in seconds or milliseconds,
 * and the clock events such as a new hour or day. Update measures the frame's time, steps the
 * intervals, and checks the clock events and time stamps against the server's time. LateUpdate
 * then applies the registrations and removals queued meanwhile, and after a calibration informs
 * the owners. Every and At wrap the registering methods in subscriptions that undo them.
 */
#include "framework/time/TimeEventController.h"

#include "framework/event/EventDispatcher.h"
#include "framework/time/IntervalActions.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeEvents.h"
#include "framework/time/TimeStampActions.h"
#include "framework/time/TimeUtility.h"
#include "platform/loop/Loop.h"
#include "platform/time/Time.h"

namespace framework {

namespace {

constexpr float StepSeconds = 0.1f;
// Limit for catching up after the device was suspended. After a longer time the session restarts anyway, and running
// all missed actions would block the frame.
constexpr float MostSecondsMadeUp = 1800;

// Pairs a test for a passed boundary with the event to raise. RaiseClockEvents goes through the
// table from top to bottom, so its order is the order of the events within one check.
struct ClockEvent {
    bool (*isPassed)();
    Event<> event;
};
constexpr ClockEvent ClockEvents[] = {
    {&TimeUtility::IsPassedHour, EventDef::Hourly},
    {&TimeUtility::IsPassedDayCustomized, EventDef::CustomOfTheClock},
    {&TimeUtility::IsPassedFixedClock, EventDef::FixedClock},
    {&TimeUtility::IsPassedMonday, EventDef::Monday},
    {&TimeUtility::IsPassedMonthly1St, EventDef::Monthly1St},
    {&TimeUtility::IsPassedMonthly16Th, EventDef::Monthly16Th},
};

base::Ref<TimedAction> MakeAction(ITimeEvent* owner, base::Action action, TimeEventController::Priority priority,
                                  bool triggerWhenOutOfDate = false) {
    return base::Make<TimedAction>(owner, std::move(action), static_cast<int32_t>(priority), triggerWhenOutOfDate);
}

// Timers are identified by their callback, and an equal one isn't registered twice. Each subscription therefore needs a
// callback of its own: otherwise a renewed subscription would lose its timer when the old one ends.
base::Action Unique(base::Action action) {
    // Each lambda is a separate callback, even around equal actions. Copies of the result are what
    // Every and At later use to find their timer again.
    return [action = std::move(action)] { platform::Loop::Fence(action.Name(), action); };
}

} // namespace

void TimedAction::Run() const {
    platform::Loop::Fence(action.Name(), action);
}

struct TimeEventController::Schedule {
    // Time not yet used up by steps or checks; the remainder carries over to the next frame.
    float secondsSinceStep = 0;
    float secondsSinceCheck = 0;
    bool isCalibrated = false;
    bool holdsClockEvents = false;

    IntervalActions intervals;
    // Both lists have the same type and differ only in the unit, so time stamps must be
    // registered, removed and checked in the unit of their list.
    TimeStampActions seconds{"触发：时间戳{0}过期,且不触发, 当前时间{1}，注册方: {2}, 方法名：{3}。"};
    TimeStampActions milliseconds{"触发：时间戳{0}过期，且不触发, 当前时间{1}，注册方: {2}, 方法名：{3}。"};
    // The scheduled actions of the three lists above, kept by their Apply methods. It serves to
    // reach the owners after a calibration.
    TimedActions all;
};

TimeEventController::TimeEventController() : schedule_(std::make_unique<Schedule>()) {}
// Defined here, where Schedule is complete, as the unique_ptr must be able to delete it.
TimeEventController::~TimeEventController() = default;

void TimeEventController::OnInitialize() {
    UpdateRunner::Instance().AddUpdate(this);
    UpdateRunner::Instance().AddLateUpdate(this);
    EventDispatcher::RegEventListener(EventDef::CalibrateTime,
                                      base::Bind<&TimeEventController::MarkCalibrateTime>(this));
}

void TimeEventController::OnUninitialize() {
    UpdateRunner::Instance().RemoveUpdate(this);
    UpdateRunner::Instance().RemoveLateUpdate(this);
    EventDispatcher::UnRegEventListener(EventDef::CalibrateTime,
                                        base::Bind<&TimeEventController::MarkCalibrateTime>(this));
}

void TimeEventController::MarkCalibrateTime() {
    // Only noted here; LateUpdate informs the owners once the queued changes are applied, so
    // timers registered in the same frame are included.
    schedule_->isCalibrated = true;
}

base::Subscription TimeEventController::Every(float seconds, base::Action action) {
    const base::Action own = Unique(std::move(action));
    Instance().RegisterTickEvent(nullptr, own, seconds, Priority::Normal);
    // The interval is part of the timer's identity, so it is captured along with the callback. The
    // instance may be gone by the time the subscription ends.
    return base::Subscription([seconds, own] {
        if (HasInstance()) Instance().UnRegisterTickEvent(own, seconds);
    });
}

base::Subscription TimeEventController::At(int64_t timeStamp, base::Action action) {
    const base::Action own = Unique(std::move(action));
    // The last argument asks for the action to run even if the time stamp has already passed.
    Instance().RegisterTimeStampEvent(nullptr, timeStamp, own, Priority::Normal, true);
    return base::Subscription([timeStamp, own] {
        if (HasInstance()) Instance().UnRegisterTimeStampEvent(timeStamp, own);
    });
}

base::Subscription TimeEventController::HoldClockEvents() {
    // Boundaries already passed are raised now, before the hold begins. Without the server's time
    // there is nothing to judge them by.
    if (TimeController::Instance().ConnectedServer) RaiseClockEvents(); // records the next boundaries
    Instance().schedule_->holdsClockEvents = true;
    return base::Subscription([] {
        if (HasInstance()) Instance().schedule_->holdsClockEvents = false;
    });
}

void TimeEventController::RegisterTickEvent(ITimeEvent* timeEvent, base::Action action, float duration,
                                            Priority priority) {
    schedule_->intervals.Register(MakeAction(timeEvent, std::move(action), priority), duration);
}
void TimeEventController::UnRegisterTickEvent(const base::Action& action, float duration) {
    schedule_->intervals.Unregister(action, duration);
}

void TimeEventController::RegisterTimeStampEvent(ITimeEvent* timeEvent, int64_t timeStamp, base::Action action,
                                                 Priority priority, bool triggerWhenOutOfDate) {
    schedule_->seconds.Register(MakeAction(timeEvent, std::move(action), priority, triggerWhenOutOfDate), timeStamp);
}
void TimeEventController::UnRegisterTimeStampEvent(int64_t timeStamp, const base::Action& callback) {
    schedule_->seconds.Unregister(callback, timeStamp);
}
void TimeEventController::UnRegisterTimeStampEvents(int64_t timeStamp) {
    schedule_->seconds.UnregisterAll(timeStamp);
}

void TimeEventController::RegisterMillTimeStampEvent(ITimeEvent* timeEvent, int64_t millTimeStamp, base::Action action,
                                                     Priority priority, bool triggerWhenOutOfDate) {
    schedule_->milliseconds.Register(MakeAction(timeEvent, std::move(action), priority, triggerWhenOutOfDate),
                                     millTimeStamp);
}
void TimeEventController::UnRegisterMillTimeStampEvent(int64_t millTimeStamp, const base::Action& callback) {
    schedule_->milliseconds.Unregister(callback, millTimeStamp);
}
void TimeEventController::UnRegisterMillTimeStampEvents(int64_t millTimeStamp) {
    schedule_->milliseconds.UnregisterAll(millTimeStamp);
}

void TimeEventController::Update() {
    Schedule& schedule = *schedule_;
    // The cap bounds the loop below to about 18000 steps in one frame.
    const float passed = std::min(platform::Time::UnscaledDelta(), MostSecondsMadeUp);
    schedule.secondsSinceStep += passed;
    schedule.secondsSinceCheck += passed;
    // Steps have a fixed length, whatever the frame rate: after 0.25 s there are two steps, and
    // about 0.05 s is left for the next frame.
    while (schedule.secondsSinceStep >= StepSeconds) {
        schedule.secondsSinceStep -= StepSeconds;
        schedule.intervals.Step();
    }
    const TimeController& clock = TimeController::Instance();
    // At most one check per frame: after a frame of 5 s, the following frames each check once
    // until less than a second is left over.
    if (schedule.secondsSinceCheck >= 1) {
        schedule.secondsSinceCheck -= 1;
        if (clock.ConnectedServer && !schedule.holdsClockEvents) RaiseClockEvents();
        schedule.seconds.Check(clock.GetGameTime());
    }
    // Checked in every frame, since waiting for the check above could delay these by up to a
    // second.
    schedule.milliseconds.Check(clock.GetMillisecondsGameTime());
}

void TimeEventController::RaiseClockEvents() {
    for (const ClockEvent& one : ClockEvents) {
        if (!one.isPassed()) continue;
        if (one.event.name == EventDef::CustomOfTheClock.name) GAME_LOG("自定义跨天时间!");
        EventDispatcher::TriggerEvent(one.event);
    }
}

void TimeEventController::LateUpdate() {
    Schedule& schedule = *schedule_;
    // Removals come before additions in each list. By now Update's loops are over, so the lists
    // can change.
    schedule.seconds.ApplyRemovals(schedule.all);
    schedule.milliseconds.ApplyRemovals(schedule.all);
    schedule.intervals.ApplyRemovals(schedule.all);
    schedule.seconds.ApplyAdditions(schedule.all);
    schedule.milliseconds.ApplyAdditions(schedule.all);
    schedule.intervals.ApplyAdditions(schedule.all);

    // Clears the flag before the owners are called, so a calibration they trigger is handled in
    // the next frame.
    if (!std::exchange(schedule.isCalibrated, false)) return;
    // Loops over a copy, so the list may change while owners react. An owner with several timers
    // is called once for each of them, and is looked up anew each time because an earlier call may
    // have destroyed it.
    for (const auto& one : TimedActions(schedule.all)) {
        if (ITimeEvent* owner = one->owner.Get())
            platform::Loop::Fence("CalibrateTime", [owner] { owner->CalibrateTime(); });
    }
}

} // namespace framework
