// Rotates an actor at a constant speed.
#pragma once

#include "battle/Names.h"
#include "engine/core/Actor.h"

namespace battle {

class ConstantSpeedRotate final : public Component {
public:
    static constexpr int32_t NO_TARGET_ANGLE = -1;

    static Maybe<ConstantSpeedRotate> Get(Actor* actor) {
        const Maybe<ConstantSpeedRotate> known = actor->GetComponent<ConstantSpeedRotate>();
        return known ? known : actor->AddComponent<ConstantSpeedRotate>();
    }
    // `speed` is in degrees per second; targetAngle is the final angle. Without one it rotates for `duration`.
    void Go(FP speed, FP duration, int32_t targetAngle);
    void Destroy() { actor->DestroyComponent(this); }

    void OnTick(FP deltaTime) override;

private:
    void Turn(FP angle);

    FP totalAngle_; // angle left to turn
    FP timer_;
    FP duration_;
    FP speed_;
    FP targetAngle_;
};

} // namespace battle
