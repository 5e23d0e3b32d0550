// Exact tests between shapes: overlaps, pushes, casts and distances along lines.
#pragma once

#include "base/Enum.h"
#include "engine/physics/Shapes.h"

namespace engine {

// What a cast has to compute. The normal requires the point, so GetNormal returns both.
enum class RaycastRequirement : int32_t { None, GetPoint, GetNormal, GetPointAndNormal };

struct RaycastHitResult {
    FPVector2 point;
    FPVector2 normal;
};

class PhysicsUtils {
public:
    // The maximum distance by which a push between circles moves each of them, so large overlaps take several frames.
    static constexpr FP MAX_PUSH_DISTANCE = 0.24;

    static constexpr bool NeedPoint(RaycastRequirement requirement) {
        return (static_cast<int32_t>(requirement) & 3) != 0;
    }
    static constexpr bool NeedNormal(RaycastRequirement requirement) {
        return (static_cast<int32_t>(requirement) & 2) != 0;
    }

    // Shapes that only touch don't overlap, except two axis-aligned boxes.
    static bool OverlayCircleWithCircle(const Circle& a, const Circle& b);
    static bool OverlayOBBWithCircle(const Obb2D& obb, const Circle& circle);
    static bool OverlayOBBWithOBB(const Obb2D& obb0, const Obb2D& obb1);
    static bool OverlayLineWithCircle(FPVector2 p0, FPVector2 p1, const Circle& circle);
    // Returns true unless one circle lies completely inside the other.
    static bool OverCircle(FPVector2 o_a, FP r_a, FPVector2 o_b, FP r_b);

    // Compute the positions to which two overlapping shapes are pushed apart. Each moves in proportion to the other's
    // weight; if both weigh 0, they move equally. Returns false and the current positions if they don't overlap.
    static bool PushCircleWithCircle(const Circle& a, const Circle& b, FP weight_a, FP weight_b, FPVector2& aPos,
                                     FPVector2& bPos);
    static bool PushCircleWithOBB(const Circle& circle, const Obb2D& obb, FP weight_a, FP weight_b,
                                  FPVector2& circlePos, FPVector2& obbPos);

    // A cast that starts inside a shape hits at its start.
    static bool RaycastCircle(const Ray2D& ray, const Circle& circle, RaycastRequirement requirement,
                              RaycastHitResult& result);
    static bool RaycastOBB(const Ray2D& ray, const Obb2D& obb, RaycastRequirement requirement,
                           RaycastHitResult& result);
    static bool CircleCastToOBB(const Circle& circle, FPVector2 direction, const Obb2D& obb,
                                RaycastRequirement requirement, RaycastHitResult& result);

    // Intersects the lines through two segments, also outside the segments. The point is (0, 0) if they are parallel.
    static Ray2D::IntersectResult IntersectLine(FPVector2 line0_p0, FPVector2 line0_p1, FPVector2 line1_p0,
                                                FPVector2 line1_p1, FPVector2& point);
    static Ray2D::IntersectResult IntersectRay(FPVector2 ray0_center, FPVector2 ray0_dir, FPVector2 ray1_center,
                                               FPVector2 ray1_dir, FPVector2& point);
    // Positive to the right of the line.
    static FP SignedPointToLineDistance(FPVector2 line_p0, FPVector2 line_p1, FPVector2 point);
    static FP PointToLineDistance(FPVector2 line_p0, FPVector2 line_p1, FPVector2 point);
    // Returns the signed length of line1 projected onto line0.
    static FP ProjectLength(FPVector2 line0_p0, FPVector2 line0_p1, FPVector2 line1_p0, FPVector2 line1_p1);
    // Returns the distance along line0 from its start to the farther end of line1.
    static FP ComputeNearestDistance(FPVector2 line0_p0, FPVector2 line0_p1, FPVector2 line1_p0, FPVector2 line1_p1);
    // Returns the distance along line0 to the intersection, else the nearest distance, or MaxValue if parallel.
    static FP ComputeIntersectPointDistance(FPVector2 line0_p0, FPVector2 line0_p1, FPVector2 line1_p0,
                                            FPVector2 line1_p1);
    // Returns the distance along line0 to the near side of the circle.
    static FP ComputeCircleProjDistanceToLine(FPVector2 line0_p0, FPVector2 line0_p1, const Circle& circle);
    // Returns the position at which a circle moving along inDir touches the surface through a point. A circle that
    // moves parallel to the surface stays where it is.
    static FPVector2 PutAtTangent(FPVector2 point, FPVector2 normal, FPVector2 inDir, const Circle& circle);
};

} // namespace engine
