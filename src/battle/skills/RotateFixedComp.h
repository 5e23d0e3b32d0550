// Turns a creature by an angle. It is disabled when that is done.
#pragma once

#include "base/NotBuilt.h"
#include "battle/Names.h"
#include "engine/core/Actor.h"

namespace battle {

class RotateFixedComp final : public Component {
public:
    static Maybe<RotateFixedComp> Get(Actor* actor) {
        const Maybe<RotateFixedComp> known = actor->GetComponent<RotateFixedComp>();
        return known ? known : actor->AddComponent<RotateFixedComp>();
    }
    void Go(FP /*angle*/, FP /*angularSpeed*/) {
        NotBuilt("RotateFixedComp.Go");
        SetEnabled(false);
    }
};

} // namespace battle
