// Nodes that move and rotate creatures.
#include "base/behaviour/Workspace.h"
#include "battle/ai/BehaviourTreeUtil.h"
#include "battle/ai/nodes/NavMeshMovement.h"
#include "battle/ai/nodes/NodeSets.h"
#include "battle/skills/RotateFixedComp.h"
#include "battle/sparks/SparkTarget.h"
#include "engine/core/Actor.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/GameTime.h"

#include <charconv>

namespace battle::nodes {

namespace {

constexpr int32_t ObstacleLayers =
    1 << LayerDef::Pit | 1 << LayerDef::Parapet | 1 << LayerDef::Wall | 1 << LayerDef::Border;

// Drops the height without rescaling, so a tilted vector gets shorter; callers that need unit
// length normalise afterwards.
FPVector3 Flat(const FPVector3& vector) {
    return {vector.x, 0, vector.z};
}

struct MoveAway : NavMeshMovement {
    FP Distance = 1;
    bool KeepRelativeDistance = false; // move closer if the distance is greater
    bool StopatBorder = false;         // continue until blocked
    BEHAVIOUR_NODE_OF(MoveAway, NavMeshMovement, Distance, KeepRelativeDistance, StopatBorder)

protected:
    // Gives a goal on the line from the target through the creature. With Distance 5, a creature 3
    // away gets the point 5 away from the target. One 8 away gets its own position, which Update
    // takes as done, or with KeepRelativeDistance the point 5 away, so it walks back.
    FPVector3 GetTargetPos() const override {
        const FPVector3 target = NavMeshMovement::GetTargetPos();
        const FPVector3 position = Creature()->transform->Position();
        const FPVector3 away = position - target;
        // This check precedes the obstacle search, so StopatBorder matters only within Distance or
        // with KeepRelativeDistance.
        if (!KeepRelativeDistance && away.Length() > Distance) return position;
        const FPVector3 goal = target + away.Normalized() * Distance;
        return StopatBorder ? FirstObstacle(position, goal) : goal;
    }

private:
    static FPVector3 FirstObstacle(const FPVector3& position, const FPVector3& goal) {
        const FPVector2 from = XZToVector2(position);
        // The ray isn't cut off at the goal: an obstacle hit behind it still becomes the
        // destination.
        const FPVector2 way = (XZToVector2(goal) - from).Normalized() * 100;
        SceneHitResult hit;
        if (!PhysicsGraph::Instance().RaycastNearestOfAll({from, way}, RaycastRequirement::GetPoint, hit,
                                                          ObstacleLayers))
            return goal;
        // Closer than 1 to the obstacle, the creature's own position is returned, which ends the
        // walk in Update.
        return base::Distance(from, hit.point) < 1 ? position : ToVector3XZ(hit.point);
    }
};

// Circles around the target without path finding.
struct WalkAround : NavMeshMovement {
    FP AroundDistance = 1;
    bool ClockWise = true;
    BEHAVIOUR_NODE_OF(WalkAround, NavMeshMovement, AroundDistance, ClockWise)

