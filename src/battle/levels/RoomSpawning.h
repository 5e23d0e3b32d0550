// Who comes into a room, and when.
#pragma once

#include "base/NotBuilt.h"
#include "base/Object.h"
#include "battle/Names.h"

namespace battle {

enum class HeroStatus : int32_t;

class RoomSpawning final : public Object {
public:
    void SpawnPlayers(bool /*riseRoomCleanedEvent*/, HeroStatus) { NotBuilt("RoomSpawning.SpawnPlayers"); }
};

} // namespace battle
