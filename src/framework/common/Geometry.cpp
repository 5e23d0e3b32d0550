/*
 * Draws a flat shape just above the ground in the object's own space, so moving, turning or
 * scaling the object carries the shape along. SetShape stores the shape and its measures, and Draw
 * turns them into points each time: four corners for a cube, otherwise a band between two arcs.
 */
#include "framework/common/Geometry.h"

#include "battle/shell/ShowTypes.h"
#include "platform/scene/Sketch.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace framework {

using battle::GeometryShape;
using platform::Vector3;

namespace {
constexpr platform::Color RangeColor{255, 90, 60, 110};
constexpr float Height = 0.01f; // just above the ground
} // namespace

Geometry& Geometry::Create(GeometryShape shape, const Desc& desc) {
    auto& object = platform::SceneObject::Create("Geometry");
    object.KeepAcrossScenes();
    auto& geometry = object.Add<Geometry>();
    geometry.SetShape(shape, desc);
    return geometry;
}

void Geometry::SetShape(GeometryShape shape, const Desc& desc) {
    // An unnamed value keeps both the previous shape and its measures.
    if (!base::IsNamed(shape)) return;
    shape_ = shape;
    desc_ = desc;
}

void Geometry::Draw(platform::Sketch& sketch) const {
    const auto place = [&](float x, float z) { return GetTransform().TransformPoint({x, Height, z}); };
    if (shape_ == GeometryShape::Cube) {
        const float x = desc_.size.x / 2;
        const float z = desc_.size.z / 2;
        sketch.Polygon(std::array{place(-x, -z), place(-x, z), place(x, z), place(x, -z)}, RangeColor);
        return;
    }
    constexpr int Steps = 48;
    // 48 strips need 49 edges. An inner radius of 0 puts all inner points on the centre, which
    // gives a plain sector.
    Vector3 inner[Steps + 1];
    Vector3 outer[Steps + 1];
    for (int i = 0; i <= Steps; i++) {
        // Runs from -0.5 to 0.5, so an angle of 90 spans -45 to 45 degrees around +z.
        const float share = static_cast<float>(i) / Steps - 0.5f;
        const float turn = share * std::min(desc_.angle, 360.0f) * std::numbers::pi_v<float> / 180;
        inner[i] = place(desc_.inRadius * std::sin(turn), desc_.inRadius * std::cos(turn));
        outer[i] = place(desc_.outRadius * std::sin(turn), desc_.outRadius * std::cos(turn));
    }
    sketch.Band(inner, outer, RangeColor);
}

} // namespace framework
