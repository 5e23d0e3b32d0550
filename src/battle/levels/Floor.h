// The parts of a run's layout: rooms on floors, and floors on the main path or in rifts.
#pragma once

#include "base/Object.h"
#include "base/TypeInfo.h"
#include "battle/Names.h"
#include "battle/rundata/StuffProto.h"

#include <cstdint>
#include <vector>

namespace config {
struct FloorDefine;
struct RiftDefine;
} // namespace config

namespace battle {

class RoomInfo final : public Object {
public:
    int32_t RoomID = 0;
    int32_t RoomTypeID = 0;
    std::vector<StuffProto> Goods; // distributed to the monsters as drops
    int32_t RoomRandomSeed = 0;
    int32_t EventRandomSeed = 0;
    int32_t DiceRandomInitSeed = 0;
    int32_t DiceRandomDecrease = 0;

    RoomInfo() = default;
    RoomInfo(int32_t roomID, int32_t roomTypeID) : RoomID(roomID), RoomTypeID(roomTypeID) {}

    Maybe<const RoomDefine> Define() const;
    // Returns a different seed on each call.
    int32_t GetDiceRandomSeed();

    static std::span<const FieldInfo> DescribeFields();
};

class Floor final : public Object {
public:
    int32_t OverrideDifficulty = -1;     // for all its rooms; -1: not overridden
    int32_t FloorID = 0;                 // for a rift's floor: the id of the main-path floor where the rift starts
    int32_t BaseRiftID = 0;              // 0 on the main path
    std::vector<Ref<RoomInfo>> RoomList; // the first one is played
    std::vector<int32_t> RiftList;       // rifts that can be entered from here

    Floor() = default;
    explicit Floor(int32_t floorID, int32_t baseRiftID = 0) : FloorID(floorID), BaseRiftID(baseRiftID) {}

    Maybe<const FloorDefine> FloorDef() const;
    // Ignored if the floor is full.
    void AddRoom(Ref<RoomInfo> roomInfo);
    bool HasFull() const;
    int32_t GetRoomNum() const { return static_cast<int32_t>(RoomList.size()); }
    int32_t GetRoomIDByIndex(int32_t index) const { return GetRoomByIndex(index)->RoomID; }
    Ref<RoomInfo> GetRoomByIndex(int32_t index) const;
    // Depends on the first player's world level, so that all clients of a run get the same monsters.
    int32_t Difficulty() const;

    static std::span<const FieldInfo> DescribeFields();
};

class Rift final : public Object {
public:
    int32_t RiftID = 0;
    std::vector<Ref<Floor>> FloorList;

    Rift() = default;
    explicit Rift(int32_t riftID) : RiftID(riftID) {}

    Maybe<const RiftDefine> Define() const;

    static std::span<const FieldInfo> DescribeFields();
};

} // namespace battle
