// What the test pipelines draw of a camera: the visuals of a pass, which is named after the shader of their material.
#pragma once

#include "devtools/scenes/TestScene.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Visual.h"

#include <string_view>

namespace scenes {

// "Unlit" for visuals without a material.
std::string_view PassOf(const Visual& visual);
// The opaque ones of those that are wanted, then the transparent ones.
void DrawPasses(Canvas& canvas, const Camera& camera, Vector2 size, const std::function<bool(const Visual&)>& isWanted);
// Blocks with several shaders, one behind the other.
void BuildBlocks();

} // namespace scenes
