/*
 * Turns a resolution choice into a screen size, and passes a quality choice on to the registered
 * listeners. The listeners live in an application service rather than in a variable of this
 * namespace. SetResolution always decides whether the fight world is halved, but resizes only a
 * full screen.
 */
#include "client/services/QualityManager.h"

#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "client/services/AppConst.h"
#include "platform/screen/HalvedWorld.h"
#include "platform/screen/Screen.h"

namespace client {

namespace {

struct QualityListeners {
    Multicast<engine::GraphicsQuality> onQualityChanged;
};

int WidthOfResolution(engine::ScreenResolution resolution) {
    switch (resolution) {
    case engine::ScreenResolution::Low: return AppConst::GameLowResolution();
    case engine::ScreenResolution::High: return AppConst::GameHighResolution();
    // The approximate choices are one pixel wider than the exact ones, so a low width of 1280
    // would become 1281.
    case engine::ScreenResolution::LowApproximately: return AppConst::GameLowResolution() + 1;
    case engine::ScreenResolution::HighApproximately: return AppConst::GameHighResolution() + 1;
    }
    // A value outside the enum gives width 0, which keeps SetResolution from resizing the screen.
    return 0;
}

} // namespace

void QualityManager::AddQualityChangedListener(Listener listener) {
    Application::Service<QualityListeners>().onQualityChanged.Add(std::move(listener));
}

void QualityManager::RemoveQualityChangedListener(const Listener& listener) {
    Application::Service<QualityListeners>().onQualityChanged.Remove(listener);
}

void QualityManager::SetResolution(engine::ScreenResolution resolution) {
    const Vector2 screen = Screen::Size();
    const int width = WidthOfResolution(resolution);
    // Scales the height by the screen's own proportions: 1920 x 1080 with a target width of 1280
    // gives 1080 / 1920 * 1280 = 720. A screen width of 0 would divide by zero, so it gives height
    // 0 and no resize.
    const int height = screen.x > 0 ? static_cast<int>(screen.y / screen.x * static_cast<float>(width)) : 0;
    HalvedWorld::SetUsed(resolution == engine::ScreenResolution::Low ||
                         resolution == engine::ScreenResolution::LowApproximately);
    if (Screen::IsFullScreen() && width > 0 && height > 0) Screen::SetSize(width, height, true);
    GAME_LOG_T(LogTag::Device, "SetResolution device current resolution:[{0} x {1}] target resolution:[{2} x {3}]",
               Screen::Width(), Screen::Height(), width, height);
}

void QualityManager::SetGraphicsQuality(engine::GraphicsQuality quality) {
    GAME_LOG_T(LogTag::Device, "SetGraphicsQuality: {0}", EnumName(quality));
    Application::Service<QualityListeners>().onQualityChanged.RaiseSafely(quality);
}

} // namespace client
