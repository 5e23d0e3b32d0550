// The room that is played.
#pragma once

#include <string>
#include <vector>
#include "base/Delegate.h"
#include "base/NotBuilt.h"
#include "base/math/FPVector3.h"
#include "battle/levels/MapData.h"
#include "battle/levels/RoomSpawning.h"
#include "battle/levels/RoomTopologyLocation.h"
#include "engine/navigation/GridMap2D.h"

namespace config {
struct FloorDefine;
struct RoomTypeDefine;
} // namespace config
namespace engine {
class Transform;
}

namespace battle {

class Room final : public Object {
public:
    RoomTopologyLocation location;
    const RoomDefine* extRoomDef = nullptr;
    const RoomTypeDefine* roomTypeDef = nullptr;
    Ref<GridMap2D> map;
    MapData mapData{0, 0}; // of its scene
    Ref<RoomSpawning> roomSpawning = Make<RoomSpawning>();

    const FloorDefine* floorDef = nullptr;
    bool playBossDead = false; // the death of its boss was shown
    int32_t waveIndex = 0;

    bool IsLastRoom() const { return NotBuilt("Room.IsLastRoom"); } // of the floor
    FPVector3 GetGatePosition() const { return NotBuilt("Room.GetGatePosition"); }
    // Counters by name, for all trees in it.
    void AddFlag(const std::string&, int32_t) { NotBuilt("Room.AddFlag"); }
    void RemoveFlag(const std::string&, int32_t) { NotBuilt("Room.RemoveFlag"); }
    bool HasFlag(const std::string&, int32_t) const { return NotBuilt("Room.HasFlag"); }
    void ClearFlags(const std::vector<std::string>& /*whiteList*/) { NotBuilt("Room.ClearFlags"); }
    // Its boss turns into another one.
    void BossExtend(int32_t /*roleID*/, const Action& /*done*/) { NotBuilt("Room.BossExtend"); }
    bool HasKeyMonsterNotKilled() const { return NotBuilt("Room.HasKeyMonsterNotKilled"); }
    bool IsCurrentRoomBattle() const { return NotBuilt("Room.IsCurrentRoomBattle"); }
    int32_t GetSumSilver() const { return NotBuilt("Room.GetSumSilver"); }
    void SetAtEntrancePos(Transform*) const { NotBuilt("Room.SetAtEntrancePos"); }
};

} // namespace battle
