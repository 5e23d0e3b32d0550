/*
 * Answers geometric questions about circles, boxes, rays and lines, without any state of its own.
 * The push functions don't move bodies: they write new centres to their out parameters, which on a
 * miss are the old ones, and split the correction by weight, so that the heavier side moves less.
 * The raycasts clear their result before they start, and CircleCastToOBB stands in for a moving
 * circle with several calls of RaycastOBB.
 */
#include "engine/physics/PhysicsUtils.h"

namespace engine {

bool PhysicsUtils::OverlayCircleWithCircle(const Circle& a, const Circle& b) {
    // For radii of 1 and 2 and a distance of 3, 9 < 9 is false, so touching is no overlap.
    const FP reach = a.radius + b.radius;
    return SqrDistance(a.center, b.center) < reach * reach;
}

bool PhysicsUtils::OverlayOBBWithCircle(const Obb2D& obb, const Circle& circle) {
    if (!obb.Bounds().Overlaps(circle.Bounds())) return false;
    return SqrDistance(obb.GetClosestPoint(circle.center), circle.center) < circle.radius * circle.radius;
}

bool PhysicsUtils::OverlayOBBWithOBB(const Obb2D& obb0, const Obb2D& obb1) {
    // Boxes along the axes fill their bounds exactly, so the rectangle test is enough for them.
    if (obb0.IsHeadingOnAxis() && obb1.IsHeadingOnAxis()) return obb0.Bounds().Overlaps(obb1.Bounds());
    return obb0.Overlaps(obb1);
}

bool PhysicsUtils::OverlayLineWithCircle(FPVector2 p0, FPVector2 p1, const Circle& circle) {
    if (circle.Inside(p0) || circle.Inside(p1)) return true;

    // The line equation b * x + a * y + c = 0.
    FP a = p1.x - p0.x;
    FP b = p0.y - p1.y;
    FP c = p0.x * p1.y - p0.y * p1.x;
    if (p0.x == p1.x) {
        b = 1, a = 0, c = -p0.x;
    } else if (p0.y == p1.y) {
        b = 0, a = 1, c = -p0.y;
    }
    const FPVector2 center = circle.center;
    const FP offset = b * center.x + a * center.y + c;
    // Compares the squared distance from the endless line without dividing; the dot products then
    // require the nearest point to lie between p0 and p1. For (0, 0) to (4, 0) and a circle of
    // radius 1 at (2, 1), offset is 1 and both products are 8, so touching counts here.
    if (offset * offset > (b * b + a * a) * circle.radius * circle.radius) return false;
    return Dot(center - p0, p1 - p0) > 0 && Dot(center - p1, p0 - p1) > 0;
}

bool PhysicsUtils::OverCircle(FPVector2 o_a, FP r_a, FPVector2 o_b, FP r_b) {
    // True unless one circle contains the other, so also for circles far apart. With radii of 1
    // and 3, a distance of 2 gives 4 < 4, which is false, and 2.5 gives true.
    return (r_b - r_a) * (r_b - r_a) < SqrDistance(o_a, o_b);
}

bool PhysicsUtils::PushCircleWithCircle(const Circle& a, const Circle& b, FP weight_a, FP weight_b, FPVector2& aPos,
                                        FPVector2& bPos) {
    aPos = a.center;
    bPos = b.center;
    FPVector2 offset = b.center - a.center;
    const FP reach = a.radius + b.radius;
    const FP sqrDistance = offset.SqrLength();
    if (sqrDistance > reach * reach) return false;

    FP distance = Sqrt(sqrDistance);
    // Coinciding centres have no direction to push in and would divide by 0, so b goes up and a
    // goes down.
    if (distance == 0) {
        distance = 0.01;
        offset.y = 0.01;
    }
    if (weight_a + weight_b == 0) weight_a = weight_b = 1;
    const FPVector2 normal = offset / distance;
    const FP share = 1 / (weight_a + weight_b);
    const FP overlap = reach - distance;
    // Each circle moves by the other's share of the weight: an overlap of 0.4 with weights of 1
    // and 3 gives 0.3 for a and 0.1 for b, before Restrict.
    aPos += Restrict(-normal * overlap * weight_b * share, MAX_PUSH_DISTANCE);
    bPos += Restrict(normal * overlap * weight_a * share, MAX_PUSH_DISTANCE);
    return true;
}

namespace {
// Returns the normal of the side that a point of the outline lies on.
FPVector2 OutwardNormal(const Obb2D& obb, FPVector2 point) {
    const FPVector2 right = Right(obb.heading);
    // These are the point's coordinates in the box's own frame; the one closer to its half extent
    // decides the side. With extents of (2, 1), across 2 and along 0.3, the differences are 0 and
    // 0.7, so the normal is sideways, as it is at a corner.
    const FP across = Dot(point - obb.center, right);
    const FP along = Dot(point - obb.center, obb.heading);
    if (Abs(Abs(along) - obb.extents.y) < Abs(Abs(across) - obb.extents.x))
        return along > 0 ? obb.heading : -obb.heading;
    return across > 0 ? right : -right;
}
} // namespace

bool PhysicsUtils::PushCircleWithOBB(const Circle& circle, const Obb2D& obb, FP weight_a, FP weight_b,
                                     FPVector2& circlePos, FPVector2& obbPos) {
    circlePos = circle.center;
    obbPos = obb.center;
    if (!circle.Bounds().Overlaps(obb.Bounds())) return false;

    const FPVector2 nearest = obb.GetClosestPointOnEdge(circle.center);
    const FPVector2 offset = circle.center - nearest;
    const FP sqrDistance = offset.SqrLength();
    if (sqrDistance >= circle.radius * circle.radius) return false;

    const FP distance = Sqrt(sqrDistance);
    // `side` is 1 if the circle's centre is inside the box and -1 if it is outside, so offset *
    // -side points outwards either way. A centre on the outline gives no direction and takes the
    // normal of that side.
    const int32_t side = Sign(Dot(offset, obb.center - nearest));
    const FPVector2 normal = distance == 0 || side == 0 ? OutwardNormal(obb, nearest) : offset * -side / distance;
    if (weight_a + weight_b == 0) weight_a = weight_b = 1;
    const FPVector2 target = nearest + normal * circle.radius;
    // `target` is where the circle just touches an unmoved box. With the box's side at x = 2, a
    // radius of 1 and a centre at 2.6, target is 3; weights of 1 and 3 make the correction 0.1, so
    // the circle goes to 2.9 and the box back by 0.1.
    const FPVector2 correction = (target - circle.center) * weight_a / (weight_a + weight_b);
    circlePos = target - correction;
    obbPos = obb.center - correction;
    return true;
}

bool PhysicsUtils::RaycastCircle(const Ray2D& ray, const Circle& circle, RaycastRequirement requirement,
                                 RaycastHitResult& result) {
    result = {};
    const FP length = ray.direction.Length();
    const FPVector2 direction = length == 0 ? FPVector2::Zero : ray.direction / length;
    const FPVector2 offset = ray.center - circle.center;
    const FP b = Dot(offset, direction);
    const FP c = Dot(offset, offset) - circle.radius * circle.radius;
    if (c > 0 && b > 0) return false;
    const FP discriminant = b * b - c;
    if (discriminant < 0) return false;
    // The nearer solution of t * t + 2 * b * t + c = 0. From (0, 0) along (5, 0) to a circle of
    // radius 1 at (4, 0), b is -4 and c is 15, so t is 3. A start inside gives a negative t, and
    // the point stays at the start.
    const FP t = -b - Sqrt(discriminant);
    if (t > length) return false;

    if (NeedPoint(requirement)) result.point = ray.center + direction * Max(t, 0);
    if (NeedNormal(requirement)) result.normal = (result.point - circle.center).Normalized();
    return true;
}

bool PhysicsUtils::RaycastOBB(const Ray2D& ray, const Obb2D& obb, RaycastRequirement requirement,
                              RaycastHitResult& result) {
    result = {};
    if (obb.Inside(ray.center)) {
        if (NeedPoint(requirement)) result.point = ray.center;
        if (NeedNormal(requirement)) result.normal = ray.direction.Normalized();
        return true;
    }
    const Corners corners = Obb2D::ComputeCorner(obb);
    FP nearest = FP::MaxValue;
    FPVector2 hitSide;
    for (size_t i = 0; i < 4; i++) {
        const Ray2D side{corners[i], corners[(i + 1) % 4] - corners[i]};
        FPVector2 point;
        if (!Ray2D::Intersect(ray, side, point)) continue;
        const FP distance = SqrDistance(ray.center, point);
        if (distance >= nearest) continue;
        nearest = distance;
        result.point = point;
        hitSide = side.direction;
    }
    // Depends on the direction in which ComputeCorner goes round the box; the opposite order would
    // reverse the normal.
    result.normal = Right(hitSide).Normalized();
    return nearest != FP::MaxValue;
}

bool PhysicsUtils::CircleCastToOBB(const Circle& circle, FPVector2 direction, const Obb2D& obb,
                                   RaycastRequirement requirement, RaycastHitResult& result) {
    const FPVector2 forward = direction.Normalized();
    const FPVector2 side = Right(forward) * circle.radius;
    // The rays are longer than the path by the radius, for the front of the circle: radius 0.5 and
    // direction (0, 3) give (0, 3.5). The centre ray is tried first, and the first ray to hit
    // supplies the result.
    const FPVector2 reach = direction + forward * circle.radius;
    const auto pointOnly = static_cast<RaycastRequirement>(static_cast<int32_t>(requirement) & 1);
    const bool isHit = RaycastOBB({circle.center, reach}, obb, pointOnly, result) ||
                       RaycastOBB({circle.center + side, reach}, obb, pointOnly, result) ||
                       RaycastOBB({circle.center - side, reach}, obb, pointOnly, result);
    if (!isHit) return false;
    if (requirement == RaycastRequirement::None) return true;

    // For small boxes, use the point closest to the circle.
    const FPVector2 point = obb.Width() * obb.Height() <= 1 ? obb.GetClosestPointOnEdge(circle.center) : result.point;
    if (NeedNormal(requirement)) result.normal = (circle.center - point).Normalized();
    if (NeedPoint(requirement)) result.point = point;
    return true;
}

Ray2D::IntersectResult PhysicsUtils::IntersectLine(FPVector2 line0_p0, FPVector2 line0_p1, FPVector2 line1_p0,
                                                   FPVector2 line1_p1, FPVector2& point) {
    return IntersectRay(line0_p0, line0_p1 - line0_p0, line1_p0, line1_p1 - line1_p0, point);
}

Ray2D::IntersectResult PhysicsUtils::IntersectRay(FPVector2 ray0_center, FPVector2 ray0_dir, FPVector2 ray1_center,
                                                  FPVector2 ray1_dir, FPVector2& point) {
    FP t0, t1;
    const auto result = Ray2D::Intersect({ray0_center, ray0_dir}, {ray1_center, ray1_dir}, t0, t1);
    // IntersectOutSegment gives a point too, so callers must look at the returned result.
    point = result == Ray2D::IntersectResult::NoIntersect ? FPVector2::Zero : ray0_center + ray0_dir * t0;
    return result;
}

FP PhysicsUtils::SignedPointToLineDistance(FPVector2 line_p0, FPVector2 line_p1, FPVector2 point) {
    const FPVector2 line = line_p1 - line_p0;
    // Positive on the right of the line: for (0, 0) to (0, 2), the point (3, 1) gives 6 / 2 = 3.
    // The two line points must differ.
    return ((point.x - line_p0.x) * line.y - line.x * (point.y - line_p0.y)) / line.Length();
}

FP PhysicsUtils::PointToLineDistance(FPVector2 line_p0, FPVector2 line_p1, FPVector2 point) {
    return Abs(SignedPointToLineDistance(line_p0, line_p1, point));
}

FP PhysicsUtils::ProjectLength(FPVector2 line0_p0, FPVector2 line0_p1, FPVector2 line1_p0, FPVector2 line1_p1) {
    const FPVector2 line = line0_p1 - line0_p0;
    return Dot(line1_p1 - line1_p0, line) / Dot(line, line) * line.Length();
}

FP PhysicsUtils::ComputeNearestDistance(FPVector2 line0_p0, FPVector2 line0_p1, FPVector2 line1_p0,
                                        FPVector2 line1_p1) {
    return Max(Abs(ProjectLength(line0_p0, line0_p1, line0_p0, line1_p0)),
               Abs(ProjectLength(line0_p0, line0_p1, line0_p0, line1_p1)));
}

FP PhysicsUtils::ComputeIntersectPointDistance(FPVector2 line0_p0, FPVector2 line0_p1, FPVector2 line1_p0,
                                               FPVector2 line1_p1) {
    FP t0, t1;
    switch (Ray2D::Intersect({line0_p0, line0_p1 - line0_p0}, {line1_p0, line1_p1 - line1_p0}, t0, t1)) {
    case Ray2D::IntersectResult::IntersectInSegment: return Abs(Distance(line0_p0, line0_p1) * t0);
    case Ray2D::IntersectResult::IntersectOutSegment:
        return ComputeNearestDistance(line0_p0, line0_p1, line1_p0, line1_p1);
    default: return FP::MaxValue;
    }
}

FP PhysicsUtils::ComputeCircleProjDistanceToLine(FPVector2 line0_p0, FPVector2 line0_p1, const Circle& circle) {
    const FPVector2 line = line0_p1 - line0_p0;
    const FP t = Dot(line, circle.center - line0_p0) / Dot(line, line);
    // The sideways distance doesn't count: on a line from (0, 0) to (10, 0), a circle of radius 2
    // at (6, 3) gives 6 - 2 = 4, and so does one at (-6, 3).
    return Max(Abs(t * line.Length()) - circle.radius, 0);
}

FPVector2 PhysicsUtils::PutAtTangent(FPVector2 point, FPVector2 normal, FPVector2 inDir, const Circle& circle) {
    const FPVector2 surface = Right(normal);
    const FP steepness = Abs(Cross(surface, inDir));
    if (steepness == 0) return circle.center;
    // Shifts the circle along inDir until it touches the surface. For a surface through (0, 0)
    // with the normal (0, 1), a circle of radius 1 at (0, 5) and an inDir of (3, -4), gap is 4 and
    // the circle ends at (3, 1). The normal must have unit length, while the length of inDir
    // cancels out.
    const FP gap = PointToLineDistance(point, point + surface, circle.center) - circle.radius;
    const FP slide = gap * (Dot(surface, inDir) / steepness); // gap * cotangent of the impact angle
    return circle.center + surface * slide - normal * gap;
}

} // namespace engine
