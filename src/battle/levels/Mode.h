// The layout of a run: the main path of floors, the rifts that lead away from it, and the rooms on every floor. It is
// made before the fight (RoguelikeGenerator), travels as JSON, and answers where the next room lies.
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
    std::vector<Ref<Floor>> FloorList; // one floor may stand at two places, see FillLastFloorAt
    std::vector<Ref<Rift>> RiftList;
    int64_t Seed = 0;
    int32_t PassedFloorID = 0; // which the player had passed when the layout was made

    // Candidates for one rift, and the places on the main path (from 1) where it may begin.
    struct RiftSetRaw {
        std::vector<int32_t> RiftSet;
        std::vector<int32_t> RiftWeight;
        Int32Range RiftFloor;
    };

    // A layout from outside (a peer, a record, a snapshot). Throws FormatException when it can't be played.
    static Ref<Mode> FromJson(std::string_view json);

    Maybe<const config::ModeDefine> ModeDefine() const;
    std::vector<RiftSetRaw> GetRiftSetList() const;
    bool DoesRiftExistInList(int32_t riftID) const;

    Ref<Floor> LocateFloor(const RoomTopologyLocation& location) const;
    Ref<Floor> GetFloorByIndex(int32_t index) const;
    Ref<Rift> FindRift(int32_t riftID) const;
    std::vector<std::vector<int32_t>> GetRooms() const;
    std::vector<StuffProto> GetDroppedStuffListByPassedFloorIndex(int32_t floorIndex) const;
    // The run ends with the same floor here as at its last place.
    void FillLastFloorAt(int32_t floorIndex, int32_t overrideDifficulty);
    int32_t GetRiftFloorCount(int32_t riftID) const;

    // `infiniteModeDef` is that of an endless run, none for all others.
    bool IsLastFloorInCertainPath(const RoomTopologyLocation& location,
                                  const InfiniteModeDefine* infiniteModeDef) const;
    RoomTopologyLocation FindNextLocation(const RoomTopologyLocation& fromLocation,
                                          const InfiniteModeDefine* infiniteModeDef) const;
    // Whether clearing this floor completes the level.
    bool IsPassableFloor(const RoomTopologyLocation& location, const InfiniteModeDefine* infiniteModeDef) const;
    // Whether a rift's floor shows a way back.
    bool HasExit(const RoomTopologyLocation& location, const InfiniteModeDefine* infiniteModeDef) const;
    // Whether there is a location before it, which FindPrevLocation needs.
    bool HasWayTo(const RoomTopologyLocation& location) const;
    RoomTopologyLocation FindPrevLocation(const RoomTopologyLocation& fromLocation) const;
    bool FindPrev(int32_t targetRiftID, int32_t curRiftID, int32_t& prevRiftID, int32_t& prevRiftFloorIndex) const;

    // The kinds of rooms that are gone in this loop of an endless run.
    static void FillRemoveCollectionList(const InfiniteModeDefine& infiniteModeDef, int32_t cycle,
                                         std::vector<RoomCollection>& removedCollection);

    static std::span<const FieldInfo> DescribeFields();

private:
    bool FindPrev(int32_t targetRiftID, int32_t curRiftID, int32_t& prevRiftID, int32_t& prevRiftFloorIndex,
                  std::vector<int32_t>& searched) const;
};

} // namespace battle
