#include "platform/scene/Shape.h"

#include "platform/scene/SceneObject.h"
#include "platform/scene/Sketch.h"

#include <algorithm>
#include <utility>

namespace platform {

void Shape::Draw(Sketch& sketch) const {
    const Transform& transform = GetTransform();
    const Vector3 scale = transform.Scale();
    const float radius = std::max(scale.x, scale.z) / 2;
    const auto color = platform::Color::Hex(settings.Color, settings.Opacity);
    switch (settings.Kind) {
    case ShapeKind::Box: sketch.Box(transform.Position(), transform.Rotation(), scale, color); break;
    case ShapeKind::Ball: sketch.Ball(transform.Position(), radius, color); break;
    case ShapeKind::Rod:
        sketch.Rod(transform.TransformPoint({0, -0.5f, 0}), transform.TransformPoint({0, 0.5f, 0}), radius, radius,
                   color);
        break;
    case ShapeKind::Disc: sketch.Disc(transform.Position(), radius, color, transform.Rotation()); break;
    case ShapeKind::Floor: {
        const Vector3 corners[] = {
            transform.TransformPoint({-0.5f, 0, -0.5f}), transform.TransformPoint({0.5f, 0, -0.5f}),
            transform.TransformPoint({0.5f, 0, 0.5f}), transform.TransformPoint({-0.5f, 0, 0.5f})};
        sketch.Polygon(corners, color);
        break;
    }
    }
}

int Shape::Order() const {
    return settings.Kind == ShapeKind::Floor ? -20 : settings.Kind == ShapeKind::Disc ? -10 : 0;
}

// Boxes use their farthest corner, so that a long wall is drawn behind everything beside it.
float Shape::Depth(const Sketch& sketch) const {
    float depth = Visual::Depth(sketch);
    if (settings.Kind != ShapeKind::Box) return depth;
    for (const float x : {-0.5f, 0.5f})
        for (const float z : {-0.5f, 0.5f})
            depth = std::max(depth, sketch.Depth(GetTransform().TransformPoint({x, 0, z})));
    return depth;
}

// Tests in local space: a sphere of radius 0.5 for balls, the unit box for all other kinds.
float Shape::Hit(Vector3 origin, Vector3 direction) const {
    const Transform& transform = GetTransform();
    const Vector3 from = transform.InverseTransformPoint(origin);
    const Vector3 way = transform.InverseTransformPoint(origin + direction) - from;
    if (settings.Kind == ShapeKind::Ball) {
        const float a = way.SquaredLength();
        const float b = Vector3::Dot(from, way);
        const float rest = b * b - a * (from.SquaredLength() - 0.25f);
        return rest < 0 || a == 0 ? -1 : (-b - std::sqrt(rest)) / a;
    }
    const bool isFlat = settings.Kind == ShapeKind::Floor || settings.Kind == ShapeKind::Disc;
    float enter = 0;
    float leave = 1e9f;
    const std::pair<float, float> axes[] = {{from.x, way.x}, {from.y, way.y}, {from.z, way.z}};
    for (size_t i = 0; i < 3; i++) {
        const auto [start, step] = axes[i];
        const float half = isFlat && i == 1 ? 1e-4f : 0.5f;
        if (step == 0) {
            if (std::abs(start) > half) return -1;
            continue;
        }
        const float one = (-half - start) / step;
        const float other = (half - start) / step;
        enter = std::max(enter, std::min(one, other));
        leave = std::min(leave, std::max(one, other));
    }
    return enter <= leave ? enter : -1;
}

} // namespace platform
