// Generates the monsters of a room from its wave data. Each entry gets its fixed monsters, then random ones within its
// budget, and elites until the room costs enough.
#pragma once

#include "base/Delegate.h"
#include "battle/levels/RoomSpawn.h"

namespace config {
enum class Race : int32_t;
}
namespace engine {
class GridMap2D;
}

namespace battle {

struct MapData;
struct MonsterGroup;
struct WaveData;

struct SpawnRequest {
    const std::vector<Race>* appearRaces = nullptr; // the allowed races; null for all
    const GridMap2D& gridMap;
    const MapData& mapData;
    const std::vector<WaveData>& waveList;
    FP difficulty;
    FP totalCost; // minimum cost of the whole plan; 0 for none
    FP startCost; // factor for the budget of each entry
    bool findWorldPosition = true;
    Delegate<Maybe<const MonsterGroup>(int32_t groupID)> getMonsterGroup;
    Delegate<bool(int32_t roleID)> isBossUnlock; // empty if all are unlocked
};

class SpawnGenerator {
public:
    static std::unique_ptr<RoomSpawn> Generate(const SpawnRequest& request);
};

} // namespace battle
