#include "framework/common/Geometry.h"

#include "battle/shell/ShowTypes.h"
#include "platform/scene/Sketch.h"

#include <cmath>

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
    if (!base::IsNamed(shape)) return;
    shape_ = shape;
    desc_ = desc;
}

void Geometry::Draw(platform::Sketch& sketch) const {
    const auto place = [&](float x, float z) { return GetTransform().TransformPoint({x, Height, z}); };
    std::vector<Vector3> corners;
    if (shape_ == GeometryShape::Cube) {
        const float x = desc_.size.x / 2;
        const float z = desc_.size.z / 2;
        corners = {place(-x, -z), place(-x, z), place(x, z), place(x, -z)};
    } else {
        // Along the outer rim, and back along the inner one.
        constexpr int Steps = 32;
        for (int i = 0; i <= 2 * Steps + 1; i++) {
            const bool isOuter = i <= Steps;
            const float share = static_cast<float>(isOuter ? i : 2 * Steps + 1 - i) / Steps - 0.5f;
            const float turn = share * desc_.angle * 3.14159265f / 180;
            const float radius = isOuter ? desc_.outRadius : desc_.inRadius;
            corners.push_back(place(radius * std::sin(turn), radius * std::cos(turn)));
        }
    }
    sketch.Polygon(corners, RangeColor);
}

} // namespace framework
