// A minimal renderer: draws opaque visuals, then transparent ones. Unsupported shaders are shown in magenta.
#pragma once

#include "devtools/scenes/pipelines/Passes.h"

#include <span>

namespace scenes {

class MyPipeline {
public:
    // Returns a picture for each camera, enabled or not.
    static std::vector<Ref<Picture>> Render(std::span<const Camera* const> cameras, int width, int height);

private:
    static void DrawDefaultPipeline(Canvas& canvas, const Camera& camera, Vector2 size);
};

} // namespace scenes
