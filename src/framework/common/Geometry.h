// Draws an area on the ground: a rectangle, or a sector of a ring.
//
//   Geometry& range = Geometry::Create(GeometryShape::Circle, {.size = {3, 0, 3}, .outRadius = 3, .angle = 90});
#pragma once

#include "platform/scene/SceneObject.h"
#include "platform/scene/Visual.h"

namespace battle {
enum class GeometryShape : int32_t;
}

namespace framework {

class Geometry final : public platform::Visual {
public:
    struct Desc {
        platform::Vector3 size;
        float outRadius = 0;
        float inRadius = 0;
        float angle = 360; // of the sector, centred on the forward direction
    };

    // Creates it on its own object, kept across scenes.
    static Geometry& Create(battle::GeometryShape shape, const Desc& desc);
    void SetShape(battle::GeometryShape shape, const Desc& desc);

    void Draw(platform::Sketch& sketch) const override;
    int Order() const override { return -1; }

private:
    battle::GeometryShape shape_{};
    Desc desc_;
};

} // namespace framework
