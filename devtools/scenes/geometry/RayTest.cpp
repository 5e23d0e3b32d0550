/*
 * Casts one segment at another segment, a circle and an oriented box, and marks what it meets. All
 * shapes are built from the handles at the start of each GUI pass, so that tests and drawing use
 * the same values. The upright box is drawn but not tested.
 */
#include "client/debug/GizmosUtils.h"
#include "devtools/scenes/geometry/Places.h"
#include "engine/physics/PhysicsUtils.h"

namespace scenes {
namespace {

using engine::PhysicsUtils;
using engine::RaycastHitResult;
using engine::RaycastRequirement;

class RayTest final : public Behaviour {
    void OnGui() override {
        const engine::Ray2D ray0 = ray0_.Ray();
        const engine::Circle circle{PlaceOf(circle_), 1};
        // The size is fixed here, while the upright box below takes its size from its handle's
        // scale.
        const engine::Obb2D obb(PlaceOf(obb_), FPVector2{1, 0.5}, HeadingOf(obb_));
        FPVector2 crossing;
        const bool isCrossing = engine::Ray2D::Intersect(ray0, ray1_.Ray(), crossing);

        ray0_.DrawArrow(GizmosUtils::Green);
        ray1_.DrawArrow(GizmosUtils::Yellow);
        GizmosUtils::DrawObb(obb, GizmosUtils::Yellow, true);
        GizmosUtils::DrawAABB({PlaceOf(aabb_), HalfScaleOf(aabb_)}, GizmosUtils::Yellow, true, 0.1f);
        // Cyan boxes show the bounds computed for the segment and for the turned box.
        GizmosUtils::DrawAABB(ray0.Bounds(), GizmosUtils::Cyan, true, 0.1f);
        GizmosUtils::DrawAABB(obb.Bounds(), GizmosUtils::Cyan, true, 0.1f);
        GizmosUtils::DrawCircle(circle, GizmosUtils::Yellow, true);

        // A crossing has no normal, so an empty one is passed and only the point is marked.
        if (isCrossing) DrawHit({crossing, {}});
        // Shared by both casts. It is read only after a cast has returned true, so the second cast
        // may overwrite it.
        RaycastHitResult hit;
        if (PhysicsUtils::RaycastCircle(ray0, circle, RaycastRequirement::GetPointAndNormal, hit)) DrawHit(hit);
        if (PhysicsUtils::RaycastOBB(ray0, obb, RaycastRequirement::GetPointAndNormal, hit)) DrawHit(hit);

        const ScenePanel panel;
        ScenePanel::Label(isCrossing ? "相交:True" : "相交:False");
    }

    static void DrawHit(const RaycastHitResult& hit) {
        GizmosUtils::DrawPoint(hit.point, GizmosUtils::Cyan);
        GizmosUtils::DrawVector(hit.point, hit.normal, GizmosUtils::Cyan);
    }

    // At the start the segments cross near (-3.37, -1.51), and ray0 passes the centre of the
    // circle at about 0.29, well within its radius of 1.
    Segment ray0_{Handle("r0_p0", {-5, 0, -2}), Handle("r0_p1", {5, 0, 1})};
    Segment ray1_{Handle("r1_p0", {-4, 0, 1}), Handle("r1_p1", {-3, 0, -3})};
    SceneObject& circle_ = Handle("circle", {-1, 0, -0.5f});
    SceneObject& obb_ = Handle("obb", {3, 0, 0.5f}, Vector3::One(), 40);
    SceneObject& aabb_ = Handle("aabb", {1, 0, 3}, {2, 1, 1});
};

const TestScene rayTest{"RayTest", "Casts a segment at another one, a circle and a box.",
                        [] { SceneObject::Create("Test").Add<RayTest>(); }};

} // namespace
} // namespace scenes
