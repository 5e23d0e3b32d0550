// Speed of game time. It combines the requests of several features: 0 while any pause is active, otherwise the current
// effect (slow motion, hit stop), otherwise the speed (double speed, playback). Changes apply from the next frame.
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
    // Removes all pauses and effects and restores normal speed.
    static void Reset();
};

} // namespace platform
