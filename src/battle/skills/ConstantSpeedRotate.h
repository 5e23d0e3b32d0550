// Turns an actor at a constant speed for a while.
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
    // Degrees a second, and the angle that it looks at in the end. Without one it turns for as long as it takes.
    void Go(FP speed, FP duration, int32_t targetAngle);
    void Destroy() { actor->DestroyComponent(this); }

    void OnTick(FP deltaTime) override;

private:
    void Turn(FP angle);

    FP totalAngle_; // still to turn
    FP timer_;
    FP duration_;
    FP speed_;
    FP targetAngle_;
};

} // namespace battle
