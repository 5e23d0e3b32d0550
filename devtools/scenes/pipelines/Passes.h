// Selects the visuals that the test pipelines draw. A pass is named after the shader of its materials.
#pragma once

#include "devtools/scenes/TestScene.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Visual.h"

#include <string>

namespace scenes {

// "Unlit" for visuals without a material.
std::string PassOf(const Visual& visual);
// Draws the opaque visuals that are wanted, then the transparent ones.
void DrawPasses(Canvas& canvas, const Camera& camera, Vector2 size, const std::function<bool(const Visual&)>& isWanted);
// Creates blocks with different shaders, one behind the other.
void BuildBlocks();

} // namespace scenes
