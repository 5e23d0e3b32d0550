// Flies straight on in waves. Go takes the direction, and as arguments how far the waves reach to the sides and how
// close they follow one another. It goes on until its owner ends it.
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
    FPVector3 tanVector_; // to the side
    FPVector3 initPos_;
    FP a_;
    FP b_;
};

} // namespace battle
