// The exact tests between shapes: overlaps, pushes, casts, and distances along lines.
#pragma once

#include "base/Enum.h"
#include "engine/physics/Shapes.h"

namespace engine {

// What a cast has to find out. The normal takes the point, so asking for it brings both.
enum class RaycastRequirement : int32_t { None, GetPoint, GetNormal, GetPointAndNormal };

struct RaycastHitResult {
    FPVector2 point;
    FPVector2 normal;
};

class PhysicsUtils {
public:
    // How far a push between circles moves each of them at most: large overlaps take several frames.
    static constexpr FP MAX_PUSH_DISTANCE = 0.24;

    static constexpr bool NeedPoint(RaycastRequirement requirement) {
        return (static_cast<int32_t>(requirement) & 3) != 0;
    }
    static constexpr bool NeedNormal(RaycastRequirement requirement) {
        return (static_cast<int32_t>(requirement) & 2) != 0;
    }

    // Shapes that only touch don't overlap, except two boxes on the axes.
    static bool OverlayCircleWithCircle(const Circle& a, const Circle& b);
    static bool OverlayOBBWithCircle(const Obb2D& obb, const Circle& circle);
    static bool OverlayOBBWithOBB(const Obb2D& obb0, const Obb2D& obb1);
    static bool OverlayLineWithCircle(FPVector2 p0, FPVector2 p1, const Circle& circle);
    // Whether neither circle lies wholly in the other.
    static bool OverCircle(FPVector2 o_a, FP r_a, FPVector2 o_b, FP r_b);

    // Where two overlapping shapes go to come apart. Each gives way by the other's share of the weight; two that weigh
    // nothing share alike. False, and where they are, when there is nothing to push.
    static bool PushCircleWithCircle(const Circle& a, const Circle& b, FP weight_a, FP weight_b, FPVector2& aPos,
                                     FPVector2& bPos);
    static bool PushCircleWithOBB(const Circle& circle, const Obb2D& obb, FP weight_a, FP weight_b,
                                  FPVector2& circlePos, FPVector2& obbPos);

    // A cast that starts inside hits at its start.
    static bool RaycastCircle(const Ray2D& ray, const Circle& circle, RaycastRequirement requirement,
                              RaycastHitResult& result);
    static bool RaycastOBB(const Ray2D& ray, const Obb2D& obb, RaycastRequirement requirement,
                           RaycastHitResult& result);
    static bool CircleCastToOBB(const Circle& circle, FPVector2 direction, const Obb2D& obb,
                                RaycastRequirement requirement, RaycastHitResult& result);

    // Where the lines through two segments cross, inside them or not; (0, 0) for parallel ones.
    static Ray2D::IntersectResult IntersectLine(FPVector2 line0_p0, FPVector2 line0_p1, FPVector2 line1_p0,
                                                FPVector2 line1_p1, FPVector2& point);
    static Ray2D::IntersectResult IntersectRay(FPVector2 ray0_center, FPVector2 ray0_dir, FPVector2 ray1_center,
                                               FPVector2 ray1_dir, FPVector2& point);
    // Positive on the right of the line.
    static FP SignedPointToLineDistance(FPVector2 line_p0, FPVector2 line_p1, FPVector2 point);
    static FP PointToLineDistance(FPVector2 line_p0, FPVector2 line_p1, FPVector2 point);
    // The length of line1 as seen along line0.
    static FP ProjectLength(FPVector2 line0_p0, FPVector2 line0_p1, FPVector2 line1_p0, FPVector2 line1_p1);
    // How far from the start of line0 the farther end of line1 lies, seen along line0.
    static FP ComputeNearestDistance(FPVector2 line0_p0, FPVector2 line0_p1, FPVector2 line1_p0, FPVector2 line1_p1);
    // How far along line0 the segments cross; else the nearest distance, and the largest number for parallel ones.
    static FP ComputeIntersectPointDistance(FPVector2 line0_p0, FPVector2 line0_p1, FPVector2 line1_p0,
                                            FPVector2 line1_p1);
    // How far along line0 the circle begins.
    static FP ComputeCircleProjDistanceToLine(FPVector2 line0_p0, FPVector2 line0_p1, const Circle& circle);
    // Where a circle that moves along inDir touches the surface through a point. One that moves along the surface
    // stays.
    static FPVector2 PutAtTangent(FPVector2 point, FPVector2 normal, FPVector2 inDir, const Circle& circle);
};

} // namespace engine
