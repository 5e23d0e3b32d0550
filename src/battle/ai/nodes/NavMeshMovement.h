// Moves a creature to its target along a path. The base of the nodes that walk closer, away and around.
#pragma once

#include "battle/ai/CreatureWalk.h"
#include "battle/ai/nodes/NodeBases.h"
#include "engine/movement/Navigator.h"

namespace battle::nodes {

struct NavMeshMovement : BattleNode {
    FP Speed = 1; // multiple of the creature's speed
    FP AngularSpeed = 600;
    FP ArriveDistance = 1;
    bool StopOnTaskEnd = true;
    bool UseRealtimeTargetPos = true; // follow the target
    battle::RotateType RotateType = battle::RotateType::LookForward;
    MoveAnimType AnimType = MoveAnimType::Run;
    CrossType Cross = CrossType::Ground;
    CrossType Stand = CrossType::Ground;
    bool ArriveTargetPosToEnd = false; // keep following a target that has moved in the meantime
    BEHAVIOUR_NODE(NavMeshMovement, Speed, AngularSpeed, ArriveDistance, StopOnTaskEnd, UseRealtimeTargetPos,
                   RotateType, AnimType, Cross, Stand, ArriveTargetPosToEnd)

    NavMeshMovement();
    ~NavMeshMovement() override;
    void Enter() override;
    Status Update() override;
    void Exit(Status) override;

protected:
    // Returns the creature to move: the tree's own.
    virtual Ref<ActorData> FindActor();
    // Returns the position set by the tree, else the target's.
    virtual FPVector3 GetTargetPos() const;
    virtual FP GetArrivedDistance() const { return ArriveDistance; }
    virtual void Navigate();

    BattleCreature* Creature() const { return actor_->Creature; }
    void UpdateHeading() const;

    Ref<ActorData> actor_;     // both are only set while the node runs
    Ref<Navigator> navigator_; // null if the creature can't walk

private:
    bool HasArrived() const;
    void SetSpeed();
    void SetDest(const FPVector3& destination);

    CreatureWalk walk_;
    bool updatedRotation_ = false; // the navigator's setting before this node
};

struct MoveCloser : NavMeshMovement {
    FP Distance = 1;
    bool UseNormalAttackMinDistance = false; // stop within the range of the next attack
    BEHAVIOUR_NODE_OF(MoveCloser, NavMeshMovement, Distance, UseNormalAttackMinDistance)

protected:
    FP GetArrivedDistance() const override;
};

} // namespace battle::nodes
