/*
 * Keeps three player settings in memory and writes the resolution and the quality through to the
 * preference store when they change. A setter called before InitPrefs changes only the value in
 * memory, which InitPrefs then replaces with the stored value or the default.
 */
#include "engine/shell/Settings.h"

namespace engine {

namespace {
const std::string ControlModeKey = "_ControlMode_";
const std::string ScreenResolutionKey = "_ScreenResolution_";
const std::string GraphicsQualityKey = "_GraphicsQuality_";

// May have been stored by another version, so unknown values are ignored.
template <class E>
E Read(IPlayerPrefs& prefs, const std::string& key, E none) {
    // The fallback is also the default for a missing key. A stored 7 isn't a named
    // GraphicsQuality, so Middle is used.
    const auto stored = static_cast<E>(prefs.GetInt(key, static_cast<int32_t>(none)));
    return base::IsNamed(stored) ? stored : none;
}
} // namespace

void Settings::InitPrefs(std::shared_ptr<IPlayerPrefs> prefs) {
    prefs_ = std::move(prefs);
    controlMode_ = Read(*prefs_, ControlModeKey, ControllMode::Casual);
    screenResolution_ = Read(*prefs_, ScreenResolutionKey, engine::ScreenResolution::Low);
    graphicsQuality_ = Read(*prefs_, GraphicsQualityKey, engine::GraphicsQuality::Middle);
}

void Settings::SetScreenResolution(engine::ScreenResolution value) {
    screenResolution_ = value;
    if (prefs_) prefs_->SetInt(ScreenResolutionKey, static_cast<int32_t>(value));
}

void Settings::SetGraphicsQuality(engine::GraphicsQuality value) {
    graphicsQuality_ = value;
    if (prefs_) prefs_->SetInt(GraphicsQualityKey, static_cast<int32_t>(value));
}

} // namespace engine
