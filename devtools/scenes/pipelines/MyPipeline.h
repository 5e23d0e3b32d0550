// A minimal renderer: opaque things, then transparent ones. Those whose shader it doesn't support stand out in magenta.
#pragma once

#include "devtools/scenes/pipelines/Passes.h"

#include <span>

namespace scenes {

class MyPipeline {
public:
    // A picture for each camera, whether it is enabled or not.
    static std::vector<Ref<Picture>> Render(std::span<const Camera* const> cameras, int width, int height);

private:
    static void DrawDefaultPipeline(Canvas& canvas, const Camera& camera, Vector2 size);
};

} // namespace scenes
