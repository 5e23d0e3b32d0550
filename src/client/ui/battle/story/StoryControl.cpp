/*
 * Works as a small state machine: idle, pressed and fast. UpdateInput moves it forward, and Reset
 * leads back to idle from anywhere.
 */
#include "client/ui/battle/story/StoryControl.h"

#include "platform/input/Input.h"
#include "platform/time/Time.h"
#include "platform/time/TimeScale.h"

namespace client {

namespace {

constexpr float FastForwardSpeed = 3;
constexpr float FastForwardHold = 0.5f; // seconds

} // namespace

void StoryControl::SpeedUp() {
    storySpeed_ = FastForwardSpeed;
}

void StoryControl::Reset() {
    // Has to come before storySpeed_ is cleared, since isSpeedUp reads it. A press that was too
    // short never touches the game's speed.
    if (isSpeedUp()) platform::TimeScale::SetSpeed(1);
    storySpeed_ = 1;
    isPressed_ = false;
    timer_ = 0;
}

void StoryControl::UpdateInput() {
    using platform::Input;
    if (!isPressed_ && !isSpeedUp()) {
        isPressed_ = Input::IsPointerDown();
        return;
    }
    // Also ends a speed-up that was started by a direct call to SpeedUp while no finger is down.
    if (Input::IsPointerUp() || !Input::IsPointerHeld()) return Reset();
    if (isSpeedUp()) return platform::TimeScale::SetSpeed(storySpeed_);
    timer_ += platform::Time::Delta();
    // With frames of 0.25 s the timer reads 0.25, 0.5 and 0.75. The third exceeds the limit, and
    // the frame after it sets the speed to 3.
    if (timer_ > FastForwardHold) SpeedUp();
}

} // namespace client
