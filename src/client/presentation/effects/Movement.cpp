/*
 * Flies an object to a target on a parabola that is computed once, at the start. Both public
 * entries reduce their input to a flight time and a gravity for Go, which derives the start
 * velocity. The frame update then evaluates the position from the elapsed time instead of adding
 * up steps, so the frame rate doesn't change the path.
 */
#include "client/presentation/effects/Movement.h"

#include "platform/time/Time.h"

#include <algorithm>
#include <cmath>

namespace client {

void FixedTimeProjectileMovement::GoByTime(Vector3 target, float seconds) {
    Go(target, seconds, -9.8f);
}

void FixedTimeProjectileMovement::GoByHeight(Vector3 target, float apex, float gravity) {
    const float pull = std::abs(gravity);
    if (pull == 0) return Go(target, 0, 0);
    const float startHeight = GetTransform().Position().y;
    apex = std::max({apex, startHeight, target.y});
    // The time to rise to the apex plus the time to fall from it. From height 0 over an apex of
    // 4.9 back to 0, with a pull of 9.8, that is 1 + 1 = 2 s.
    Go(target, std::sqrt(2 * (apex - startHeight) / pull) + std::sqrt(2 * (apex - target.y) / pull), -pull);
}

void FixedTimeProjectileMovement::Go(Vector3 target, float seconds, float gravity) {
    start_ = GetTransform().Position();
    target_ = target;
    gravity_ = gravity;
    totalTime_ = std::max(seconds, 0.0f);
    // Solves target = start + v * t + g * t * t / 2 for v. A level flight of 2 s at -9.8 starts
    // upwards at 9.8.
    startVelocity_ = seconds > 0 ? (target - start_) / seconds - Vector3::Up() * (gravity * seconds / 2) : Vector3();
    time_ = 0;
    simulating_ = true;
}

void FixedTimeProjectileMovement::OnUpdate() {
    if (!simulating_) return;
    time_ = std::min(time_ + Time::Delta() * simulationSpeed, totalTime_);
    simulating_ = time_ < totalTime_;
    const Vector3 onArc = start_ + startVelocity_ * time_ + Vector3::Up() * (gravity_ * time_ * time_ / 2);
    // The last step takes the target itself, so no rounding error remains on arrival.
    GetTransform().SetPosition(simulating_ ? onArc : target_);
    if (lookForward) GetTransform().SetForward(Velocity());
    if (onUpdate) onUpdate();
    if (simulating_) return;
    if (onComplete) onComplete();
    if (autoDestroy) Destroy();
}

} // namespace client
