// How fast game time runs. Many want a say, so they say what they want, and this decides: 0 while anybody pauses, else
// the effect that runs (slow motion, hit stop), else the speed (double speed, playback). It holds from the next frame
// on.
//
//   TimeScale::SetPaused("PauseView", true);
//   TimeScale::SetEffect(0.2f);    TimeScale::EndEffect();
//   TimeScale::SetSpeed(3);
#pragma once

#include <string_view>

namespace platform {

class TimeScale {
public:
    static float Get();

    static void SetPaused(std::string_view reason, bool isPaused);
    static bool IsPaused();
    static void SetEffect(float scale);
    static void EndEffect();
    static void SetSpeed(float scale);
    static float Speed();
    // As at the start: nobody pauses, no effect, normal speed.
    static void Reset();
};

} // namespace platform