    Status Update() override {
        if (!navigator_) return false;
        constexpr FP arc = 2;
        // Converts an arc length of 2 into degrees on the circle: for AroundDistance 4 that is 2 /
        // 25.13 * 360, about 29 degrees. AroundDistance must not be 0.
        const FP angle = arc / (FP::TwoPi * AroundDistance) * 360;
        Transform* transform = Creature()->transform;
        const FPVector3 target = GetTargetPos();
        const FPVector3 bearing = Flat(transform->Position() - target).Normalized();
        // The aim lies on the circle, ahead of the creature's bearing, so a creature too near or
        // too far is drawn back to AroundDistance while it circles.
        const FPVector3 aim = target + RotateY(bearing, ClockWise ? angle : -angle) * AroundDistance;
        const FPVector3 direction = Flat(aim - transform->Position()).Normalized();
        Creature()->Translate(direction * BehaviourTreeUtil::GetMoveSpeed(Creature(), Speed));
        UpdateHeading();
        // This node gives the navigator no path, so it turns the body towards the walking
        // direction itself, by at most AngularSpeed times the frame time. A zero direction has no
        // heading and is skipped.
        if (RotateType == battle::RotateType::LookForward && direction != FPVector3())
            transform->SetRotation(
                RotateTowards(transform->Forward(), direction, AngularSpeed * GameTime::AIDeltaTime()), true);
        BehaviourTreeUtil::MoveAnim(Creature(), AnimType);
        return Status::Running;
    }

protected:
    // The base's Enter calls this. It is empty so that no destination competes with the Translate
    // calls in Update.
    void Navigate() override {}
};

struct MoveForward : CreatureNode {
    FP ForwardSpeed = 1; // multiple of the creature's speed
    FP OffsetAngle;      // degrees, relative to its heading
    MoveAnimType AnimType = MoveAnimType::Run;
    CrossType Cross = CrossType::Ground;
    BEHAVIOUR_NODE(MoveForward, ForwardSpeed, OffsetAngle, AnimType, Cross)

    void Enter() override {
        // A reference: the list stays in the actor's data after the node ends, whereas Seeking
        // keeps its own.
        std::vector<BlockType>& blocks = Actor().AgentVariables.blockState;
        BehaviourTreeUtil::DisableBlocking(Creature(), blocks);
        BehaviourTreeUtil::SetCrossState(Creature(), blocks, Cross);
        BehaviourTreeUtil::MoveAnim(Creature(), AnimType);
    }
    Status Update() override {
        // The heading is read anew at each update, so a turn made elsewhere bends the path.
        // OffsetAngle turns the velocity, not the body: 90 moves it sideways, 180 backwards.
        const FPVector3 velocity =
            Flat(Creature()->transform->Forward()) * ForwardSpeed * Creature()->GetRealTimeRunSpeed();
        Creature()->Translate(RotateY(velocity, OffsetAngle));
        return Status::Running;
    }
    void Exit(Status) override { Creature()->StopMove(); }
};

// Moves forward while turning towards the target with limited speed.
struct Seeking : CreatureNode {
    FP ForwardSpeed = 1; // multiple of the creature's speed
    FP TurnSpeed = 90;   // degrees per second
    MoveAnimType AnimType = MoveAnimType::Run;
    CrossType Cross = CrossType::Ground;
    BEHAVIOUR_NODE(Seeking, ForwardSpeed, TurnSpeed, AnimType, Cross)

    void Enter() override {
        direction_ = Flat(Creature()->transform->Forward()).Normalized();
        BehaviourTreeUtil::DisableBlocking(Creature(), blockState_);
        BehaviourTreeUtil::SetCrossState(Creature(), blockState_, Cross);
        BehaviourTreeUtil::MoveAnim(Creature(), AnimType);
    }
    Status Update() override {
        const FP speed = ForwardSpeed * Creature()->GetRealTimeRunSpeed();
        if (speed == 0) return Status::Running;
        Transform* transform = Creature()->transform;
        const FPVector3 toTarget = Flat(Actor().GetTarget().GetPriorPosition() - transform->Position());
        // Directly above or below the target there is nothing to turn to, so the last direction is
        // kept. Otherwise the turn is capped: TurnSpeed 90 and a frame of 0.02 seconds allow 1.8
        // degrees, so a fast creature can overshoot and curve back.
        if (toTarget != FPVector3())
            direction_ = RotateTowards(direction_, toTarget, TurnSpeed * GameTime::AIDeltaTime()) * FPVector3::Forward;
        Creature()->Translate(direction_ * speed);
        transform->SetForward(direction_, true);
        return Status::Running;
    }
    void Exit(Status) override { Creature()->StopMove(); }

private:
    // The limited turns add up here from update to update, starting with the heading at Enter.
    FPVector3 direction_;
    std::vector<BlockType> blockState_;
};

struct RotateTo : CreatureNode {
    FP Speed = 360; // degrees per second
    FP Offset;      // degrees, relative to the target's direction
    bool UseRealtimePosition = true;
    BEHAVIOUR_NODE(RotateTo, Speed, Offset, UseRealtimePosition)
    Status Update() override { return BehaviourTreeUtil::RotateTo(Actor(), Speed, Offset, UseRealtimePosition); }
};

// Rotates by each of these angles, one after the other.
struct RotateFixed : CreatureNode {
    std::string DeltaAngle; // comma-separated, in degrees
    FP AngularSpeed;        // degrees per second
    FP AngleSpeed;          // used if AngularSpeed isn't set
    BEHAVIOUR_NODE(RotateFixed, DeltaAngle, AngularSpeed, AngleSpeed)

