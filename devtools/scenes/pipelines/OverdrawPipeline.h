// Draws cameras with chosen passes, and counts how often their pixels are painted.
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
    float overRatio = 0; // how often a pixel was painted, on average
};

struct OverdrawPictures {
    Ref<Picture> scene;
    Ref<Picture> map; // the brighter, the more often painted
};

class OverdrawPipeline {
public:
    // A pass that is named twice is an error.
    explicit OverdrawPipeline(std::vector<std::string> passTags);

    // Of each enabled camera.
    std::vector<OverdrawPictures> Render(std::span<const Camera* const> cameras, int width, int height);

    // Of the last frame that drew a camera.
    static inline std::vector<OverdrawInfo> overdrawInfo;

private:
    std::vector<std::string> passTags_;
};

} // namespace scenes
