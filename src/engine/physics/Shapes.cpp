/*
 * Computes bounds, overlaps, intersections and closest points from plain values, with no shared
 * state. Ray2D::Intersect finds the fractions at which two lines meet, and the tests of segments,
 * edges and box sides build on it. Rotated boxes work either from ComputeCorner, whose corner
 * order GetEdge and Compute index, or in the box's own coordinates.
 */
#include "engine/physics/Shapes.h"

namespace engine {

bool AABB2D::Embed(AABB2D& other) const {
    // A box that is too large stays where it is. One that fits can stick out on only one side of
    // each axis, so the else branches suffice: between 0 and 10, a box from -2 to 1 moves right by
    // 2.
    if (other.Width() > Width() || other.Height() > Height()) return false;
    const FPVector2 before = other.center;
    if (other.Left() < Left())
        other.center.x += Left() - other.Left();
    else if (other.Right() > Right())
        other.center.x -= other.Right() - Right();
    if (other.Bottom() < Bottom())
        other.center.y += Bottom() - other.Bottom();
    else if (other.Top() > Top())
        other.center.y -= other.Top() - Top();
    return other.center != before;
}

Corners AABB2D::ComputeCorner(const AABB2D& box) {
    return {FPVector2(box.Left(), box.Bottom()), FPVector2(box.Right(), box.Bottom()),
            FPVector2(box.Right(), box.Top()), FPVector2(box.Left(), box.Top())};
}

AABB2D Ray2D::Bounds() const {
    const FPVector2 half = direction * 0.5;
    return {center + half, {Abs(half.x), Abs(half.y)}};
}

FP Ray2D::Distance(FPVector2 point) const {
    const FP t = Dot(direction, point - center);
    if (t < 0) return base::Distance(center, point);
    // This is the squared length, a factor that t carries too, so their quotient is the fraction
    // along the segment. For direction (4, 0) and a point at offset (2, 3), 8 / 16 gives 0.5 and a
    // distance of 3.
    const FP length = Dot(direction, direction);
    return base::Distance(t > length ? center + direction : center + direction * (t / length), point);
}

Ray2D::IntersectResult Ray2D::Intersect(const Ray2D& r0, const Ray2D& r1, FP& t0, FP& t1) {
    t0 = t1 = 0;
    // Zero if the lines are parallel, which leaves no fraction to solve for. For (0, 0) + (2, 0)
    // and (1, -1) + (0, 2) it is 4, and t0 and t1 are both 0.5.
    const FP denominator = Cross(r0.direction, r1.direction);
    if (Abs(denominator) <= FP::Epsilon) return IntersectResult::NoIntersect;
    const FP inverse = 1 / denominator;
    const FP dy = r0.center.y - r1.center.y;
    const FP dx = r0.center.x - r1.center.x;
    t0 = (r1.direction.x * dy - r1.direction.y * dx) * inverse;
    t1 = (r0.direction.x * dy - r0.direction.y * dx) * inverse;
    const bool isInBoth = t0 >= 0 && t0 <= 1 && t1 >= 0 && t1 <= 1;
    return isInBoth ? IntersectResult::IntersectInSegment : IntersectResult::IntersectOutSegment;
}

bool Ray2D::Intersect(const Ray2D& r0, const Ray2D& r1, FPVector2& point) {
    FP t0, t1;
    const bool isHit = Intersect(r0, r1, t0, t1) == IntersectResult::IntersectInSegment;
    point = isHit ? r0.center + r0.direction * t0 : FPVector2::Zero;
    return isHit;
}

bool Edge::Intersect(const Edge& edge0, const Edge& edge1, FPVector2& point) {
    const Ray2D ray{edge0.p0, edge0.p1 - edge0.p0};
    FP t0, t1;
    const auto result = Ray2D::Intersect(ray, {edge1.p0, edge1.p1 - edge1.p0}, t0, t1);
    point = result == Ray2D::IntersectResult::NoIntersect ? FPVector2::Zero : ray.center + ray.direction * t0;
    return result == Ray2D::IntersectResult::IntersectInSegment;
}

AABB2D Obb2D::Bounds() const {
    // A heading on an axis only keeps or swaps the extents. Others need the corners: heading (0.6,
    // 0.8) with extents (1, 2) gives (2, 2.2).
    if (heading.x == 0 && heading.y != 0) return {center, extents};
    if (heading.y == 0 && heading.x != 0) return {center, SwapXY(extents)};
    const Corners corners = ComputeCorner(*this);
    FPVector2 low(FP::MaxValue, FP::MaxValue);
    FPVector2 high(FP::MinValue, FP::MinValue);
    for (const FPVector2 corner : corners) {
        low = {Min(low.x, corner.x), Min(low.y, corner.y)};
        high = {Max(high.x, corner.x), Max(high.y, corner.y)};
    }
    return {center, (high - low) * 0.5};
}

Corners Obb2D::ComputeCorner(const Obb2D& box) {
    const FPVector2 up = box.heading * box.extents.y;
    const FPVector2 side = Right(box.heading) * box.extents.x;
    return {box.center - side - up, box.center + side - up, box.center + side + up, box.center - side + up};
}

Obb2D::Axes Obb2D::Compute(const Obb2D& box) {
    Axes axes{ComputeCorner(box), {}, {}};
    const FPVector2 sides[] = {axes.corners[1] - axes.corners[0], axes.corners[3] - axes.corners[0]};
    for (size_t i = 0; i < 2; i++) {
        // Dividing by the squared length makes a side's projection onto its own axis 1, whatever
        // its size: a side of 4 gets an axis of length 0.25.
        axes.axis[i] = sides[i] / sides[i].SqrLength();
        axes.origin[i] = Dot(axes.corners[0], axes.axis[i]);
    }
    return axes;
}

bool Obb2D::Overlaps1Way(const Axes& box, const Corners& otherCorners) {
    for (size_t i = 0; i < 2; i++) {
        FP low = Dot(otherCorners[0], box.axis[i]);
        FP high = low;
        for (size_t corner = 1; corner < 4; corner++) {
            const FP t = Dot(otherCorners[corner], box.axis[i]);
            if (t < low)
                low = t;
            else if (t > high)
                high = t;
        }
        // A gap on one axis proves that the boxes are apart. Equal values are no gap, so touching
        // passes.
        if (low > 1 + box.origin[i] || high < box.origin[i]) return false;
    }
    return true;
}

bool Obb2D::Overlaps(const Obb2D& other) const {
    // The bounds reject distant boxes cheaply. The rest must test both ways, because a gap may
    // show only on an axis of one of the boxes.
    if (!Bounds().Overlaps(other.Bounds())) return false;
    const Axes own = Compute(*this);
    const Axes others = Compute(other);
    return Overlaps1Way(own, others.corners) && Overlaps1Way(others, own.corners);
}

bool Obb2D::Inside(FPVector2 point) const {
    const FPVector2 up = heading * extents.y;
    const FPVector2 side = Right(heading) * extents.x;
    const FPVector2 offset = point - center;
    return Abs(Dot(up, offset) / Dot(up, up) * extents.y) < extents.y &&
           Abs(Dot(side, offset) / Dot(side, side) * extents.x) < extents.x;
}

namespace {
// A point in the box's coordinates: across its heading and along it.
struct Local {
    // Must be declared before `across`, which reads it: members are initialised in the order of
    // declaration.
    FPVector2 right;
    FP across;
    FP along;

