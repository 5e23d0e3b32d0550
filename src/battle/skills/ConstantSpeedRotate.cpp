/*
 * Turns the actor a little on each tick until the duration is over, then makes up for the uneven
 * last tick and disables itself. Another Go starts it again.
 */
#include "battle/skills/ConstantSpeedRotate.h"

#include "engine/core/Transform.h"

namespace battle {

void ConstantSpeedRotate::Go(FP speed, FP duration, int32_t targetAngle) {
    targetAngle_ = targetAngle;
    totalAngle_ = Abs(speed * duration);
    timer_ = 0;
    duration_ = duration;
    speed_ = speed;
    SetEnabled(true);
}

void ConstantSpeedRotate::Turn(FP angle) {
    transform->SetRotation(transform->Rotation() * FPQuaternion::Euler(0, angle, 0), true);
}

void ConstantSpeedRotate::OnTick(FP deltaTime) {
    if (!Enabled()) return;
    timer_ += deltaTime;
    if (timer_ <= duration_) {
        const FP step = speed_ * deltaTime;
        totalAngle_ -= Abs(step);
        Turn(step);
        return;
    }
    // Without a target angle, at speed 90 for 1 second with ticks of 0.4, two ticks turn 36
    // degrees each and the third the remaining 18.
    if (targetAngle_ != NO_TARGET_ANGLE)
        transform->SetEulerAngles({0, targetAngle_, 0});
    else
        Turn(totalAngle_);
    SetEnabled(false);
}

} // namespace battle
