// What the followers of a player have in common, attendants and retinue: where they come, and what they learn.
#pragma once

#include "base/math/FPVector3.h"
#include "battle/Names.h"

#include <vector>

namespace config {
enum class RoomCollection : int32_t;
enum class RoomSize : int32_t;
} // namespace config

namespace battle {

// The radius that a creature of the role needs to stand.
FP RadiusOfRole(int32_t roleID);
// A place near the player for each radius.
std::vector<FPVector3> FindSummonPoints(const PlayerCreature& player, const std::vector<FP>& radiusList);
void RaiseEnterNewRoom(BattleCreature& creature, RoomCollection roomCollection, RoomSize roomSize);

} // namespace battle