    Local(const Obb2D& box, FPVector2 point)
        : right(Right(box.heading)),
          across(Dot(point - box.center, right)),
          along(Dot(point - box.center, box.heading)) {}
    FPVector2 Point(const Obb2D& box) const { return box.center + right * across + box.heading * along; }
};

FP ClampToSide(FP value, FP extent) {
    return Max(Min(value, extent), -extent);
}
} // namespace

FPVector2 Obb2D::GetClosestPoint(FPVector2 point) const {
    Local local(*this, point);
    local.across = ClampToSide(local.across, extents.x);
    local.along = ClampToSide(local.along, extents.y);
    return local.Point(*this);
}

FPVector2 Obb2D::GetClosestPointOnEdge(FPVector2 point) const {
    Local local(*this, point);
    const FP toSide = Abs(Abs(local.across) - Width() * 0.5);
    const FP toFrontOrRear = Abs(Abs(local.along) - Height() * 0.5);
    const bool isInside = Inside(point);
    // A point inside moves to the nearer side, on a tie to the left or right; others are clamped.
    // With extents (1, 3), local (0.5, 1) is 0.5 from the side and 2 from the front, so it becomes
    // (1, 1).
    const bool isFrontNearer = toSide > toFrontOrRear;
    if (isInside && isFrontNearer)
        local.along = local.along > 0 ? extents.y : -extents.y;
    else
        local.along = ClampToSide(local.along, extents.y);
    if (isInside && !isFrontNearer)
        local.across = local.across > 0 ? extents.x : -extents.x;
    else
        local.across = ClampToSide(local.across, extents.x);
    return local.Point(*this);
}

Edge Obb2D::GetEdge(EdgeType type) const {
    const Corners corners = ComputeCorner(*this);
    const FPVector2 right = Right(heading);
    // The sides run clockwise, from p0 to p1 with the outward normal on the left.
    switch (type) {
    case EdgeType::Top: return {corners[3], corners[2], heading};
    case EdgeType::Bottom: return {corners[1], corners[0], -heading};
    case EdgeType::Left: return {corners[0], corners[3], -right};
    case EdgeType::Right: return {corners[2], corners[1], right};
    }
    return {};
}

Ray2D Obb2D::GetBottomEdge() const {
    const Corners corners = ComputeCorner(*this);
    return {corners[0], corners[1] - corners[0]};
}

bool Obb2D::IntersectEdge(EdgeType type, const Ray2D& ray) const {
    const Edge edge = GetEdge(type);
    FPVector2 point;
    return Ray2D::Intersect(ray, {edge.p0, edge.p1 - edge.p0}, point);
}

bool Obb2D::OverlayLine(FPVector2 p0, FPVector2 p1) const {
    // A segment with both ends inside crosses no side, so the edge tests below would miss it.
    if (Inside(p0) && Inside(p1)) return true;
    const Ray2D ray{p0, p1 - p0};
    return IntersectEdge(EdgeType::Top, ray) || IntersectEdge(EdgeType::Bottom, ray) ||
           IntersectEdge(EdgeType::Left, ray) || IntersectEdge(EdgeType::Right, ray);
}

} // namespace engine
