// Fast-forwards a story while the player holds a finger down. It sets the game's speed only, so a pause stays a pause.
#pragma once

namespace client {

class StoryControl {
public:
    static bool isSpeedUp() { return storySpeed_ > 1; }
    static void SpeedUp();
    static void Reset();
    // Call once a frame.
    static void UpdateInput();

private:
    static inline float timer_ = 0; // seconds that the press has lasted
    static inline bool isPressed_ = false;
    static inline float storySpeed_ = 1;
};

} // namespace client
