/*
 * Moves a transform along a line or a ballistic arc, one step per tick. LinearMovement adds up
 * velocity and position, while FixedTimeMovement runs a clock and has OnSimulate compute the
 * position for its time. For a projectile, Go picks a launch formula, and Launch stores the start
 * velocity and starts the clock.
 */
#include "engine/movement/Movement.h"

#include "base/Logger.h"
#include "engine/core/Transform.h"

namespace engine {

void Movement::Destroy() {
    actor->DestroyComponent(this);
}

void Movement::SetVelocity(const FPVector3& value, bool smooth) {
    velocity_ = value;
    if (lookForward) transform->SetForward(value, smooth);
}

const FPVector3& Movement::Position() const {
    return transform->Position();
}

void Movement::SetPosition(const FPVector3& value) {
    transform->SetPosition(value);
}

void Movement::TriggerUpdateEvent() {
    if (onUpdate) onUpdate();
}

void Movement::TriggerCompleteEvent() {
    if (onComplete) onComplete();
    if (autoDestroy) Destroy();
}

void LinearMovement::Go(const FPVector3& velocity, const FPVector3&, Transform*, const FPVector3&) {
    SetVelocity(velocity, false);
    ComputeAcceleration();
}

bool LinearMovement::Reflect(const FPVector3& reflection) {
    Go(reflection, {}, nullptr, {});
    return true;
}

void LinearMovement::SetAccelerationSpeed(FP value) {
    Movement::SetAccelerationSpeed(value);
    ComputeAcceleration();
}

void LinearMovement::ComputeAcceleration() {
    // Acts along the current direction of travel, so it is computed again when Go or
    // SetAccelerationSpeed changes its inputs.
    deltaVelocity_ = Velocity().Normalized() * AccelerationSpeed();
}

void LinearMovement::OnTick(FP deltaTime) {
    SetVelocity(Velocity() + deltaVelocity_ * deltaTime);
    transform->SetPosition(Position() + Velocity() * simulationSpeed * deltaTime, true);
    TriggerUpdateEvent();
}

void FixedTimeMovement::Start(FP totalTime) {
    t_ = 0;
    predictionTotalTime_ = totalTime;
    simulating_ = true;
}

void FixedTimeMovement::OnTick(FP deltaTime) {
    if (!simulating_) return;
    t_ += deltaTime * simulationSpeed;
    if (t_ < predictionTotalTime_) {
        OnSimulate();
        TriggerUpdateEvent();
        return;
    }
    // A tick may overshoot the end, so the time is cut back for the last step to end exactly
    // there.
    t_ = predictionTotalTime_;
    OnSimulate();
    // Cleared before the event, so that a handler can start another flight.
    simulating_ = false;
    TriggerCompleteEvent();
}

void FixedTimeProjectileMovement::Go(const FPVector3& landing, const FPVector3& arguments, Transform*,
                                     const FPVector3&) {
    p0_ = Position();
    // If z isn't 0, x is the height and y the gravity. Otherwise x is the flight time, and y the
    // height unless it is 0.
    if (arguments.z != 0)
        LaunchByFixedHeight(landing, arguments.x, arguments.y);
    else if (arguments.y == 0)
        LaunchByFixedTime(landing, arguments.x);
    else
        LaunchByBothFixedTimeAndHeight(landing, arguments.x, arguments.y);
}

void FixedTimeProjectileMovement::LaunchByFixedTime(const FPVector3& landing, FP time) {
    acceleration_ = -9.8f;
    Launch(landing, time, (landing.y - p0_.y - 0.5 * acceleration_ * time * time) / time);
}

void FixedTimeProjectileMovement::LaunchByBothFixedTimeAndHeight(const FPVector3& landing, FP time, FP height) {
    // The height is the rise above the start, and the arc ends at y = 0. From y = 3 with height 1
    // and time 3, the ratio is 3, the apex comes after 1, the acceleration is -2 and the vertical
    // speed 2.
    const FP ratio = p0_.y / height;
    GAME_ASSERT(ratio >= -1 && ratio != 0, base::Format("不支持的参数 r0:{0} h:{1}", p0_.y, height));
    const FP timeToApex = (-time + time * Sqrt(1 + ratio)) / ratio;
    acceleration_ = -2 * height / (timeToApex * timeToApex);
    Launch(landing, time, 2 * height / timeToApex);
}

void FixedTimeProjectileMovement::LaunchByFixedHeight(const FPVector3& landing, FP height, FP gravity) {
    const FP k = 2 / -gravity;
    // Here the height is a world y, not below the start or the landing, or a root would be
    // negative. From 0 to 0 with height 5 and gravity -10, the rise takes 1, the flight 2, and the
    // vertical speed is 10.
    const FP rise = Sqrt(k * (height - p0_.y));
    acceleration_ = gravity;
    Launch(landing, rise + Sqrt(k * (height - landing.y)), -gravity * rise);
}

void FixedTimeProjectileMovement::Launch(const FPVector3& landing, FP time, FP verticalSpeed) {
    v0_ = {(landing.x - p0_.x) / time, verticalSpeed, (landing.z - p0_.z) / time};
    Start(time);
    SetVelocity(v0_, false);
}

void FixedTimeProjectileMovement::OnSimulate() {
    const FP t = ElapsedTime();
    const FPVector3 position(p0_.x + v0_.x * t, p0_.y + v0_.y * t + 0.5 * acceleration_ * t * t, p0_.z + v0_.z * t);
    // The velocity is the step of this frame, which determines the heading if lookForward is set.
    SetVelocity(position - Position());
    // Comes last, because the step above is measured from the old position.
    transform->SetPosition(position, true);
}

} // namespace engine
