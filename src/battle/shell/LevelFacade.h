// The client's queries about the current level, and one command.
#pragma once

#include "base/Delegate.h"
#include "base/Object.h"
#include "battle/Names.h"
#include "battle/levels/RoomTopologyLocation.h"
#include "battle/rundata/BattleKeyData.h"
#include "battle/rundata/StuffProto.h"

#include <cstdint>
#include <vector>

namespace config {
enum class PlayMode : int32_t;
}
namespace engine {
class GridMap2D;
}

namespace battle {

struct MapData;

class LevelFacade {
public:
    // Return false, null or -1 without a battle.
    bool IsInfiniteMode() const;
    bool IsNoDice() const;
    bool IsStoryForbidden() const;
    bool IsLastFloorAndAllBossDead() const;
    // Other monsters may live longer than the last boss.
    bool HasWonLastFight() const;
    Maybe<IRoomInfo> GetCurrentRoomInfo() const;
    Maybe<const Mode> GetMode() const;
    Maybe<const MapData> GetMapData() const;
    Maybe<const GridMap2D> GetGridMap() const;
    std::vector<StuffProto> GetDroppedStuffListByPassedFloorIndex() const;
    int32_t GetPassFloorIndex() const;
    BattleKeyData GetKeyData() const;

    // Throw NullReferenceException without a battle.
    PlayMode GetPlayMode() const;
    bool IsNextFinalBossRoom() const;
    bool IsLevelPass() const;
    int32_t GetPassedFloorID() const; // from 1
    int32_t GetLeftRoomCount() const;
    bool IsAllMonsterCleared() const;
    bool HasBoss() const;
    bool HasChallengeDone() const;
    bool ShouldPlayStoryWhenEnterRoom(const IRoomInfo* room) const;

    void EnterFloor(const RoomTopologyLocation& location, bool hasDoneWaves, Action onFailure = {}) const;
};

} // namespace battle
