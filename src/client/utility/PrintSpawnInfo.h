// For developers: the monsters of a room in the engine's log, wave by wave.
#pragma once

namespace battle {
struct RoomSpawn;
}

namespace client {

void PrintSpawnInfo(const battle::RoomSpawn* spawn);

} // namespace client
