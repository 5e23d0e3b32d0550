// The engine's interface to creatures. The battle's creature component derives from it; get it with
// actor->GetComponent<ICreature>().
#pragma once

#include "engine/core/Component.h"

#include <cstdint>

namespace engine {

// Where a creature can end a movement: flags, or -1 for all.
struct MoveCrossType {
    static constexpr int32_t Creature = 1;
    static constexpr int32_t Pit = 2;
    static constexpr int32_t Parapet = 4;
    static constexpr int32_t Wall = 8;
    static constexpr int32_t Border = 16;
};

class ICreature : public Component {
public:
    virtual int32_t GetMovementEndType() const = 0;
};

} // namespace engine
