// The room that is played.
#pragma once

#include "base/NotBuilt.h"
#include "battle/levels/MapData.h"
#include "battle/levels/RoomSpawning.h"
#include "battle/levels/RoomTopologyLocation.h"
#include "engine/navigation/GridMap2D.h"

namespace config {
struct RoomTypeDefine;
}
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

    bool IsCurrentRoomBattle() const { return NotBuilt("Room.IsCurrentRoomBattle"); }
    int32_t GetSumSilver() const { return NotBuilt("Room.GetSumSilver"); }
    void SetAtEntrancePos(Transform*) const { NotBuilt("Room.SetAtEntrancePos"); }
};

} // namespace battle
