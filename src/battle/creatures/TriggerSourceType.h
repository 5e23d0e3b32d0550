// The source of a trigger or an affix.
#pragma once

#include "base/Enum.h"
#include "battle/Names.h"

namespace battle {

// The numbers are fixed explicitly and skip 8 and 9, so a new source needs a number of its own and
// doesn't shift the others.
enum class TriggerSourceType : int32_t {
    None = 0,
    Weapon = 1,
    Relic = 2,
    Buff = 3,
    Event = 4,
    RoomChallenge = 5,
    GameplayRacing = 6,
    Trigger = 7,
    Role = 10,
    LevelChallenge = 11,
    SmashStone = 12,
    SpecialStone = 13,
    BehaviorTree = 14,
    RoleExternal = 15,
    Retinue = 16,
};
// Repeats the names above, so both lists change together.
BASE_ENUM(TriggerSourceType, None, Weapon, Relic, Buff, Event, RoomChallenge, GameplayRacing, Trigger, Role,
          LevelChallenge, SmashStone, SpecialStone, BehaviorTree, RoleExternal, Retinue)

} // namespace battle
