// A room, for the client.
#pragma once

#include "battle/levels/RoomTopologyLocation.h"

namespace config {
struct FloorDefine;
struct RoomTypeDefine;
} // namespace config
namespace engine {
class GridMap2D;
}

namespace battle {

struct MapData;
struct RoomData;

class IRoomInfo {
public:
    // Virtual, so that deleting a room through this interface runs the destructor of the actual
    // class.
    virtual ~IRoomInfo() = default;
    // The Maybe results can be null and need a check, whereas the two methods that return
    // references have to deliver an object.
    virtual Maybe<const GridMap2D> Map() const = 0;
    virtual Maybe<const RoomDefine> ExtRoomDef() const = 0;
    virtual Maybe<const RoomTypeDefine> RoomTypeDef() const = 0;
    virtual Maybe<const RoomData> InrRoomDef() const = 0;
    virtual Maybe<const FloorDefine> FloorDef() const = 0;
    // The type needs its namespace here, because the method of the same name hides it within the
    // class.
    virtual const battle::MapData& MapData() const = 0;
    virtual const RoomTopologyLocation& Location() const = 0;
    virtual bool HasLivePlayerWhenMonsterClear() const = 0;

    virtual bool IsCurrentRoomBattle() const = 0;
    virtual bool IsDroppedBP() const = 0;
    virtual bool HasKeyMonsterNotKilled() const = 0;
    virtual int32_t GetInfiniteFloor() const = 0;
    virtual bool IsCurrentRoomPasssed() const = 0;
};

} // namespace battle
