/*
 * Draws its text at the object's position, sized by the object's vertical scale and lowered along
 * the camera's upward axis to centre it.
 */
#include "platform/render/TextRenderer.h"

#include "platform/scene/Sketch.h"

namespace platform {

void TextRenderer::Draw(Sketch& sketch) const {
    const float size = settings.Size * std::abs(GetTransform().Scale().y);
    const Vector3 up = sketch.Face(Facing::Camera, {}, {}).y;
    sketch.Text(GetTransform().Position() - up * (size * 0.36f), settings.Text, size, Color::Hex(settings.Color));
}

} // namespace platform
