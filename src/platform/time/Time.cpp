/*
 * Reads and steers game time through one TimeState, which the application holds as a service. The
 * frame values are returned as stored there, while RealSinceStart and WallMilliseconds ask the
 * clock at the moment of the call. The TimeScale setters only record requests, which Get combines
 * into one factor.
 */
#include "platform/time/Time.h"

#include "platform/Application.h"
#include "platform/time/TimeScale.h"
#include "platform/time/TimeState.h"

#include <algorithm>

namespace platform {

namespace {
TimeState& State() {
    return Application::Service<TimeState>();
}
} // namespace

float Time::Delta() {
    return State().delta;
}
float Time::UnscaledDelta() {
    return State().unscaledDelta;
}
double Time::Now() {
    return State().now;
}
double Time::UnscaledNow() {
    return State().unscaledNow;
}
double Time::RealSinceStart() {
    return State().clock->Seconds() - State().clockStart;
}
int64_t Time::WallMilliseconds() {
    return State().clock->WallMilliseconds();
}
int64_t Time::FrameCount() {
    return State().frameCount;
}

// With speed 3 and effect 0.2 this gives 0.2, and 3 again after EndEffect, because an effect hides
// the speed without overwriting it.
float TimeScale::Get() {
    const TimeState& state = State();
    return !state.pauses.empty() ? 0 : state.effect.value_or(state.speed);
}
// Reasons form a set: pausing twice for one reason needs one release, two reasons need both.
// Releasing an unknown reason does nothing.
void TimeScale::SetPaused(std::string_view reason, bool isPaused) {
    auto& pauses = State().pauses;
    if (isPaused)
        pauses.emplace(reason);
    else if (const auto found = pauses.find(reason); found != pauses.end())
        pauses.erase(found);
}
bool TimeScale::IsPaused() {
    return !State().pauses.empty();
}
void TimeScale::SetEffect(float scale) {
    State().effect = std::max(scale, 0.0f);
}
void TimeScale::EndEffect() {
    State().effect.reset();
}
void TimeScale::SetSpeed(float scale) {
    State().speed = std::max(scale, 0.0f);
}
float TimeScale::Speed() {
    return State().speed;
}
void TimeScale::Reset() {
    State().pauses.clear();
    State().effect.reset();
    State().speed = 1;
}

} // namespace platform
