// Constants that many parts of the client share: the UI's design size, frame rates and the device's screen.
#pragma once

#include "platform/math/Vector2.h"

#include <algorithm>
#include <cstdint>

namespace client {

class AppConst {
public:
    static constexpr int ResolutionWidth = 1080;
    static constexpr int ResolutionHeight = 1920;
    static constexpr platform::Vector2 ScreenCenter{ResolutionWidth * 0.5f, ResolutionHeight * 0.5f};
    static constexpr int GameRenderingLowFPS = 30;
    static constexpr int GameRenderingHighFPS = 60;
    static constexpr int GameLogicFPS = 30;
    static constexpr int MultiGameLogicFPS = 15;

    // Both are called once, before any view is made.
    static void Init();
    static void CheckNotch();

    static int DeviceScreenWidth() { return deviceScreenWidth_; }
    static int DeviceScreenHeight() { return deviceScreenHeight_; }
    // The render widths for the low and the high resolution. The high one is limited by the device's height.
    static int GameLowResolution() { return std::min(deviceScreenWidth_, 720); }
    static int GameHighResolution() { return std::min(deviceScreenHeight_, 1080); }
    // The height of the screen's cut-out at the top.
    static float NotchHeight() { return notchHeight_; }
    static void SetNotchHeight(float height) { notchHeight_ = height; }

    // The logic frame rate of the last started run.
    static int CurGameLogicFPS();

private:
    static inline int deviceScreenWidth_ = 0;
    static inline int deviceScreenHeight_ = 0;
    static inline float notchHeight_ = 0;
};

} // namespace client
