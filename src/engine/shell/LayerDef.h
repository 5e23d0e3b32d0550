// The physics layers of a battle, and related enumerations for obstacles. A mask has bit n set for layer n.
#pragma once

#include "base/Enum.h"

#include <cstdint>

namespace engine {

struct LayerDef {
    static constexpr int32_t Default = 0;
    static constexpr int32_t TransparentFX = 1;
    static constexpr int32_t UI = 5;
    static constexpr int32_t Ground = 9;
    static constexpr int32_t BattleActor = 11;
    static constexpr int32_t Floor = 13;
    static constexpr int32_t Pit = 16;
    static constexpr int32_t Parapet = 17;
    static constexpr int32_t Wall = 18;
    static constexpr int32_t Border = 19;
    static constexpr int32_t Death = 20;
    static constexpr int32_t Portal = 21;
};

// The type of a body as an obstacle; also the index of the flag that lets a body cross such obstacles.
enum class BlockType : int32_t { Nothing, Creature, Pit, Parapet, Wall, Border };
BASE_ENUM(BlockType, Nothing, Creature, Pit, Parapet, Wall, Border)

// What a mover can cross or stand on.
enum class CrossType : int32_t { Ground, Pit, Parapet, Wall, Border };
BASE_ENUM(CrossType, Ground, Pit, Parapet, Wall, Border)

} // namespace engine
