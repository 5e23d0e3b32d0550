// The input of the rhythm mode: presses and releases on the left half of the screen, the right half, or both. The keys
// A and D, and the arrows, stand for the two halves.
#pragma once

#include "base/OrderedMap.h"
#include "config/enums/BeatCommand.h"

#include <cstdint>

namespace client {

class BeatInputHandler {
public:
    virtual ~BeatInputHandler() = default;
    virtual void HandleInput(config::BeatCommand command) = 0;
};

class BeatInput {
public:
    // The handler gets every command. It may be null.
    explicit BeatInput(BeatInputHandler* handler) : handler_(handler) {}

    // Once a frame, while the game isn't paused.
    void Update();
    // The same for the primary mouse button. Update doesn't call it.
    void UpdateMouseInput();
    void HandleBeatCommand(config::BeatCommand cmd);

private:
    static constexpr double LR_GAP = 0.1; // seconds within which both sides count as together

    struct Finger {
        bool isLeft = false;
        bool isPressed = false;
        double pressedAt = 0;
    };

    struct MouseSide {
        bool isPressed = false;
        double pressedAt = 0;
        double releasedAt = 0;
    };

    void Press(int32_t finger, bool isLeft);
    void Release(int32_t finger, bool isLeft);
    bool IsWithOther(int32_t finger, const Finger& state, double now) const;

    base::OrderedMap<int32_t, Finger> fingers_; // by finger id; never removed
    MouseSide left_;
    MouseSide right_;
    BeatInputHandler* handler_;
};

} // namespace client
