// For developers: logs the monsters of a room, wave by wave.
#pragma once

namespace battle {
struct RoomSpawn;
}

namespace client {

void PrintSpawnInfo(const battle::RoomSpawn* spawn);

} // namespace client
