/*
 * Computes the place from the start and the total live time rather than from the last place, so
 * errors don't add up over the ticks. The actor looks along each step, not along the main
 * direction.
 */
#include "battle/skills/SinMovement.h"

#include "engine/core/Transform.h"

namespace battle {

void SinMovement::Go(const FPVector3& vector, const FPVector3& arguments, Transform*, const FPVector3&) {
    initPos_ = Position();
    initVector_ = vector.Normalized();
    tanVector_ = Cross(initVector_, FPVector3::Up);
    a_ = arguments.x;
    b_ = arguments.y;
    lookForward = false;
}

void SinMovement::OnTick(FP deltaTime) {
    liveTime_ += deltaTime;
    // The wave depends on the distance covered ahead, so simulationSpeed changes the pace but not
    // the shape.
    const FP aside = a_ * Sin(b_ * simulationSpeed * liveTime_);
    const FPVector3 point = initPos_ + initVector_ * (simulationSpeed * liveTime_) + tanVector_ * aside;
    if (const FPVector3 step = point - Position(); step != FPVector3::Zero)
        transform->SetRotation(FPQuaternion::LookRotation(step), true);
    transform->SetPosition(point, true);
    TriggerUpdateEvent();
}

} // namespace battle
