#include "engine/physics/CircleCaster.h"

#include "engine/physics/PhysicsUtils.h"

namespace engine {

namespace {

// The way of the circle: the band between its start and its end, and the two circles there.
struct Sweep {
    Sweep(FPVector2 position, FP radius, FPVector2 dir, FP distance)
        : dir(dir),
          forward(dir.Normalized()),
          distance(distance),
          tail{position, radius},
          head{position + forward * distance, radius},
          band(position + forward * distance * 0.5, radius * 2, distance, forward) {}

    FPVector2 dir;
    FPVector2 forward;
    FP distance;
    Circle tail;
    Circle head;
    Obb2D band;
};

// The part of the sweep that touches something, the first that does.
enum class Overlay { None, Band, Head, Tail };

struct Contact {
    FP distance = FP::MaxValue; // along the sweep; the largest number for none
    Overlay overlay = Overlay::None;
    const SceneHitResult* hit = nullptr;
    Edge edge; // the side that is met, for a box
};

Contact MeetCircle(const Sweep& sweep, const SceneHitResult& hit) {
    const Circle& circle = hit.body->GetCollider()->GetCircle();
    const Overlay overlay = PhysicsUtils::OverlayOBBWithCircle(sweep.band, circle)      ? Overlay::Band
                            : PhysicsUtils::OverlayCircleWithCircle(sweep.head, circle) ? Overlay::Head
                            : PhysicsUtils::OverlayCircleWithCircle(sweep.tail, circle) ? Overlay::Tail
                                                                                        : Overlay::None;
    if (overlay == Overlay::None) return {};
    const FP distance = PhysicsUtils::ComputeCircleProjDistanceToLine(sweep.tail.center, sweep.head.center, circle);
    return {distance, overlay, &hit, {}};
}

Contact MeetEdge(const Sweep& sweep, const SceneHitResult& hit, const Edge& edge) {
    // The circle can't meet a side from behind.
    if (Dot(-sweep.dir, edge.normal) < 0) return {};
    const Overlay overlay = sweep.band.OverlayLine(edge.p0, edge.p1)                            ? Overlay::Band
                            : PhysicsUtils::OverlayLineWithCircle(edge.p0, edge.p1, sweep.head) ? Overlay::Head
                            : PhysicsUtils::OverlayLineWithCircle(edge.p0, edge.p1, sweep.tail) ? Overlay::Tail
                                                                                                : Overlay::None;
    if (overlay == Overlay::None) return {};
    const FP distance =
        PhysicsUtils::ComputeIntersectPointDistance(sweep.tail.center, sweep.head.center, edge.p0, edge.p1);
    return {distance, overlay, &hit, edge};
}

// The circle's side that faces the caster.
void TouchCircle(const Circle& caster, const Circle& circle, SceneHitResult& hit) {
    const FPVector2 offset = caster.center - circle.center;
    hit.normal = offset / offset.Length();
    hit.point = circle.center + hit.normal * circle.radius;
}

void TouchCircle(const Obb2D& band, const Circle& circle, SceneHitResult& hit) {
    const FP offset = PhysicsUtils::SignedPointToLineDistance(band.center, band.center + band.heading, circle.center);
    const FP outside = Abs(offset) - band.extents.x;
    if (outside <= 0) {
        hit.normal = -band.heading;
        hit.point = circle.center - band.heading * circle.radius;
        return;
    }
    // Where the border of the band enters the circle.
    const FP along = Sqrt(Abs(circle.radius * circle.radius - outside * outside));
    hit.point = circle.center - band.heading * along + Left(band.heading) * outside * Sign(offset);
    hit.normal = (hit.point - circle.center).Normalized();
}

FPVector2 TouchEdge(const Circle& caster, const Edge& edge) {
    const FPVector2 line = edge.p1 - edge.p0;
    const FP t = Dot(line, caster.center - edge.p0) / Dot(line, line);
    return t > 1 ? edge.p1 : t < 0 ? edge.p0 : edge.p0 + line * t;
}

FPVector2 TouchEdge(const Sweep& sweep, const Edge& edge) {
    FPVector2 point;
    const FPVector2 reach = sweep.forward * (sweep.distance + sweep.tail.radius);
    if (PhysicsUtils::IntersectRay(sweep.tail.center, reach, edge.p0, edge.p1 - edge.p0, point) ==
        Ray2D::IntersectResult::IntersectInSegment)
        return point;
    if (Edge::Intersect(sweep.band.GetEdge(Obb2D::EdgeType::Left), edge, point) ||
        Edge::Intersect(sweep.band.GetEdge(Obb2D::EdgeType::Right), edge, point))
        return point;
    return (edge.p0 + edge.p1) * 0.5;
}

} // namespace

bool CircleCaster::GetNearestToCircleCaster(FPVector2 position, FP radius, FPVector2 dir, FP distance,
                                            const std::vector<SceneHitResult>& results, SceneHitResult& nearestHit,
                                            HitFilter filter) {
    const Sweep sweep(position, radius, dir, distance);
    Contact nearest;
    const auto take = [&](const Contact& contact) {
        if (contact.distance < nearest.distance) nearest = contact;
    };
    for (const SceneHitResult& hit : results) {
        if (!filter.Accepts(hit)) continue;
        if (hit.body->GetShape() == Shape::Obb) {
            for (const auto type :
                 {Obb2D::EdgeType::Top, Obb2D::EdgeType::Bottom, Obb2D::EdgeType::Left, Obb2D::EdgeType::Right})
                take(MeetEdge(sweep, hit, hit.body->GetCollider()->GetObb().GetEdge(type)));
        } else {
            take(MeetCircle(sweep, hit));
        }
    }
    nearestHit = {};
    if (!nearest.hit) return false;

    nearestHit.body = nearest.hit->body;
    const Circle& end = nearest.overlay == Overlay::Head ? sweep.head : sweep.tail;
    if (nearestHit.body->GetShape() == Shape::Obb) {
        nearestHit.point =
            nearest.overlay == Overlay::Band ? TouchEdge(sweep, nearest.edge) : TouchEdge(end, nearest.edge);
        nearestHit.normal = nearest.edge.normal;
    } else {
        const Circle& circle = nearestHit.body->GetCollider()->GetCircle();
        if (nearest.overlay == Overlay::Band)
            TouchCircle(sweep.band, circle, nearestHit);
        else
            TouchCircle(end, circle, nearestHit);
    }
    return true;
}

} // namespace engine
