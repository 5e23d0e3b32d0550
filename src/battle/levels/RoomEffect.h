// An effect that repeats in a room, cast by an invisible creature.
#pragma once

#include "base/math/FP.h"
#include "battle/Names.h"

namespace config {
struct RoomEffectDefine;
}

namespace battle {

class RoomEffect {
public:
    explicit RoomEffect(const RoomEffectDefine& define);
    void Run(FP deltaTime);

private:
    const RoomEffectDefine& define_;
    FP timer_;
};

} // namespace battle
