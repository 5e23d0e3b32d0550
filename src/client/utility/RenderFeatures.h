// The client's passes over the main camera's picture. All are off at first.
//
//   Utility::EnableRenderFeature(ScanlinesRenderPassFeature::FeatureName, true);
#pragma once

#include "client/Names.h"
#include "platform/render/RenderFeature.h"

namespace client {

class RadialBlur final : public RenderFeature {
public:
    static constexpr std::string_view FeatureName = "RadialBlur";

    struct Setting {
        float x = 0.5f; // the centre, as shares of the screen
        float y = 0.5f;
        int32_t loop = 5; // samples
        float blur = 3;
        int32_t downsample = 2;
        float intensity = 0.5f;

        // Ignores an unknown name.
        void Set(std::string_view fieldName, float value);
    } settings;

    void AddRenderPasses(PostPasses& passes) const override;
};

// Grey, for runs in auto-combat mode.
class ScanlinesRenderPassFeature final : public RenderFeature {
public:
    static constexpr std::string_view FeatureName = "ScanlinesRenderPassFeature";

    void AddRenderPasses(PostPasses& passes) const override;
};

namespace Utility {
// Null for an unknown name.
RenderFeature* FindRenderFeature(std::string_view name);
// Does nothing for an unknown name.
void EnableRenderFeature(std::string_view name, bool on);
} // namespace Utility

} // namespace client
