// Walks a creature to its target along a path. The nodes that walk closer, away and around are made of it.
#pragma once

#include "battle/ai/CreatureWalk.h"
#include "battle/ai/nodes/NodeBases.h"
#include "engine/movement/Navigator.h"

namespace battle::nodes {

struct NavMeshMovement : BattleNode {
    FP Speed = 1; // times the creature's own
    FP AngularSpeed = 600;
    FP ArriveDistance = 1;
    bool StopOnTaskEnd = true;
    bool UseRealtimeTargetPos = true; // follow the target
    battle::RotateType RotateType = battle::RotateType::LookForward;
    MoveAnimType AnimType = MoveAnimType::Run;
    CrossType Cross = CrossType::Ground;
    CrossType Stand = CrossType::Ground;
    bool ArriveTargetPosToEnd = false; // go on after a target that has moved meanwhile
    BEHAVIOUR_NODE(NavMeshMovement, Speed, AngularSpeed, ArriveDistance, StopOnTaskEnd, UseRealtimeTargetPos,
                   RotateType, AnimType, Cross, Stand, ArriveTargetPosToEnd)

    NavMeshMovement();
    ~NavMeshMovement() override;
    void Enter() override;
    Status Update() override;
    void Exit(Status) override;

protected:
    // Whom it walks: the creature of the tree.
    virtual Ref<ActorData> FindActor();
    // A place that the tree has set, else that of the target.
    virtual FPVector3 GetTargetPos() const;
    virtual FP GetArrivedDistance() const { return ArriveDistance; }
    virtual void Navigate();

    BattleCreature* Creature() const { return actor_->Creature; }
    void UpdateHeading() const;

    Ref<ActorData> actor_;     // both while it runs
    Ref<Navigator> navigator_; // none for a creature that can't walk

private:
    bool HasArrived() const;
    void SetSpeed();
    void SetDest(const FPVector3& destination);

    CreatureWalk walk_;
    bool updatedRotation_ = false; // the navigator, before
};

struct MoveCloser : NavMeshMovement {
    FP Distance = 1;
    bool UseNormalAttackMinDistance = false; // to where the next attack reaches
    BEHAVIOUR_NODE_OF(MoveCloser, NavMeshMovement, Distance, UseNormalAttackMinDistance)

protected:
    FP GetArrivedDistance() const override;
};

} // namespace battle::nodes
