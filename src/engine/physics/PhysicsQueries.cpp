// Queries on the bodies of a room. Each one gets candidates for its bounding rectangle from the tree and tests them
// individually.
#include "engine/physics/CircleCaster.h"
#include "engine/physics/PhysicsGraph.h"

namespace engine {

namespace {
// A miss overwrites `result` too, so a caller can reuse one variable in a loop without keeping a
// stale hit.
bool Report(bool isHit, const SceneHitResult& hit, SceneHitResult& result) {
    result = isHit ? hit : SceneHitResult();
    return isHit;
}
} // namespace

bool PhysicsGraph::Raycast(const Ray2D& ray, Body* body, RaycastRequirement requirement, FP maxDistance,
                           SceneHitResult& result) {
    const bool isLimited = maxDistance != 0 && maxDistance != FP::MaxValue;
    // The distance limit needs the point, even if the caller doesn't.
    if (isLimited && !PhysicsUtils::NeedPoint(requirement)) requirement = RaycastRequirement::GetPoint;
    const Collider* const collider = body->GetCollider();
    RaycastHitResult hit;
    // The limit is measured from the start of the ray to the hit point: with a maxDistance of 4, a
    // hit at exactly 4 counts and one at 6 is a miss.
    const bool isHit = collider && collider->Raycast(ray, requirement, hit) &&
                       (!isLimited || Distance(ray.center, hit.point) <= maxDistance);
    return Report(isHit, {hit.point, hit.normal, body}, result);
}

bool PhysicsGraph::Raycast(const Ray2D& ray, RaycastRequirement requirement, FP maxDistance, SceneHitResult& result,
                           int32_t layerMask) {
    const auto candidates = candidates_.Borrow();
    bodies_.Retrieve(ray, *candidates);
    for (Body* const body : *candidates)
        if (body->enabled && body->MatchLayerMask(layerMask) && Raycast(ray, body, requirement, maxDistance, result))
            return true;
    // Without candidates the loop never writes `result`, so it is reset here.
    return Report(false, {}, result);
}

void PhysicsGraph::RaycastAll(std::vector<SceneHitResult>& results, const Ray2D& ray, RaycastRequirement requirement,
                              FP maxDistance, int32_t layerMask) {
    const auto candidates = candidates_.Borrow();
    bodies_.Retrieve(ray, *candidates);
    SceneHitResult hit;
    for (Body* const body : *candidates)
        if (body->enabled && body->MatchLayerMask(layerMask) && Raycast(ray, body, requirement, maxDistance, hit))
            results.push_back(hit);
}

bool PhysicsGraph::RaycastNearestOfAll(const Ray2D& ray, RaycastRequirement requirement, SceneHitResult& result,
                                       int32_t layerMask, HitFilter filter) {
    const auto hits = hits_.Borrow();
    // GetNearest compares hit points, so the requirement has to ask for the point, as
    // CanReachTarget does; otherwise RaycastCircle leaves the point at its default.
    RaycastAll(*hits, ray, requirement, FP::MaxValue, layerMask);
    return GetNearest(ray.center, *hits, result, filter);
}

bool PhysicsGraph::GetNearest(FPVector2 center, const std::vector<SceneHitResult>& results, SceneHitResult& nearestHit,
                              HitFilter filter) {
    // Squared distances have the same order as the distances themselves. Of hits at 3, 2 and 2 the
    // second one is found, since an equal distance doesn't replace it. The filter runs only for a
    // hit closer than the best so far. `found` points into `results`, so a filter must not change
    // that list.
    FP nearest = FP::MaxValue;
    const SceneHitResult* found = nullptr;
    for (const SceneHitResult& hit : results) {
        const FP distance = SqrDistance(hit.point, center);
        if (distance >= nearest || !filter.Accepts(hit)) continue;
        nearest = distance;
        found = &hit;
    }
    return Report(found != nullptr, found ? *found : SceneHitResult(), nearestHit);
}

// The target itself has to be enabled, match the mask and pass the filter, or the answer is false.
// FullyNotBlocked sweeps the whole circle. PartlyNotBlocked casts parallel rays and needs only one
// that meets the target first: for a radius of 0.5 and the direction (0, 1), they start at the
// centre and 0.5 to either side.
bool PhysicsGraph::CanReachTarget(ReachTargetType type, const Circle& circle, FPVector2 normalizedDir, FP magnitude,
                                  const Body* target, int32_t layerMask, HitFilter filter) {
    SceneHitResult hit;
    if (type == ReachTargetType::FullyNotBlocked)
        return CircleRaycastNearest(circle.center, circle.radius, normalizedDir, magnitude, hit, layerMask, filter) &&
               hit.body == target;
    if (type != ReachTargetType::PartlyNotBlocked) return false;

    const FPVector2 way = normalizedDir * magnitude;
    const FPVector2 side = Right(normalizedDir) * circle.radius;
    for (const FPVector2 start : {circle.center, circle.center + side, circle.center - side})
        if (RaycastNearestOfAll({start, way}, RaycastRequirement::GetPoint, hit, layerMask, filter) &&
            hit.body == target)
            return true;
    return false;
}

bool PhysicsGraph::CircleRaycastNearest(FPVector2 position, FP radius, FPVector2 dir, FP distance, SceneHitResult& hit,
                                        int32_t layerMask, HitFilter filter) {
    const auto hits = hits_.Borrow();
    // These hits carry the body's position instead of a contact point, so choosing the nearest is
    // left to CircleCaster, which also gets the circle's path. The filter goes there too, so this
    // list is unfiltered.
    CircleRaycastAll(*hits, position, radius, dir, distance, layerMask);
    return CircleCaster::GetNearestToCircleCaster(position, radius, dir, distance, *hits, hit, filter);
}

void PhysicsGraph::CircleRaycastAll(std::vector<SceneHitResult>& results, FPVector2 position, FP radius, FPVector2 dir,
                                    FP distance, int32_t layerMask, HitFilter filter, int32_t maxCount) {
    const FPVector2 forward = dir.Normalized();
    // The swept area is a circle at each end and a box between them. For a radius of 1 and a
    // distance of 4 from (0, 0) along (0, 1), the circles are at (0, 0) and (0, 4), and the box is
    // centred at (0, 2), 2 wide and 4 long.
    const Circle start{position, radius};
    const Circle end{position + forward * distance, radius};
    const Obb2D sweep(position + forward * distance * 0.5, radius * 2, distance, forward);
    const auto candidates = candidates_.Borrow();
    bodies_.Retrieve(GetCircleRayBounds(radius, forward, start, end), *candidates);
    for (size_t i = candidates->size(); i-- > 0;) {
        // With 3 hits already in the list and a maxCount of 5, at most 2 are added.
        if (static_cast<int32_t>(results.size()) >= maxCount) return;
        Body* const body = (*candidates)[i];
        if (!body->enabled || !body->MatchLayerMask(layerMask)) continue;
        SceneHitResult hit;
        // A body is added once at most, however many parts of the sweep it overlaps. The three
        // tests build the same hit, so a filter that refuses it can be asked up to three times.
        if ((CircleTest(start, body, hit) && filter.Accepts(hit)) ||
            (CircleTest(end, body, hit) && filter.Accepts(hit)) || (BoxTest(sweep, body, hit) && filter.Accepts(hit)))
            results.push_back(hit);
    }
}

// Only the signs of dir matter, and circleB has to lie in that direction from circleA, or the
// extents can come out negative. From (0, 0) to (-3, 4) with a radius of 1, low is (-4, -1) and
// high is (1, 5), so the centre is (-1.5, 2) and the half extents are (2.5, 3).
AABB2D PhysicsGraph::GetCircleRayBounds(FP radius, FPVector2 dir, const Circle& circleA, const Circle& circleB) {
    const FPVector2 a = circleA.center;
    const FPVector2 b = circleB.center;
    const FPVector2 low((dir.x > 0 ? a.x : b.x) - radius, (dir.y > 0 ? a.y : b.y) - radius);
    const FPVector2 high((dir.x > 0 ? b.x : a.x) + radius, (dir.y > 0 ? b.y : a.y) + radius);
    const FPVector2 half = (high - low) * 0.5;
    return {low + half, half};
}

void PhysicsGraph::PointTestAll(std::vector<SceneHitResult>& results, FPVector2 point, int32_t layerMask) {
    const auto candidates = candidates_.Borrow();
    bodies_.Retrieve(AABB2D{point, {}}, *candidates);
    SceneHitResult hit;
    for (Body* const body : *candidates)
        if (body->enabled && body->MatchLayerMask(layerMask) && PointTest(point, body, hit)) results.push_back(hit);
}

bool PhysicsGraph::PointTest(FPVector2 point, Body* body, SceneHitResult& result) {
    const Collider* const collider = body->GetCollider();
    // The hit carries the tested point, whereas BoxTest and CircleTest report the body's position.
    return Report(collider && collider->Inside(point), {point, {}, body}, result);
}

void PhysicsGraph::BoxTestAll(std::vector<SceneHitResult>& results, FPVector2 position, FP width, FP height,
                              FPVector2 heading, int32_t layerMask) {
    const Obb2D obb(position, width, height, heading.Normalized());
    const auto candidates = candidates_.Borrow();
    bodies_.Retrieve(obb.Bounds(), *candidates);
    SceneHitResult hit;
    for (Body* const body : *candidates)
        if (body->enabled && body->MatchLayerMask(layerMask) && BoxTest(obb, body, hit)) results.push_back(hit);
}

bool PhysicsGraph::BoxTest(const Obb2D& obb, Body* body, SceneHitResult& result) {
    const Collider* const collider = body->GetCollider();
    // A collider of any shape other than Obb is tested as a circle.
    const bool isHit =
        collider && (collider->shape == Shape::Obb ? PhysicsUtils::OverlayOBBWithOBB(obb, collider->GetObb())
                                                   : PhysicsUtils::OverlayOBBWithCircle(obb, collider->GetCircle()));
    return Report(isHit, {body->Position(), {}, body}, result);
}

void PhysicsGraph::CircleTestAll(std::vector<SceneHitResult>& results, FPVector2 position, FP radius, int32_t layerMask,
                                 HitFilter filter) {
    const Circle circle{position, radius};
    const auto candidates = candidates_.Borrow();
    bodies_.Retrieve(circle.Bounds(), *candidates);
    SceneHitResult hit;
    // The filter comes last, so it only sees bodies that overlap the circle.
    for (Body* const body : *candidates)
        if (body->enabled && body->MatchLayerMask(layerMask) && CircleTest(circle, body, hit) && filter.Accepts(hit))
            results.push_back(hit);
}

bool PhysicsGraph::CircleTest(const Circle& circle, Body* body, SceneHitResult& result) {
    const Collider* const collider = body->GetCollider();
    const bool isHit = collider && (collider->shape == Shape::Obb
                                        ? PhysicsUtils::OverlayOBBWithCircle(collider->GetObb(), circle)
                                        : PhysicsUtils::OverlayCircleWithCircle(circle, collider->GetCircle()));
    return Report(isHit, {body->Position(), {}, body}, result);
}

} // namespace engine
