// Who comes into a room, and when.
#pragma once

#include "base/NotBuilt.h"
#include "base/Object.h"
#include "base/math/FP.h"
#include "battle/Names.h"

namespace battle {

enum class HeroStatus : int32_t;

class RoomSpawning final : public Object {
public:
    // What a creature leaves to a player.
    int32_t DropSilver(int32_t /*playerIndex*/, FP /*costValue*/) { return NotBuilt("RoomSpawning.DropSilver"); }
    void SpawnPlayers(bool /*riseRoomCleanedEvent*/, HeroStatus) { NotBuilt("RoomSpawning.SpawnPlayers"); }
};

} // namespace battle
