// Turns the waves of a room's data into monsters: for each entry those that always come, then others by chance for what
// the entry may cost, and elites until the room costs enough.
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
    const std::vector<Race>* appearRaces = nullptr; // that may come; none: all
    const GridMap2D& gridMap;
    const MapData& mapData;
    const std::vector<WaveData>& waveList;
    FP difficulty;
    FP totalCost; // that the whole plan must reach; 0 where it doesn't matter
    FP startCost; // multiplies what an entry may cost
    bool findWorldPosition = true;
    Delegate<Maybe<const MonsterGroup>(int32_t groupID)> getMonsterGroup;
    Delegate<bool(int32_t roleID)> isBossUnlock; // none: all are
};

class SpawnGenerator {
public:
    static std::unique_ptr<RoomSpawn> Generate(const SpawnRequest& request);
};

} // namespace battle
