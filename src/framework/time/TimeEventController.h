// The client's timers, and the events of its clock.
//
//   scope_.Add(TimeEventController::Every(1, Bind<&Shop::ShowCountdown>(this)));         ends with its owner
//   scope_.Add(TimeEventController::At(gift.EndTime, Bind<&Shop::OnGiftEnded>(this)));   runs even if it is late
//
//   RegisterTickEvent, RegisterTimeStampEvent and the like: until unregistered with an equal callback and time
//
// Interval actions use real time, in steps of 0.1 s; timestamp actions use game time (TimeController). The events
// "Hourly", "CustomOfTheClock", "FixedClock", "Monday", "Monthly1st" and "Monthly16th" (TimeEvents.h) are raised on the
// hour, at the start of the game's day, at 18:00, on Monday, and on the 1st and the 16th of a month.
//
// Registrations and removals take effect at the end of the frame. Actions due at the same time run by ascending
// priority, then in registration order. An exception in one is logged, and the others still run.
#pragma once

#include "base/Delegate.h"
#include "base/Subscription.h"
#include "engine/core/Singleton.h"
#include "framework/common/UpdateRunner.h"
#include "framework/time/ITimeEvent.h"

#include <cstdint>
#include <memory>

namespace framework {

class TimeEventController final : public engine::Singleton<TimeEventController, engine::InClient>,
                                  public IUpdatable,
                                  public ILateUpdatable {
public:
    enum class Priority : int32_t { Normal, Medium, High, Top };

    TimeEventController();
    ~TimeEventController() override;

    [[nodiscard]] static base::Subscription Every(float seconds, base::Action action);
    // `timeStamp` is in Unix seconds of game time.
    [[nodiscard]] static base::Subscription At(int64_t timeStamp, base::Action action);
    // Clock events that become due meanwhile are raised when the subscription has ended.
    [[nodiscard]] static base::Subscription HoldClockEvents();

    // Repeats every `duration` seconds, at least 0.1. An interval waits for all shorter ones that are due in the same
    // step, so long intervals can run slightly late.
    void RegisterTickEvent(ITimeEvent* timeEvent, base::Action action, float duration, Priority priority);
    void UnRegisterTickEvent(const base::Action& action, float duration);

    // Runs once, at a Unix second of game time. If that time was missed, the action runs late or is dropped.
    void RegisterTimeStampEvent(ITimeEvent* timeEvent, int64_t timeStamp, base::Action action, Priority priority,
                                bool triggerWhenOutOfDate);
    void UnRegisterTimeStampEvent(int64_t timeStamp, const base::Action& callback);
    void UnRegisterTimeStampEvents(int64_t timeStamp);

    // The same with Unix milliseconds, checked every frame.
    void RegisterMillTimeStampEvent(ITimeEvent* timeEvent, int64_t millTimeStamp, base::Action action,
                                    Priority priority, bool triggerWhenOutOfDate);
    void UnRegisterMillTimeStampEvent(int64_t millTimeStamp, const base::Action& callback);
    void UnRegisterMillTimeStampEvents(int64_t millTimeStamp);

    void Update() override;
    void LateUpdate() override;

protected:
    void OnInitialize() override;
    void OnUninitialize() override;

private:
    struct Schedule;

    void MarkCalibrateTime();
    static void RaiseClockEvents();

    std::unique_ptr<Schedule> schedule_;
};

} // namespace framework
