/*
 * Turns the creature on each tick towards a freshly read target and keeps the outcome in status.
 * It doesn't stop on success, so a target that moves on sets it turning again. Until Go has handed
 * over the actor data, ticks do nothing.
 */
#include "battle/skills/ConstantTargetRotate.h"

#include "battle/ai/ActorData.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/sparks/SparkTarget.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"
#include "engine/shell/GameTime.h"

namespace battle {

ConstantTargetRotate::ConstantTargetRotate() = default;
ConstantTargetRotate::~ConstantTargetRotate() = default;

void ConstantTargetRotate::Go(ActorData* actorData, FP speed, FP offset, bool useRealtimePosition) {
    actorData_ = actorData;
    speed_ = speed;
    offset_ = offset;
    useRealtimePosition_ = useRealtimePosition;
}

void ConstantTargetRotate::OnTick(FP) {
    if (actorData_) status = Turn();
}

behaviour::Status ConstantTargetRotate::Turn() const {
    using behaviour::Status;
    const SparkTarget target = actorData_->GetTarget();
    // With useRealtimePosition_ the body is required, even if a fixed position is known.
    const bool looksAtBody = !target.position || useRealtimePosition_;
    if (looksAtBody && !target.rigidbody) return Status::Failure;
    const FPVector3 aim = looksAtBody ? target.rigidbody->transform->Position() : *target.position;

    Transform& body = *actorData_->Creature->transform;
    const FPVector3 way = aim - body.Position();
    const FPVector3 direction(way.x, 0, way.z);
    // Straight above or below the target there is no direction to look in, so this counts as done.
    if (direction == FPVector3::Zero) return Status::Success;
    const FPQuaternion wanted = FPQuaternion::LookRotation(direction) * FPQuaternion::Euler(0, offset_, 0);
    const FP angle = Angle(wanted, body.Rotation());
    const FP largest = speed_ * GameTime::AIDeltaTime();
    // Snaps if less than one tick's turn is left: below 9 degrees at 180 degrees per second and
    // 0.05 seconds.
    if (angle < 0.01 || angle < largest) {
        body.SetRotation(wanted);
        return Status::Success;
    }
    body.SetRotation(FPQuaternion::RotateTowards(body.Rotation(), wanted, largest), true);
    return Status::Running;
}

} // namespace battle
