/*
 * Publishes a scene's lighting values as shader globals. In a game, SceneSetting leaves this to a
 * GQSceneSetting on the same object, which first adapts the values to the quality and then calls
 * ApplySettings; in other modes they are published as they stand. The globals are shared, so the
 * last scene setting applied wins.
 */
#include "client/presentation/quality/SceneSetting.h"

#include "engine/shell/GameEnvironment.h"
#include "platform/assets/AssetPackage.h"
#include "platform/render/ShaderGlobals.h"
#include "platform/scene/Camera.h"

namespace client {

void SceneSetting::OnStart() {
    if (engine::GameEnvironment::Mode() == engine::GameMode::Game)
        Owner().GetOrAdd<GQSceneSetting>();
    else
        ApplySettings();
}

void SceneSetting::ApplySettings() const {
    ShaderGlobals& globals = ShaderGlobals::Get();
    globals.Floats["_ShadowStr"] = settings.shadowStrength;
    globals.Colors["_TextColor"] = Color::Hex(settings.texturecolor);
    globals.Colors["_SpecColor"] = Color::Hex(settings.specularcolor);
    globals.Colors["_ShadowColor"] = Color::Hex(settings.shadowcolor);
    globals.Keywords["_CLOUDSHADOWS"] = settings.cloudShadows;
    // With clouds off, their globals keep their former values and just the keyword changes.
    if (settings.cloudShadows) {
        globals.Floats["_CloudMvX"] = settings.cloudMovingX;
        globals.Floats["_CloudMvY"] = settings.cloudMovingY;
        globals.Textures["_CloudMap"] = settings.cloudTexture.empty()
                                            ? nullptr
                                            : AssetPackage::Default().Load(settings.cloudTexture)->As<Picture>();
        // Cleared before the copy, so a list of two numbers leaves no old values in the remaining
        // places; surplus numbers are ignored.
        auto& tiling = globals.Vectors["_CloudTO"] = {};
        std::copy_n(settings.tillingAndOffset.begin(), std::min(tiling.size(), settings.tillingAndOffset.size()),
                    tiling.begin());
    }
    globals.Keywords["_NIGHT"] = settings.night;
    globals.Keywords["_SWAY"] = settings.plantsSway;
}

void GQSceneSetting::OnQualityChanged(engine::GraphicsQuality quality) {
    const auto setting = Owner().Get<SceneSetting>();
    if (!setting) return;
    if (IsNamed(quality)) {
        const bool isLow = quality == engine::GraphicsQuality::Low;
        const bool isHigh = quality == engine::GraphicsQuality::High;
        setting->settings.plantsSway = isHigh;
        // Clouds are only taken away here, so a scene designed without them doesn't gain them at a
        // higher quality.
        if (isLow) setting->settings.cloudShadows = false;
        // High quality sets both keywords, medium just this one, low neither.
        ShaderGlobals::Get().Keywords["_MEDIUMQUALITY"] = !isLow;
        ShaderGlobals::Get().Keywords["_HIGHQUALITY"] = isHigh;
        if (const auto camera = Camera::Main()) camera->settings.AllowsHdr = !isLow;
    }
    // Runs for an unnamed quality too, since in a game nothing else here publishes the scene's
    // values.
    setting->ApplySettings();
}

} // namespace client
