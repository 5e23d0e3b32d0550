// Renders cameras with selected passes and counts how often each pixel is painted.
//
//   OverdrawPipeline pipeline({"Lit", "Additive"});
//   const auto pictures = pipeline.Render(cameras, 440, 320);
//   for (const OverdrawInfo& info : OverdrawPipeline::overdrawInfo) Show(info.cameraName, info.overRatio);
#pragma once

#include "devtools/scenes/pipelines/Passes.h"

#include <span>

namespace scenes {

struct OverdrawInfo {
    std::string cameraName;
    int32_t fragmentCount = 0;
    float overRatio = 0; // average number of times that a pixel was painted
};

struct OverdrawPictures {
    Ref<Picture> scene;
    Ref<Picture> map; // brightness shows how often a pixel was painted
};

class OverdrawPipeline {
public:
    // Naming a pass twice is an error.
    explicit OverdrawPipeline(std::vector<std::string> passTags);

    // Renders each enabled camera.
    std::vector<OverdrawPictures> Render(std::span<const Camera* const> cameras, int width, int height);

    // Results of the last rendered frame.
    static inline std::vector<OverdrawInfo> overdrawInfo;

private:
    std::vector<std::string> passTags_;
};

} // namespace scenes
