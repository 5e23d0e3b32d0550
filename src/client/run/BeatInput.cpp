/*
 * Turns touches, keys and mouse clicks into beat commands for the left side, the right side and
 * both. Update handles touches first and then keys, and Press and Release record either as fingers
 * by id; the mouse has a separate state for each side. A press or release sends the command of its
 * side, followed by the one for both if the other side matches within LR_GAP. The commands leave
 * through HandleBeatCommand.
 */
#include "client/run/BeatInput.h"

#include "client/run/InputDispacher.h"
#include "platform/input/Input.h"
#include "platform/screen/Screen.h"
#include "platform/time/Time.h"

#include <cmath>

namespace client {

using config::BeatCommand;
using platform::Input;
using platform::Key;
using platform::TouchPhase;

namespace {

// A mouse can't be on both sides at once, so keys play like further fingers.
struct DrumKeys {
    int32_t finger;
    bool isLeft;
    Key first, second;
};
// Negative ids keep the keys apart from the touches, as long as the platform's finger ids aren't
// negative.
constexpr DrumKeys Keys[] = {{-1, true, Key::A, Key::Left}, {-2, false, Key::D, Key::Right}};

} // namespace

void BeatInput::Update() {
    for (const platform::Touch& touch : Input::Touches()) {
        // On a screen 1000 wide, 499 is left and 500 is right.
        const bool isLeft = touch.position.x < static_cast<float>(platform::Screen::Width()) * 0.5f;
        if (touch.phase == TouchPhase::Began && !touch.isOverUi)
            Press(touch.fingerId, isLeft);
        else if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled)
            Release(touch.fingerId, isLeft);
    }
    for (const DrumKeys& keys : Keys) {
        if (Input::IsKeyDown(keys.first) || Input::IsKeyDown(keys.second)) Press(keys.finger, keys.isLeft);
        // The side is released when both of its keys are up. Without the check of isPressed, idle
        // keys would send a release in every frame.
        const Finger* finger = fingers_.Find(keys.finger);
        if (finger && finger->isPressed && !Input::IsKeyHeld(keys.first) && !Input::IsKeyHeld(keys.second))
            Release(keys.finger, keys.isLeft);
    }
}

void BeatInput::Press(int32_t id, bool isLeft) {
    const double now = platform::Time::Now();
    const Finger& finger = fingers_[id] = {isLeft, true, now};
    HandleBeatCommand(isLeft ? BeatCommand::PressLeft : BeatCommand::PressRight);
    // With a left finger held since 5.00 s, a right press at 5.06 sends PressRight and then
    // PressBoth; at 5.20 it sends PressRight alone.
    if (IsWithOther(id, finger, now)) HandleBeatCommand(BeatCommand::PressBoth);
}

void BeatInput::Release(int32_t id, bool isLeft) {
    Finger* finger = fingers_.Find(id);
    if (!finger) return;
    // Cleared before the sides are compared, so that a finger that slid over doesn't stay pressed.
    // Such a finger sends no release for either side.
    finger->isPressed = false;
    if (finger->isLeft != isLeft) return; // it slid over to the other side
    HandleBeatCommand(isLeft ? BeatCommand::ReleaseLeft : BeatCommand::ReleaseRight);
    if (IsWithOther(id, *finger, platform::Time::Now())) HandleBeatCommand(BeatCommand::ReleaseBoth);
}

void BeatInput::UpdateMouseInput() {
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
