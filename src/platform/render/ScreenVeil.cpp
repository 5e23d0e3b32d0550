/*
 * Draws a veil of one colour with an elliptical hole, whose size and soft edge are read from the
 * shared material on each draw.
 */
#include "platform/render/ScreenVeil.h"

#include "base/Json.h"
#include "platform/render/PostEffects.h"
#include "platform/render/Shading.h"
#include "platform/scene/Sketch.h"

namespace platform {

void ScreenVeil::Settings::Read(const base::Json& json) {
    RendererSettings::Read(json, Shader::Unlit);
    isAroundObject = json["IsAroundObject"].AsBool();
}

const Material& ScreenVeil::InitialMaterial() const {
    return Renderer::InitialMaterial(settings, Shader::Unlit);
}

void ScreenVeil::Draw(Sketch& sketch) const {
    const MaterialValues& values = SharedMaterial().values;
    if (values.scope >= 1) return;
    const Shading shading(SharedMaterial());
    const Rect area = sketch.GetCanvas().VisibleArea();
    Vector2 center = area.Center();
    Vector2 radii = area.Size() * 0.71f; // the ellipse passes through the corners
    if (settings.isAroundObject) {
        if (!sketch.Project(GetTransform().Position(), center)) return;
        // Half the diagonal for both radii gives a circle: an area of 16 by 12 has a radius of 10.
        radii = Vector2{1, 1} * (area.Size().Length() / 2);
    }
    sketch.GetCanvas().SetBlend(shading.GetBlend());
    const float clear = std::max(values.scope, 0.0f);
    // The smallest width of 0.01 keeps the covered limit above the clear one, even if "_Smooth" is
    // 0 or negative.
    DrawVeil(sketch.GetCanvas(), center, radii, clear, clear + std::max(values.smooth, 0.01f), shading.Apply());
}

} // namespace platform
