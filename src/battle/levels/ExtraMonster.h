// Adds a monster to a room's fight that isn't part of a wave.
#pragma once

#include "base/Object.h"
#include "battle/Names.h"

namespace base {
struct FPVector3;
}

namespace battle {

// Returns null if the role can't be created. The room isn't cleared until all key monsters are dead.
Maybe<MonsterCreature> CreateExtraMonster(int32_t roleID, const FPVector3& position, bool isKeyMonster);

} // namespace battle
