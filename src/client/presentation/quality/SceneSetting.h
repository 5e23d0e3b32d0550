// The lighting values of a scene, published as shader globals.
#pragma once

#include "base/TypeInfo.h"
#include "client/presentation/quality/GraphicsQualityAdjustable.h"

namespace client {

class SceneSetting final : public Behaviour {
public:
    struct Settings {
        float cloudMovingX = 1;
        float cloudMovingY = 1;
        float shadowStrength = 0;
        uint32_t texturecolor = 0x808080;
        uint32_t specularcolor = 0x808080;
        uint32_t shadowcolor = 0x000000;
        std::string cloudTexture; // an asset's location
        std::vector<float> tillingAndOffset = {0, 0, 0, 0};
        bool cloudShadows = false;
        bool night = false;
        bool plantsSway = false;
        BASE_RECORD(Settings, cloudMovingX, cloudMovingY, shadowStrength, texturecolor, specularcolor, shadowcolor,
                    cloudTexture, tillingAndOffset, cloudShadows, night, plantsSway)
    } settings;

    void ApplySettings() const;

private:
    void OnStart() override;
};

// Beside a SceneSetting, which adds it in a game: switches its costly parts by quality.
class GQSceneSetting final : public GraphicsQualityAdjustable {
    void OnQualityChanged(engine::GraphicsQuality quality) override;
};

} // namespace client
