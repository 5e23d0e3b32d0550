#include "client/run/BeatInput.h"

#include "client/run/InputDispacher.h"
#include "platform/input/Input.h"
#include "platform/screen/Screen.h"
#include "platform/time/Time.h"

#include <cmath>

namespace client {

using config::BeatCommand;
using platform::TouchPhase;

void BeatInput::Update() {
    const double now = platform::Time::Now();
    for (const platform::Touch& touch : platform::Input::Touches()) {
        const bool isPress = touch.phase == TouchPhase::Began && !touch.isOverUi;
        const bool isRelease = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
        const bool isLeft = touch.position.x < static_cast<float>(platform::Screen::Width()) * 0.5f;
        if (isPress) {
            const Finger& finger = fingers_[touch.fingerId] = {isLeft, true, now};
            HandleBeatCommand(isLeft ? BeatCommand::PressLeft : BeatCommand::PressRight);
            if (IsWithOther(touch.fingerId, finger, now)) HandleBeatCommand(BeatCommand::PressBoth);
        } else if (isRelease) {
            Finger* finger = fingers_.Find(touch.fingerId);
            if (!finger) continue;
            finger->isPressed = false;
            if (finger->isLeft != isLeft) continue; // it slid over to the other side
            HandleBeatCommand(isLeft ? BeatCommand::ReleaseLeft : BeatCommand::ReleaseRight);
            if (IsWithOther(touch.fingerId, *finger, now)) HandleBeatCommand(BeatCommand::ReleaseBoth);
        }
    }
}

void BeatInput::UpdateMouseInput() {
    using platform::Input;
    if (Input::IsPointerOverUi()) return;
    const double now = platform::Time::Now();
    const bool isLeft = Input::PointerPosition().x < static_cast<float>(platform::Screen::Width()) * 0.5f;
    MouseSide& side = isLeft ? left_ : right_;
    const MouseSide& other = isLeft ? right_ : left_;
    if (Input::IsPointerDown()) {
        side.isPressed = true;
        side.pressedAt = now;
        HandleBeatCommand(isLeft ? BeatCommand::PressLeft : BeatCommand::PressRight);
        if (other.isPressed && now - other.pressedAt < LR_GAP) HandleBeatCommand(BeatCommand::PressBoth);
    }
    if (Input::IsPointerUp()) {
        side.isPressed = false;
        side.releasedAt = now;
        HandleBeatCommand(isLeft ? BeatCommand::ReleaseLeft : BeatCommand::ReleaseRight);
        if (!other.isPressed && now - other.releasedAt < LR_GAP) HandleBeatCommand(BeatCommand::ReleaseBoth);
    }
}

// The first finger on the other side with the same gesture decides, by the time of its press.
bool BeatInput::IsWithOther(int32_t finger, const Finger& state, double now) const {
    for (const auto& [id, other] : fingers_)
        if (id != finger && other.isLeft != state.isLeft && other.isPressed == state.isPressed)
            return std::abs(now - other.pressedAt) < LR_GAP;
    return false;
}

void BeatInput::HandleBeatCommand(BeatCommand cmd) {
    InputDispacher::HandleBeatCommand(cmd);
    if (handler_) handler_->HandleInput(cmd);
}

} // namespace client
