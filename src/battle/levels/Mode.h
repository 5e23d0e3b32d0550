// The layout of a run: the main path of floors, the rifts that branch off, and the rooms of each floor. It is generated
// before the battle (RoguelikeGenerator), serialised as JSON, and determines the order of rooms.
#pragma once

#include "battle/levels/Floor.h"
#include "battle/levels/RoomTopologyLocation.h"
#include "config/enums/RoomCollection.h"
#include "config/records/Int32Range.h"

#include <string_view>

namespace config {
struct InfiniteModeDefine;
struct ModeDefine;
} // namespace config

namespace battle {

class Mode final : public Object {
public:
    int32_t ModeID = 0;
    std::vector<Ref<Floor>> FloorList; // a floor may occur twice, see FillLastFloorAt
    std::vector<Ref<Rift>> RiftList;
    int64_t Seed = 0;
    int32_t PassedFloorID = 0; // the floor that the player had passed when the layout was generated

    // The candidates for a rift, and the range of main-path floors (from 1) where it may start.
    struct RiftSetRaw {
        std::vector<int32_t> RiftSet;
        std::vector<int32_t> RiftWeight;
        Int32Range RiftFloor;
    };

    // Parses a layout from a peer, a recording or a snapshot. Throws FormatException if it can't be played.
    static Ref<Mode> FromJson(std::string_view json);

    Maybe<const config::ModeDefine> ModeDefine() const;
    std::vector<RiftSetRaw> GetRiftSetList() const;
    bool DoesRiftExistInList(int32_t riftID) const;

    Ref<Floor> LocateFloor(const RoomTopologyLocation& location) const;
    Ref<Floor> GetFloorByIndex(int32_t index) const;
    Ref<Rift> FindRift(int32_t riftID) const;
    std::vector<std::vector<int32_t>> GetRooms() const;
    std::vector<StuffProto> GetDroppedStuffListByPassedFloorIndex(int32_t floorIndex) const;
    // Also puts the run's last floor at this index, with another difficulty.
    void FillLastFloorAt(int32_t floorIndex, int32_t overrideDifficulty);
    int32_t GetRiftFloorCount(int32_t riftID) const;

    // `infiniteModeDef` is null unless the run is endless.
    bool IsLastFloorInCertainPath(const RoomTopologyLocation& location,
                                  const InfiniteModeDefine* infiniteModeDef) const;
    RoomTopologyLocation FindNextLocation(const RoomTopologyLocation& fromLocation,
                                          const InfiniteModeDefine* infiniteModeDef) const;
    // Returns true if clearing this floor completes the level.
    bool IsPassableFloor(const RoomTopologyLocation& location, const InfiniteModeDefine* infiniteModeDef) const;
    // Returns true if a rift's floor has an exit.
    bool HasExit(const RoomTopologyLocation& location, const InfiniteModeDefine* infiniteModeDef) const;
    // Returns true if there is a previous location. Check it before calling FindPrevLocation.
    bool HasWayTo(const RoomTopologyLocation& location) const;
    RoomTopologyLocation FindPrevLocation(const RoomTopologyLocation& fromLocation) const;
    bool FindPrev(int32_t targetRiftID, int32_t curRiftID, int32_t& prevRiftID, int32_t& prevRiftFloorIndex) const;

    // Appends the kinds of rooms that are removed in this loop of an endless run.
    static void FillRemoveCollectionList(const InfiniteModeDefine& infiniteModeDef, int32_t cycle,
                                         std::vector<RoomCollection>& removedCollection);

    static std::span<const FieldInfo> DescribeFields();

private:
    bool FindPrev(int32_t targetRiftID, int32_t curRiftID, int32_t& prevRiftID, int32_t& prevRiftFloorIndex,
                  std::vector<int32_t>& searched) const;
};

} // namespace battle