    void Enter() override { left_ = DeltaAngle; }
    Status Update() override {
        Actor* actor = Creature()->actor;
        // As long as the component is enabled, the next angle waits in left_. "90, -45" starts 90,
        // waits, starts -45, waits again and then succeeds because nothing is left.
        const Maybe<RotateFixedComp> running = actor->GetComponent<RotateFixedComp>();
        if (running && running->Enabled()) return Status::Running;
        // from_chars doesn't skip leading spaces, so they are removed first. If nothing but spaces
        // remains, left_ becomes empty and the node succeeds.
        left_.remove_prefix(std::min(left_.find_first_not_of(' '), left_.size()));
        if (left_.empty()) return Status::Success;
        const size_t end = std::min(left_.find(','), left_.size());
        // Stays 0 if the entry isn't a number.
        float angle = 0;
        std::from_chars(left_.data(), left_.data() + end, angle);
        left_.remove_prefix(std::min(end + 1, left_.size()));
        RotateFixedComp::Get(actor)->Go(angle, AngularSpeed != 0 ? AngularSpeed : AngleSpeed);
        return Status::Running;
    }
    // Also cuts off a turn in progress, so that a later run doesn't find the component enabled and
    // wait for it.
    void Exit(Status) override { Creature()->actor->DestroyComponent<RotateFixedComp>(); }

private:
    using Actor = engine::Actor;
    // The angles still to do, as a view into DeltaAngle, which must not change while the node
    // runs.
    std::string_view left_;
};

// Rotates clockwise to a heading.
struct RotateSpecific : CreatureNode {
    FP Angle;
    FP AngularSpeed = 360; // degrees per second
    BEHAVIOUR_NODE(RotateSpecific, Angle, AngularSpeed)

    void Enter() override {
        const FPVector3 forward = Creature()->transform->Forward();
        from_ = GetClockAngle(forward.x, forward.z);
        // Adds a full turn if Angle lies behind the current heading, so the angle grows. From 300
        // to 90, to_ is 450 and the turn 150 degrees; from 90 to 80 it is 350.
        to_ = Angle < from_ ? Angle + 360 : Angle;
        start_ = GameTime::Time();
    }
    Status Update() override {
        // The angle follows from the time passed, not from steps, so slow frames don't delay the
        // end. 150 degrees at 360 per second take about 0.42 seconds.
        const FP duration = (to_ - from_) / AngularSpeed;
        const FP passed = GameTime::Time() - start_;
        // If the heading already matches, duration is 0 and this holds at once, so the division
        // below isn't reached. The last step sets Angle itself, without the added turn.
        const bool isDone = passed >= duration;
        const FP angle = isDone ? Angle : Lerp(from_, to_, passed / duration);
        Creature()->transform->SetRotation(FPQuaternion::Euler(0, angle, 0), true);
        return isDone ? Status::Success : Status::Running;
    }

private:
    FP from_;
    FP to_;
    FP start_;
};

} // namespace

// NavMeshMovement is both a base and a node in its own right, so it is registered too, along with
// MoveCloser from the same header.
void RegisterMovementNodes(Workspace& trees) {
    trees.Register<NavMeshMovement, MoveCloser, MoveAway, WalkAround, MoveForward, Seeking, RotateTo, RotateFixed,
                   RotateSpecific>();
}

} // namespace battle::nodes
