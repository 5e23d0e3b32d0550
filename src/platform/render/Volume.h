// Post effects. Every camera with `HasPostProcessing` uses the profile of the first running volume.
//
//   auto& vignette = volume.Profile().Vignette.emplace();
//   vignette.Intensity = 0.4f;
#pragma once

#include "base/Enum.h"
#include "base/TypeInfo.h"
#include "platform/math/Color.h"
#include "platform/scene/Behaviour.h"

#include <optional>

namespace platform {

// Resolution of the picture used for bloom; a smaller one gives a wider and cheaper glow.
enum class BloomSize : int32_t { Half, Third, Quarter };
BASE_ENUM(BloomSize, Half, Third, Quarter)

struct Bloom {
    static constexpr int MostIterations = 4;

    bool IsActive = true;
    float Threshold = 1; // brightness from which a pixel glows; at 1 only additive light does, which is much cheaper
    float Intensity = 0.6f;
    BloomSize StartSize = BloomSize::Quarter;
    int32_t SkipIterations = 3;        // of MostIterations; each one widens the glow
    bool HighQualityFiltering = false; // blurs twice
    BASE_RECORD(Bloom, IsActive, Threshold, Intensity, StartSize, SkipIterations, HighQualityFiltering)
};

struct Vignette {
    bool IsActive = true;
    uint32_t Color = 0x000000;
    float CenterX = 0.5f; // as fractions of the picture, y upwards
    float CenterY = 0.5f;
    float Intensity = 0;
    float Smoothness = 0.2f;
    bool Rounded = false; // a circle instead of the picture's aspect ratio
    BASE_RECORD(Vignette, IsActive, Color, CenterX, CenterY, Intensity, Smoothness, Rounded)
};

struct LensDistortion {
    bool IsActive = true;
    float Intensity = 0; // above 0: bulges in the centre
    BASE_RECORD(LensDistortion, IsActive, Intensity)
};

struct VolumeProfile {
    std::optional<platform::Bloom> Bloom;
    std::optional<platform::Vignette> Vignette;
    std::optional<platform::LensDistortion> LensDistortion;
    BASE_RECORD(VolumeProfile, Bloom, Vignette, LensDistortion)
};

class Volume final : public Behaviour {
public:
    VolumeProfile settings;
    VolumeProfile& Profile() { return settings; }
};

} // namespace platform
