// Shared functions for a player's followers (attendants and retinue): spawn positions and room events.
#pragma once

#include "base/math/FPVector3.h"
#include "battle/Names.h"

#include <vector>

namespace config {
enum class RoomCollection : int32_t;
enum class RoomSize : int32_t;
} // namespace config

namespace battle {

// Returns the radius that a creature of this role needs.
FP RadiusOfRole(int32_t roleID);
// Returns a position near the player for each radius.
std::vector<FPVector3> FindSummonPoints(const PlayerCreature& player, const std::vector<FP>& radiusList);
void RaiseEnterNewRoom(BattleCreature& creature, RoomCollection roomCollection, RoomSize roomSize);

} // namespace battle
