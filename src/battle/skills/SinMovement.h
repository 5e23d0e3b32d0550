// Moves straight on along a sine wave. Go takes the direction; the arguments are the wave's amplitude and frequency. It
// runs until it is destroyed.
#pragma once

#include "battle/Names.h"
#include "engine/movement/Movement.h"

namespace battle {

class SinMovement final : public Movement {
public:
    void Go(const FPVector3& vector, const FPVector3& arguments, Transform* target,
            const FPVector3& extension) override;
    void OnTick(FP deltaTime) override;

private:
    FP liveTime_;
    FPVector3 initVector_;
    FPVector3 tanVector_; // sideways direction
    FPVector3 initPos_;
    FP a_;
    FP b_;
};

} // namespace battle
