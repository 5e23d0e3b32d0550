/*
 * Lets callers find render features by name and switch them on or off. A lookup first adds the two
 * features defined here to the renderer data if they are absent, so no separate setup call is
 * needed. Each feature then writes its part of PostPasses in AddRenderPasses.
 */
#include "client/utility/RenderFeatures.h"

#include "platform/render/PostEffects.h"

namespace client {

namespace {

// Looking for the name first keeps repeated lookups from adding a second copy, which would also
// lose the settings made on the first.
template <class Feature>
void InstallRenderFeature(RendererData& data) {
    if (!data.Find(Feature::FeatureName)) data.Features.emplace_back(Make<Feature>())->Name = Feature::FeatureName;
}

} // namespace

// Unknown names are ignored. The whole-number fields drop the fraction, so 2.9 becomes 2.
void RadialBlur::Setting::Set(std::string_view fieldName, float value) {
    if (fieldName == "x")
        x = value;
    else if (fieldName == "y")
        y = value;
    else if (fieldName == "loop")
        loop = static_cast<int32_t>(value);
    else if (fieldName == "blur")
        blur = value;
    else if (fieldName == "downsample")
        downsample = static_cast<int32_t>(value);
    else if (fieldName == "intensity")
        intensity = value;
}

void RadialBlur::AddRenderPasses(PostPasses& passes) const {
    passes.radialBlur =
        RadialBlurPass{{settings.x, settings.y}, settings.loop, settings.blur, settings.downsample, settings.intensity};
}

void ScanlinesRenderPassFeature::AddRenderPasses(PostPasses& passes) const {
    passes.isGrey = true;
}

RenderFeature* Utility::FindRenderFeature(std::string_view name) {
    RendererData& data = RendererData::Get();
    InstallRenderFeature<RadialBlur>(data);
    InstallRenderFeature<ScanlinesRenderPassFeature>(data);
    return data.Find(name);
}

void Utility::EnableRenderFeature(std::string_view name, bool on) {
    // An unknown name has no effect.
    if (RenderFeature* feature = FindRenderFeature(name)) feature->IsActive = on;
}

} // namespace client
