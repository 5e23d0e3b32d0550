/*
 * Measures time by comparing the battle clock with a stored start, so a timer needs no ticks of
 * its own. NaN marks a disabled or unpaused timer; unlike a floating-point NaN, FP::NaN equals
 * itself.
 */
#include "battle/shell/Timer.h"

#include "base/math/FPMath.h"
#include "engine/shell/GameTime.h"

namespace battle {

void Timer::Startup(FP seconds) {
    totalTime_ = seconds;
    Update();
}

void Timer::Update() {
    startTime_ = GameTime::Time();
}

void Timer::Disable() {
    totalTime_ = startTime_ = FP::NaN;
}

bool Timer::IsTimeOut() const {
    return IsEnable() && !IsPaused() && IsTimeOut(totalTime_);
}

bool Timer::IsTimeOut(FP secs) const {
    return GameTime::Time() >= startTime_ + secs;
}

bool Timer::ToNextTime() {
    if (!IsTimeOut()) return false;
    // The next period counts from now, not from when it was due: started at 10 for 3 and asked at
    // 13.2, it is next over at 16.2.
    Update();
    return true;
}

bool Timer::ToNextTime(FP secs) {
    if (!IsTimeOut(secs)) return false;
    Update();
    return true;
}

bool Timer::TimeOver() {
    if (!IsTimeOut()) return false;
    Disable();
    return true;
}

void Timer::IncInterval(FP secs, FP limit) {
    totalTime_ = Max(totalTime_ + secs, limit);
}

void Timer::DecInterval(FP secs, FP limit) {
    totalTime_ = Min(totalTime_ - secs, limit);
}

FP Timer::GetRemain() const {
    const FP now = IsPaused() ? pauseStartTime_ : GameTime::Time();
    return Clamp(totalTime_ - (now - startTime_), 0, totalTime_);
}

void Timer::Pause() {
    pauseStartTime_ = GameTime::Time();
}

// Extends the duration by the length of the pause.
void Timer::UnPause() {
    if (!IsPaused()) return;
    // Started at 10 for 3 and paused from 11 to 15, the timer gets a duration of 7 and ends at 17.
    IncInterval(GameTime::Time() - pauseStartTime_, FP::MinValue);
    pauseStartTime_ = FP::NaN;
}

} // namespace battle
