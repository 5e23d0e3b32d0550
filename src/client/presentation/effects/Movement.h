// Moves an object along a ballistic arc, in rendered frames. Only for what is seen: the core has movements of its own.
#pragma once

#include "client/Names.h"
#include "platform/scene/SceneObject.h"

namespace client {

class FixedTimeProjectileMovement final : public Behaviour {
public:
    Action onUpdate;
    Action onComplete; // it has arrived
    float simulationSpeed = 1;
    bool autoDestroy = false; // the behaviour, on arrival
    bool lookForward = false;

    // Under ordinary gravity. It arrives in the next frame if `seconds` isn't positive.
    void GoByTime(Vector3 target, float seconds);
    // `apex` is a height in the world, raised to that of the ends if it is lower. The sign of `gravity` is ignored.
    void GoByHeight(Vector3 target, float apex, float gravity);

    Vector3 Velocity() const { return startVelocity_ + Vector3::Up() * (gravity_ * time_); }

private:
    void Go(Vector3 target, float seconds, float gravity);
    void OnUpdate() override;

    Vector3 start_;
    Vector3 target_;
    Vector3 startVelocity_;
    float gravity_ = 0; // negative
    float time_ = 0;
    float totalTime_ = 0;
    bool simulating_ = false;
};

} // namespace client
