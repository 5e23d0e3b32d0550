/*
 * Finds which of the given bodies a moving circle meets first, and where. The path is modelled as
 * a box for the way between the start and end positions, and a circle at each end. MeetFirst tests
 * accepted circles, and the four sides of accepted boxes, against these three parts and keeps the
 * result with the smallest distance. Cast returns that result, while GetNearestToCircleCaster also
 * derives the contact point and normal from the part that was touched.
 */
#include "engine/physics/CircleCaster.h"

#include "base/Text.h"
#include "engine/physics/PhysicsUtils.h"

namespace engine {

namespace {

// The area that the circle sweeps: the band between its start and end positions, and the circles at both ends.
struct Sweep {
    // For position (0,0), radius 1, dir (0,2) and distance 10, forward is (0,1), the head is at
    // (0,10), and the band is centred on (0,5), 2 wide and 10 long.
    Sweep(FPVector2 position, FP radius, FPVector2 dir, FP distance)
        : dir(dir),
          forward(dir.Normalized()),
          distance(distance),
          tail{position, radius},
          head{position + forward * distance, radius},
          band(position + forward * distance * 0.5, radius * 2, distance, forward) {}

    FPVector2 dir;
    // Has to be declared before head and band, because members are initialized in the order of
    // declaration and both use it.
    FPVector2 forward;
    FP distance;
    Circle tail;
    Circle head;
    Obb2D band;
};

using CastResult = CircleCaster::CastResult;
using OverlayType = CircleCaster::OverlayType;
using ResultTarget = CircleCaster::ResultTarget;

CastResult MeetCircle(const Sweep& sweep, const SceneHitResult& hit) {
    const Circle& circle = hit.body->GetCollider()->GetCircle();
    OverlayType overlay;
    if (PhysicsUtils::OverlayOBBWithCircle(sweep.band, circle))
        overlay = OverlayType::OverlayWithMainObb;
    else if (PhysicsUtils::OverlayCircleWithCircle(sweep.head, circle))
        overlay = OverlayType::OverlayWithHeadCircle;
    else if (PhysicsUtils::OverlayCircleWithCircle(sweep.tail, circle))
        overlay = OverlayType::OverlayWithTailCircle;
    else
        return {};
    // The caster's radius isn't part of this: the distance ranks the hits along the centre line
    // and is not the way to the first contact.
    const FP distance = PhysicsUtils::ComputeCircleProjDistanceToLine(sweep.tail.center, sweep.head.center, circle);
    // The result points into the caller's vector, so it is usable just as long as that vector is
    // unchanged.
    return {ResultTarget::Circle, circle, {}, distance, &hit, overlay};
}

// For dir (0,1), a side with the normal (0,1) gives -1 and is skipped, and one with (0,-1) gives 1
// and is tested. Sides parallel to the way give 0 and are tested too.
CastResult MeetEdge(const Sweep& sweep, const SceneHitResult& hit, const Edge& edge) {
    // A circle can't hit a side from behind.
    if (Dot(-sweep.dir, edge.normal) < 0) return {};
    OverlayType overlay;
    if (sweep.band.OverlayLine(edge.p0, edge.p1))
        overlay = OverlayType::OverlayWithMainObb;
    else if (PhysicsUtils::OverlayLineWithCircle(edge.p0, edge.p1, sweep.head))
        overlay = OverlayType::OverlayWithHeadCircle;
    else if (PhysicsUtils::OverlayLineWithCircle(edge.p0, edge.p1, sweep.tail))
        overlay = OverlayType::OverlayWithTailCircle;
    else
        return {};
    const FP distance =
        PhysicsUtils::ComputeIntersectPointDistance(sweep.tail.center, sweep.head.center, edge.p0, edge.p1);
    return {ResultTarget::Edge, {}, edge, distance, &hit, overlay};
}

CastResult MeetFirst(const Sweep& sweep, const std::vector<SceneHitResult>& results, HitFilter filter) {
    // A default result has the distance MaxValue, so a miss can't replace anything.
    CastResult nearest;
    const auto take = [&](const CastResult& result) {
        if (result.nearestDistance < nearest.nearestDistance) nearest = result;
    };
    for (const SceneHitResult& hit : results) {
        if (!filter.Accepts(hit)) continue;
        // Any other shape is treated as a circle, so accepted bodies must have a shape;
        // GetCollider returns null otherwise.
        if (hit.body->GetShape() == Shape::Obb) {
            for (const auto type :
                 {Obb2D::EdgeType::Top, Obb2D::EdgeType::Bottom, Obb2D::EdgeType::Left, Obb2D::EdgeType::Right})
                take(MeetEdge(sweep, hit, hit.body->GetCollider()->GetObb().GetEdge(type)));
        } else {
            take(MeetCircle(sweep, hit));
        }
    }
    return nearest;
}

// The contact point is on the side of the circle that faces the caster.
void TouchCircle(const Circle& caster, const Circle& circle, SceneHitResult& hit) {
    const FPVector2 offset = caster.center - circle.center;
    hit.normal = offset / offset.Length();
    hit.point = circle.center + hit.normal * circle.radius;
}

void TouchCircle(const Obb2D& band, const Circle& circle, SceneHitResult& hit) {
    const FP offset = PhysicsUtils::SignedPointToLineDistance(band.center, band.center + band.heading, circle.center);
    const FP outside = Abs(offset) - band.extents.x;
    // The circle's centre lies within the width of the band: this counts as a head-on hit,
    // whatever the offset.
    if (outside <= 0) {
        hit.normal = -band.heading;
        hit.point = circle.center - band.heading * circle.radius;
        return;
    }
    // The point where the border of the band enters the circle.
    const FP along = Sqrt(Abs(circle.radius * circle.radius - outside * outside));
    // With a half width of 1, an offset of 4 and a radius of 5, outside is 3 and along is 4: the
    // point is 4 before the centre and 3 beside it, thus on the circle. Abs keeps the root defined
    // if outside slightly exceeds the radius.
    hit.point = circle.center - band.heading * along + Left(band.heading) * outside * Sign(offset);
    hit.normal = (hit.point - circle.center).Normalized();
}

FPVector2 TouchEdge(const Circle& caster, const Edge& edge) {
    const FPVector2 line = edge.p1 - edge.p0;
    // Projects the centre onto the edge. From (0,0) to (4,0), the centre (1,3) gives t = 4/16 =
    // 0.25 and the point (1,0); (6,1) gives 1.5 and is clamped to p1.
    const FP t = Dot(line, caster.center - edge.p0) / Dot(line, line);
    return t > 1 ? edge.p1 : t < 0 ? edge.p0 : edge.p0 + line * t;
}

FPVector2 TouchEdge(const Sweep& sweep, const Edge& edge) {
    FPVector2 point;
    // The front of the circle reaches one radius beyond the head's centre.
    const FPVector2 reach = sweep.forward * (sweep.distance + sweep.tail.radius);
    if (PhysicsUtils::IntersectRay(sweep.tail.center, reach, edge.p0, edge.p1 - edge.p0, point) ==
        Ray2D::IntersectResult::IntersectInSegment)
        return point;
    // The centre line misses the edge, so the sides of the band are tried; the midpoint is left
    // for an edge that meets neither.
    if (Edge::Intersect(sweep.band.GetEdge(Obb2D::EdgeType::Left), edge, point) ||
        Edge::Intersect(sweep.band.GetEdge(Obb2D::EdgeType::Right), edge, point))
        return point;
    return (edge.p0 + edge.p1) * 0.5;
}

} // namespace

CircleCaster::CastResult CircleCaster::Cast(FPVector2 position, FP radius, FPVector2 dir, FP distance,
                                            const std::vector<SceneHitResult>& results, HitFilter filter) {
    return MeetFirst(Sweep(position, radius, dir, distance), results, filter);
}

bool CircleCaster::GetNearestToCircleCaster(FPVector2 position, FP radius, FPVector2 dir, FP distance,
                                            const std::vector<SceneHitResult>& results, SceneHitResult& nearestHit,
                                            HitFilter filter) {
    nearestHit = {};
    const Sweep sweep(position, radius, dir, distance);
    const CastResult nearest = MeetFirst(sweep, results, filter);
    if (!nearest.hitResult) return false;

    nearestHit.body = nearest.hitResult->body;
    const bool isInBand = nearest.overlayType == OverlayType::OverlayWithMainObb;
    const Circle& end = nearest.overlayType == OverlayType::OverlayWithHeadCircle ? sweep.head : sweep.tail;
    if (nearest.target == ResultTarget::Edge) {
        nearestHit.point = isInBand ? TouchEdge(sweep, nearest.edge) : TouchEdge(end, nearest.edge);
        nearestHit.normal = nearest.edge.normal;
    } else if (isInBand) {
        TouchCircle(sweep.band, nearest.circle, nearestHit);
    } else {
        TouchCircle(end, nearest.circle, nearestHit);
    }
    return true;
}

std::string CircleCaster::CastResult::ToString() const {
    if (!hitResult) return {};
    const Body& body = *hitResult->body;
    if (target == ResultTarget::Circle)
        return base::Format("boxPos:{0} circle:[{1} {2}] {3} {4} dis:{5}", body.Position(), circle.center,
                            circle.radius, body.ID, body.tag, nearestDistance);
    return base::Format("boxPos:{0} edge:[{1} {2}] {3} {4} dis:{5}", body.Position(), edge.p0, edge.p1, body.ID,
                        body.tag, nearestDistance);
}

} // namespace engine
