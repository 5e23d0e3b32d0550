/*
 * Pushes two circles apart on each update and writes the new places back to their handles. Drawing
 * builds the circles again from the same handles, so it shows the places after the push. A box is
 * drawn as well, with its points nearest to the circles; it takes no part in the pushing.
 */
#include "client/debug/GizmosUtils.h"
#include "devtools/scenes/geometry/Places.h"
#include "engine/physics/PhysicsUtils.h"

namespace scenes {
namespace {

using engine::Circle;

class Pushing final : public Behaviour {
    void OnUpdate() override {
        FPVector2 position0;
        FPVector2 position1;
        // Both new places go to locals first, and the handles move only if there was a push. At
        // the start the centres are about 1.41 apart and the radii add up to 2.5, so the first
        // update already finds an overlap.
        if (!engine::PhysicsUtils::PushCircleWithCircle(Circle0(), Circle1(), 1, 3, position0, position1)) return;
        circle0_.GetTransform().SetPosition(FixedPointExtension::ToEngineVector3XZ(position0));
        circle1_.GetTransform().SetPosition(FixedPointExtension::ToEngineVector3XZ(position1));
    }
    void OnGui() override {
        GizmosUtils::DrawCircle(Circle0(), Color::White(), true);
        GizmosUtils::DrawCircle(Circle1(), Color::White(), true);
        // Only place and heading come from the handle; its scale does not change this box.
        const engine::Obb2D box(PlaceOf(box_), 3, 2, HeadingOf(box_));
        GizmosUtils::DrawObb(box, Color::White(), true);
        // The points of the box closest to each circle.
        GizmosUtils::DrawPoint(box.GetClosestPoint(Circle0().center), GizmosUtils::Red);
        GizmosUtils::DrawPoint(box.GetClosestPoint(Circle1().center), GizmosUtils::Red);
    }
    Circle Circle0() const { return {PlaceOf(circle0_), 1}; }
    Circle Circle1() const { return {PlaceOf(circle1_), 1.5}; }

    SceneObject& box_ = Handle("box0", {3, 0, 0}, Vector3::One(), 30);
    SceneObject& circle0_ = Handle("circle0", {-2, 0, 1});
    SceneObject& circle1_ = Handle("circle1", {-1, 0, 0});
};

const TestScene pushing{"Pushing", "Two circles push one another by their weights.",
                        [] { SceneObject::Create("Test").Add<Pushing>(); }};

} // namespace
} // namespace scenes
