// Turns an actor at a constant speed for a while.
#pragma once

#include "base/NotBuilt.h"
#include "battle/Names.h"
#include "engine/core/Actor.h"

namespace battle {

class ConstantSpeedRotate final : public Component {
public:
    static Maybe<ConstantSpeedRotate> Get(Actor* actor) {
        const Maybe<ConstantSpeedRotate> known = actor->GetComponent<ConstantSpeedRotate>();
        return known ? known : actor->AddComponent<ConstantSpeedRotate>();
    }
    // -1: no certain angle at the end.
    void Go(FP /*speed*/, FP /*duration*/, int32_t /*targetAngle*/) { NotBuilt("ConstantSpeedRotate.Go"); }
};

} // namespace battle
