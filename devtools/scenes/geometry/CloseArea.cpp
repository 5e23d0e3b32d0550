/*
 * Shows distances between two segments and from a point to the first one, and draws an oriented
 * box with its four edges and their normals. Everything is computed again from the handles on each
 * GUI pass, so there is no state to keep in step. The distances are computed in fixed point, on
 * the ground plane.
 */
#include "base/Text.h"
#include "client/debug/GizmosUtils.h"
#include "devtools/scenes/geometry/Places.h"
#include "engine/physics/PhysicsUtils.h"

namespace scenes {
namespace {

using engine::Obb2D;
using engine::PhysicsUtils;

class CloseArea final : public Behaviour {
    void OnGui() override {
        {
            const FPVector2 p0 = r0_.Start();
            const FPVector2 p1 = r0_.End();
            // The panel lasts until the end of this block, so it is closed before the shapes are
            // drawn.
            const ScenePanel panel;
            ScenePanel::Label(
                Format("最近距离:{0}", PhysicsUtils::ComputeNearestDistance(p0, p1, r1_.Start(), r1_.End())));
            ScenePanel::Label(
                Format("交点距离:{0}", PhysicsUtils::ComputeIntersectPointDistance(p0, p1, r1_.Start(), r1_.End())));
            ScenePanel::Label(
                Format("点到直线距离:{0}", PhysicsUtils::SignedPointToLineDistance(p0, p1, PlaceOf(point_))));
        }
        r0_.DrawArrow(GizmosUtils::Green);
        r1_.DrawArrow(GizmosUtils::Yellow);
        // The box takes half of the handle's scale: {3, 1, 2} gives 1.5 and 1.
        const Obb2D box(PlaceOf(obb_), HalfScaleOf(obb_), HeadingOf(obb_));
        GizmosUtils::DrawObb(box, GizmosUtils::Blue, true);
        // A colour for each side shows which edge a type stands for.
        DrawEdge(box.GetEdge(Obb2D::EdgeType::Top), GizmosUtils::Red);
        DrawEdge(box.GetEdge(Obb2D::EdgeType::Bottom), GizmosUtils::Yellow);
        DrawEdge(box.GetEdge(Obb2D::EdgeType::Left), GizmosUtils::Cyan);
        DrawEdge(box.GetEdge(Obb2D::EdgeType::Right), GizmosUtils::Green);
        // The radius is half of the x scale, 0.75 at the start; the other scales do not count.
        GizmosUtils::DrawCircle({PlaceOf(point_), HalfScaleOf(point_).x}, GizmosUtils::Red, true);
    }

    static void DrawEdge(const engine::Edge& edge, Color color) {
        GizmosUtils::DrawLine(FixedPointExtension::ToEngineVector3XZ(edge.p0),
                              FixedPointExtension::ToEngineVector3XZ(edge.p1), color);
        // The normal starts at the middle of the edge.
        GizmosUtils::DrawVector((edge.p0 + edge.p1) * 0.5, edge.normal, color);
    }

    // At the start the two segments cross at (-3, 0.5), the middle of both, so their nearest
    // distance should begin at about 0.
    Segment r0_{Handle("r0_p0", {-5, 0, -1}), Handle("r0_p1", {-1, 0, 2})};
    Segment r1_{Handle("r1_p0", {-4, 0, 2}), Handle("r1_p1", {-2, 0, -1})};
    SceneObject& obb_ = Handle("obb", {3, 0, 0}, {3, 1, 2}, 25);
    SceneObject& point_ = Handle("point", {-0.5f, 0, -2}, {1.5f, 1, 1.5f});
};

const TestScene closeArea{"CloseArea", "Distances along and between segments, and the sides of a box.",
                          [] { SceneObject::Create("Test").Add<CloseArea>(); }};

} // namespace
} // namespace scenes
