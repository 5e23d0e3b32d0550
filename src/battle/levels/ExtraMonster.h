// A monster that joins a room's fight beside those of its waves.
#pragma once

#include "base/Object.h"
#include "battle/Names.h"

namespace base {
struct FPVector3;
}

namespace battle {

// None when the role can't be made. A key monster must die before the room is cleared.
Maybe<MonsterCreature> CreateExtraMonster(int32_t roleID, const FPVector3& position, bool isKeyMonster);

} // namespace battle
