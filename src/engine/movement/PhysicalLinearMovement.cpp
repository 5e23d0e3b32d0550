/*
 * Runs a creature straight to a point and resolves what it meets on the way. Go shortens the way,
 * if need be, to a place where the creature can stand, then sets the velocity. On a tick, Simulate
 * cuts a step at the end of the current section and hands it to Move, which asks DetectCreatures
 * and then DetectEnvironment; either may let the step pass, or handle it and return false.
 * Reaching totalDistance_ with movedDistance_ ends the run, not a timer. Sections have to be set
 * before Go, which reads the first one's speed.
 */
#include "engine/movement/PhysicalLinearMovement.h"

#include "engine/core/Transform.h"
#include "engine/navigation/NavigationGraph.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/GameEnvironment.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/GameUtils.h"
#include "engine/shell/ICreature.h"

namespace engine {

namespace {

constexpr int32_t CreatureLayers = 1 << LayerDef::BattleActor;
constexpr int32_t ObstacleLayers =
    1 << LayerDef::Pit | 1 << LayerDef::Parapet | 1 << LayerDef::Wall | 1 << LayerDef::Border;

// An obstacle type as a movement's end type, a physics layer and a grid flag.
struct Obstacle {
    int32_t crossType;
    int32_t layer;
    MapObstacleType flag;
};
constexpr Obstacle Obstacles[] = {
    {MoveCrossType::Border, LayerDef::Border, MapObstacleType::Border},
    {MoveCrossType::Wall, LayerDef::Wall, MapObstacleType::Wall},
    {MoveCrossType::Parapet, LayerDef::Parapet, MapObstacleType::Parapet},
    {MoveCrossType::Pit, LayerDef::Pit, MapObstacleType::Pit},
};

} // namespace

void PhysicalLinearMovement::OnInit() {
    Movement::OnInit();
    body_ = actor->GetComponent<DynamicRigidbody>();
    creature_ = actor->GetComponent<ICreature>();
}

FPVector2 PhysicalLinearMovement::Place() const {
    return XZToVector2(Position());
}

// Where the creature can stand, and what blocks it.

bool PhysicalLinearMovement::Cross(int32_t kind) const {
    // The end type is a set of bits: with Pit alone, the creature may end on a pit but not on a
    // wall. -1 allows every kind.
    const int32_t endType = creature_->GetMovementEndType();
    return endType == -1 || (endType & kind) > 0;
}

// Looks only at the grid cell under the centre, so the body's radius plays no part. Without a map,
// every place counts as standable.
bool PhysicalLinearMovement::IsStandable(FPVector2 place) const {
    const GridMap2D* const map = NavigationGraph::Instance().Map();
    if (!map) return true;
    const CellCoordinate cell = map->WorldSpaceToCellPos(place);
    const int32_t flags = map->GetFlag(cell.x, cell.y);
    for (const Obstacle& obstacle : Obstacles)
        if ((flags & static_cast<int32_t>(obstacle.flag)) != 0 && !Cross(obstacle.crossType)) return false;
    return true;
}

// Starts with all layers and clears those of the obstacles on which the creature may stand. The
// layers of creatures stay in, which is why the callers filter out its own body.
int32_t PhysicalLinearMovement::GetStandObstacleLayerMask() const {
    int32_t mask = -1;
    for (const Obstacle& obstacle : Obstacles)
        if (Cross(obstacle.crossType)) mask &= ~(1 << obstacle.layer);
    return mask;
}

int32_t PhysicalLinearMovement::GetMovingObstacleLayerMask() const {
    int32_t mask = ObstacleLayers;
    GameUtils::SetMask(*body_, mask);
    return mask;
}

bool PhysicalLinearMovement::CastAgainstObstacles(FPVector2 origin, FPVector2 direction, FP distance,
                                                  SceneHitResult& hit) const {
    const Body& own = *body_->body;
    return PhysicsGraph::Instance().CircleRaycastNearest(
        origin, own.Radius(), direction, distance, hit, GetMovingObstacleLayerMask(),
        [&](const SceneHitResult& one) { return !PhysicsGraph::CrossEachOther(own, *one.body); });
}

bool PhysicalLinearMovement::IsAnythingAt(FPVector2 place, FP radius, int32_t layerMask, HitFilter filter) {
    hits_.clear();
    PhysicsGraph::Instance().CircleTestAll(hits_, place, radius, layerMask, filter);
    return !hits_.empty();
}

// Finds out where the run has to stop. The direction is a displacement, not a unit vector, since
// origin + direction is taken as the end. With NoBlock, point is only the origin and not a target.
PhysicalLinearMovement::Reach PhysicalLinearMovement::GetReachableTargetPos(FPVector2 origin, FPVector2 direction,
                                                                            FP distance) {
    const Reach free{Block::NoBlock, origin, {}};
    if (GameEnvironment::Mode() != GameMode::Game) return free;

    const Circle circle{origin, body_->Radius()};
    SceneHitResult hit;
    FPVector2 place;
    if (CastAgainstObstacles(origin, direction, distance, hit)) {
        const FPVector2 tangent = PhysicsUtils::PutAtTangent(hit.point, hit.normal, direction, circle);
        // If the creature can stand right at the obstacle, Go leaves the way as it is, and
        // DetectEnvironment deals with the contact later. If it can't, as on a pit before a wall,
        // it goes back to a free place.
        if (IsStandable(tangent)) return {Block::HitObstacleDirectly, tangent, hit.normal};
        if (TrackBack(origin, tangent, place)) return {Block::ThroughLowerObstacleAndHitHigher, place, hit.normal};
    }
    const FPVector2 end = origin + direction;
    if (IsStandable(end)) return free;
    // The place found counts only if no obstacle lies between it and the origin. The empty normal
    // keeps Move from bouncing at the end of the run.
    if (TrackBack(origin, end, place) && !CastAgainstObstacles(origin, direction, Distance(place, origin), hit))
        return {Block::ThroughLowerObstacleAndHitHigher, place, {}};

    const auto isOther = [&](const SceneHitResult& one) { return one.body != body_->body; };
    if (PhysicsGraph::Instance().CircleRaycastNearest(origin, circle.radius, direction, distance, hit,
                                                      GetStandObstacleLayerMask(), isOther)) {
        const FPVector2 tangent = PhysicsUtils::PutAtTangent(hit.point, hit.normal, direction, circle);
        if (IsStandable(tangent)) return {Block::MoveToCellWhichNotStandable, tangent, hit.normal};
    }
    return free;
}

// Finds the first free position on the way back to the origin.
bool PhysicalLinearMovement::TrackBack(FPVector2 origin, FPVector2 from, FPVector2& place) {
    const FPVector2 back = (origin - from).Normalized();
    const FP distance = Distance(origin, from);
    const FP pace = 0.1;
    const int32_t mask = GetStandObstacleLayerMask();
    const auto isOther = [&](const SceneHitResult& one) { return one.body != body_->body; };
    // Goes up to one pace further than the distance, so that the search reaches the origin: for
    // 0.25 it tests 0, 0.1, 0.2 and 0.3, and if only the last is free, place becomes the origin
    // itself. On failure, place holds the last position tried and must not be used.
    for (FP covered = 0; covered < distance + pace; covered += pace) {
        place = from + back * covered;
        if (IsAnythingAt(place, body_->Radius(), mask, isOther)) continue;
        if (covered > distance) place = origin;
        return true;
    }
    return false;
}

// The movement.

void PhysicalLinearMovement::SetMovingData(std::vector<MovingData> data) {
    movingData_ = std::move(data);
    stepDistance_.clear();
    FP total;
    for (const MovingData& step : movingData_) total += step.distance;
    // Sections that lead backwards have negative distances, but the run heads for a point behind the creature.
    const int32_t sign = total < 0 ? -1 : 1;
    // Distances of -1 and -3 become 1 and 3, with section ends at 1 and 4. These ends are compared
    // with movedDistance_, which starts at 0 in Go.
    FP sum;
    for (MovingData& step : movingData_) {
        step.distance *= sign;
        stepDistance_.push_back(sum += step.distance);
    }
}

FP PhysicalLinearMovement::GetSumTime(const FPVector3& arguments) const {
    // Sections bring their own times, and arguments.z is then ignored. At a data speed of 2,
    // sections of 0.2 and 0.4 seconds give 0.3 seconds.
    if (movingData_.empty()) return arguments.z;
    FP sum;
    for (const MovingData& step : movingData_) sum += step.time;
    return sum / arguments.y;
}

void PhysicalLinearMovement::Go(const FPVector3& vector, const FPVector3& arguments, Transform*,
                                const FPVector3& extension) {
    bounce_ = extension.x == 1;
    stepIndex_ = 0;
    lastContactID_ = 0;
    movedDistance_ = 0;
    arguments_ = arguments;
    extension_ = extension;

    FPVector3 way = vector - Position();
    originTotalDistance_ = totalDistance_ = way.Length();
    FP time = GetSumTime(arguments);
    const Reach reach = GetReachableTargetPos(Place(), XZToVector2(way), totalDistance_);
    bounceNormal_ = reach.normal;
    if (reach.block != Block::NoBlock && reach.block != Block::HitObstacleDirectly) {
        way = ToVector3XZ(reach.point) - Position();
        totalDistance_ = way.Length();
        // Keeps the speed: 10 units in 2 seconds, cut to 5 units, now take 1 second. Otherwise the
        // 5 units take the full 2 seconds, at half the speed.
        if (bounce_ || arguments.x == 1) time = totalDistance_ / (originTotalDistance_ / time);
        if (bounce_) lastBounceDistance_ = Max(0, originTotalDistance_ - totalDistance_);
    }
    if (time > 0 && way != FPVector3::Zero) {
        if (movingData_.empty())
            SetVelocity(way / time, false);
        else
            SetVelocity(way / totalDistance_ * movingData_[0].distance / movingData_[0].time, false);
    }
    originVelocity_ = Velocity();
    simulating_ = true;
}

void PhysicalLinearMovement::Flush() {
    for (int32_t frame = 0; frame < 2; frame++) OnTick(GameTime::LogicFrameInterval());

    if (GameEnvironment::Mode() != GameMode::Game || IsStandable(Place())) return;
    FPVector2 place;
    if (GameUtils::FindMoveablePoint(NavigationGraph::Instance().Map(), Place(), true,
                                     GameUtils::GetNavLayerMask(CrossType::Ground), place))
        SetPosition(ToVector3XZ(place));
}

void PhysicalLinearMovement::Simulate(FP time, int32_t depth) {
    if (!simulating_ || depth > 1) return;
    UpdateSpeed();
    const FP speed = Velocity().Length();
    Step step{Velocity() * time, 0};
    step.length = step.way.Length();
    FP timeLeft = 0;
    const FP end = stepIndex_ < stepDistance_.size() ? stepDistance_[stepIndex_] : totalDistance_;
    // Cuts the step exactly at the section's end, so that the next section starts with its own
    // speed. At speed 10, a tick of 0.1 seconds with 0.4 units to go moves by 0.4, and the nested
    // call gets the other 0.06 seconds. The depth limit allows two such parts per tick.
    if (movedDistance_ + step.length > end && step.length > 0) {
        const FP left = end - movedDistance_;
        step = {step.way / step.length * left, left};
        timeLeft = time - left / speed;
    }
    Move(time, step, 0);
    if (timeLeft > 0 && movedDistance_ <= totalDistance_) Simulate(timeLeft, depth + 1);
}

// Switches to the next section and its speed.
void PhysicalLinearMovement::UpdateSpeed() {
    // The last section has no successor, so its speed stays until the end. Go starts the first
    // section, so neither event is raised for it.
    if (stepIndex_ + 1 >= stepDistance_.size() || movedDistance_ < stepDistance_[stepIndex_]) return;
    const MovingData& step = movingData_[++stepIndex_];
    SetVelocity(Velocity().Normalized() * step.distance / step.time, false);
    originVelocity_ = Velocity();
    if (step.avoid)
        onApplyAvoid.Raise();
    else
        onAnnulAvoid.Raise();
}

void PhysicalLinearMovement::Move(FP time, Step step, int32_t depth) {
    // A slide along a wall calls Move again. The limit ends this in a corner, where two walls
    // could keep passing the step to each other.
    if (depth > 3) return;
    // Taken before the detection, which can shorten or clear step.way, because the bounce needs
    // the original direction.
    const FPVector2 way = XZToVector2(step.way);
    if (!DetectCreatures(time, step) || !DetectEnvironment(time, step, depth)) return;
    transform->SetPosition(Position() + step.way, true);
    movedDistance_ += step.length;
    if (movedDistance_ < totalDistance_) return;
    // Cleared before Bounce, because Bounce calls Go, which sets it again for the reflected run.
    simulating_ = false;
    if (bounce_ && bounceNormal_ != FPVector2::Zero && lastBounceDistance_ > 0)
        Bounce(way, bounceNormal_, originTotalDistance_);
}

// Collisions with other creatures. Returns false if the step has been handled.

bool PhysicalLinearMovement::DetectCreatures(FP time, const Step& step) {
    const FPVector2 way = XZToVector2(step.way);
    const auto isInTheWay = [&](const SceneHitResult& one) {
        if (PhysicsGraph::CrossEachOther(*body_->body, *one.body)) return false;
        const ICreature* const creature = one.GetCreature();
        return one.GetActor() != actor && (!creature || creature->IsRunning());
    };
    SceneHitResult hit;
    if (!PhysicsGraph::Instance().CircleRaycastNearest(Place(), body_->Radius(), way, step.way.Length(), hit,
                                                       CreatureLayers, isInTheWay))
        return true;
    Rigidbody* const other = hit.GetActor() ? hit.GetActor()->GetComponent<Rigidbody>().Get() : nullptr;
    if (!other) return true;

    const FPVector2 toOther = XZToVector2(other->transform->Position() - Position());
    // A static body in the way stops the run under every CollisionSolution, even Ignore. If the
    // other one lies behind, the creature moves on, so that it can leave a contact.
    if (CollisionSolution == ActorCollisionSolution::Stop || other->body->isStatic) {
        if (Dot(toOther, way) <= 0) return true;
        const FPVector3 gap = ToVector3XZ(toOther.Normalized() * (body_->Radius() + other->Radius()));
        transform->SetPosition(other->transform->Position() - gap, true);
        Destroy();
        return false;
    }
    if (CollisionSolution != ActorCollisionSolution::Push) return true;
    if (lastContactID_ == other->ID) return PushOn(*other, step.way);
    constexpr int32_t headOn = 16; // degrees; at larger angles the creatures only graze each other
    if (Angle(way, toOther) >= headOn) return true;
    PushFirst(*other, time);
    return false;
}

// Returns the position directly in front of this creature.
FPVector3 PhysicalLinearMovement::PushedTo(const Rigidbody& other, const FPVector3& way) const {
    return Position() + way.Normalized() * (other.Radius() + body_->Radius());
}

bool PhysicalLinearMovement::PushOn(Rigidbody& other, const FPVector3& way) {
    const FPVector3 target = PushedTo(other, way) + way;
    if (IsAnythingAt(XZToVector2(target), other.Radius(), ObstacleLayers)) return false;
    if (way.SqrLength() > 0.1) other.transform->SetPosition(target, true);
    return true;
}

// Splits the speed between both creatures according to their masses.
void PhysicalLinearMovement::PushFirst(Rigidbody& other, FP time) {
    const FP mass = body_->body->mass;
    const FP masses = mass + other.body->mass;
    // Based on originVelocity_, so that pushing several creatures in turn doesn't reduce the speed
    // again and again. Masses of 60 and 20 leave 0.75 of it. The next section sets its own speed
    // again.
    SetVelocity(originVelocity_ * (masses == 0 ? 0.5 : mass / masses));
    lastContactID_ = other.ID;
    const FPVector3 way = Velocity() * time * simulationSpeed;
    transform->SetPosition(Position() + way, true);
    movedDistance_ += way.Length();

    const FPVector2 toOther = XZToVector2(other.transform->Position() - Position());
    const FP touching = body_->Radius() + other.Radius();
    const FP gap = toOther.Length() - touching;
    // At half the speed, this step may not reach the other creature yet.
    const FPVector3 target = gap > 0 ? other.transform->Position() : PushedTo(other, way);
    const bool isFree = !IsAnythingAt(XZToVector2(target), other.Radius(), ObstacleLayers);
    if (gap > 1) {
        const FPVector3 apart = ToVector3XZ(toOther.Normalized() * (touching + 0.01));
        transform->SetPosition(other.transform->Position() - apart, true);
    }
    if (isFree)
        other.transform->SetPosition(target, true);
    else
        transform->SetPosition(Position() - way);
}

// Collisions with walls and other obstacles. Returns false if the step has been handled.

bool PhysicalLinearMovement::DetectEnvironment(FP time, Step& step, int32_t depth) {
    const FPVector2 place = Place();
    const FPVector2 way = XZToVector2(step.way);
    const Circle circle{place, body_->Radius()};
    SceneHitResult hit;
    if (!PhysicsGraph::Instance().CircleRaycastNearest(place, circle.radius, way, step.way.Length(), hit,
                                                       GetMovingObstacleLayerMask()))
        return true;

    const FPVector2 surface = Right(hit.normal);
    const FP gap = PhysicsUtils::PointToLineDistance(hit.point, hit.point + surface, place) - circle.radius;
    // The creature isn't at the surface yet: with a radius of 0.5 and the centre 0.8 away, the gap
    // is 0.3, and the step is cut to end there. A later step finds a gap near 0 and bounces or
    // slides. A creature already inside the obstacle keeps its full step, so that it can get out.
    if (Abs(gap) > 0.05) {
        SceneHitResult overlap;
        if (PhysicsGraph::CircleTest(circle, hit.body, overlap)) return true; // already inside the obstacle
        // At a corner the gap can be negative: the circle then touches the obstacle beside the surface, not on it.
        if (gap > 0) {
            step.way = ToVector3XZ(PhysicsUtils::PutAtTangent(hit.point, hit.normal, way, circle) - place);
            step.length = step.way.Length();
            return true;
        }
    }
    if (bounce_) {
        Bounce(way, hit.normal, totalDistance_);
        return false;
    }
    // On a head-on collision, stand still until the time is over.
    if (ParallelTo(way, hit.normal)) {
        // Only the way is cleared. The length still counts, so that movedDistance_ goes on to
        // totalDistance_ and the run ends.
        step.way = {};
        return true;
    }

    // Slide along the wall, at a small distance from it.
    const FPVector2 along = surface * (Dot(way, surface) / Dot(surface, surface));
    const FP left = SinDegrees(Angle(-way, hit.normal)) * Max(0, totalDistance_ - movedDistance_);
    // The nested Move casts again from here and could otherwise hit the same wall at once.
    transform->SetPosition(Position() + ToVector3XZ(hit.normal * 0.001), true);
    const auto isOther = [&](const SceneHitResult& one) { return one.body != body_->body; };
    // If the next place is taken, the rest of the slide decides: the creature stays here if that
    // would have to be shortened to a place where it can stand.
    if (IsAnythingAt(Place() + along, circle.radius, GetStandObstacleLayerMask(), isOther)) {
        const Block block = GetReachableTargetPos(place, along, left).block;
        if (block != Block::NoBlock && block != Block::HitObstacleDirectly) return false;
    }
    // The creature walks only the projected way, but the full length counts, so sliding doesn't
    // prolong the run.
    Move(time, {ToVector3XZ(along), step.length}, depth + 1);
    return false;
}

// Restarts the remaining movement in the reflected direction.
void PhysicalLinearMovement::Bounce(FPVector2 way, FPVector2 normal, FP distance) {
    const FPVector2 direction = base::Reflect(way, normal).Normalized();
    // The time shrinks with the distance, which keeps the speed: after 6 of 10 units in a run of 2
    // seconds, 4 units and 0.8 seconds are left. Go resets movedDistance_, so both are worked out
    // before it starts.
    arguments_.z *= Max(0, 1 - movedDistance_ / distance);
    Go(Position() + ToVector3XZ(direction * Max(0, distance - movedDistance_)), arguments_, nullptr, extension_);
}

} // namespace engine
