// Drums on the screen: its left half, its right half, or both at once.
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
    // Who is shown what was played; or none.
    explicit BeatInput(BeatInputHandler* handler) : handler_(handler) {}

    // Once a frame, while the game isn't paused.
    void Update();
    void HandleBeatCommand(config::BeatCommand cmd);

private:
    static constexpr double LR_GAP = 0.1; // seconds between two hands that play together

    struct Finger {
        bool isLeft = false;
        bool isPressed = false;
        double pressedAt = 0;
    };

    bool IsWithOther(int32_t finger, const Finger& state, double now) const;

    base::OrderedMap<int32_t, Finger> fingers_; // all that ever played
    BeatInputHandler* handler_;
};

} // namespace client
