/*
 * Tests a segment against a circle and shows the result as a colour and as a label. The test runs
 * in fixed point on the ground plane, while the segment is drawn between the handles' own
 * positions.
 */
#include "client/debug/GizmosUtils.h"
#include "devtools/scenes/geometry/Places.h"
#include "engine/physics/PhysicsUtils.h"

namespace scenes {
namespace {

class OBBTest final : public Behaviour {
    void OnGui() override {
        // The radius is the whole x scale, not half of it. At the start it is 1.5 and the centre
        // is about 1.12 from the segment, so they touch.
        const engine::Circle circle{PlaceOf(circleTrans_), circleTrans_.GetTransform().LocalScale().x};
        const bool isOver = engine::PhysicsUtils::OverlayLineWithCircle(line_.Start(), line_.End(), circle);
        const Color color = isOver ? GizmosUtils::Red : Color::White();
        GizmosUtils::DrawLine(line_.from.GetTransform().Position(), line_.to.GetTransform().Position(), color);
        GizmosUtils::DrawCircle(circle, color, true);
        const ScenePanel panel;
        ScenePanel::Label(isOver ? "over:True" : "over:False");
    }

    Segment line_{Handle("p0", {-3, 0, -2}), Handle("p1", {3, 0, 1})};
    SceneObject& circleTrans_ = Handle("circle", {-0.5f, 0, 0.5f}, {1.5f, 1, 1});
};

const TestScene obbTest{"OBBTest", "Whether a segment touches a circle.",
                        [] { SceneObject::Create("Test").Add<OBBTest>(); }};

} // namespace
} // namespace scenes
