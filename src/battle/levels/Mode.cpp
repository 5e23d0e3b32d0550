/*
 * Models a run as a main path of floors plus rifts, side paths that branch off from floors, and
 * answers where a location leads, where it came from and whether it ends a path. A run read from
 * JSON is checked first, because later lookups dereference rifts and the last floor without
 * testing them. The next location comes from stepping the indexes; an endless run also wraps into
 * the next cycle and skips removed collections. The previous location may need a search through
 * the rifts.
 */
#include "battle/levels/Mode.h"

#include "base/Json.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/TableLimit.h"
#include "config/Config.h"
#include "config/records/InfiniteModeDefine.h"
#include "config/records/ModeDefine.h"
#include "config/records/RiftDefine.h"
#include "config/records/RoomTypeDefine.h"

#include <algorithm>

namespace battle {

namespace {

// Pointers to the three members that make up one numbered rift column, so that separately named
// columns can be walked in a loop.
struct RiftColumns {
    config::List<int32_t> config::ModeDefine::*RiftSet;
    config::List<int32_t> config::ModeDefine::*RiftWeight;
    Maybe<const Int32Range> config::ModeDefine::*RiftFloor;
};
#define RIFT_COLUMNS(number) \
    {&config::ModeDefine::RiftSet##number, &config::ModeDefine::RiftWeight##number, \
     &config::ModeDefine::RiftFloor##number},
constexpr RiftColumns allRiftColumns[] = {BASE_FOR_EACH(RIFT_COLUMNS, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15,
                                                        16, 17, 18, 19, 20, 21, 22, 23, 24, 25, 26, 27, 28, 29, 30)};
#undef RIFT_COLUMNS

constexpr config::List<RoomCollection> InfiniteModeDefine::*removedByLoop[] = {
    &InfiniteModeDefine::Loop1DeleteRoomCollection, &InfiniteModeDefine::Loop2DeleteRoomCollection,
    &InfiniteModeDefine::Loop3DeleteRoomCollection, &InfiniteModeDefine::Loop4DeleteRoomCollection,
    &InfiniteModeDefine::Loop5DeleteRoomCollection};

// Returns the default if the floor has no room of a known type.
RoomCollection CollectionOf(const Floor& floor) {
    if (floor.RoomList.empty()) return {};
    const auto roomType = ConfigData().GetRoomTypeByID(floor.RoomList.front()->RoomTypeID);
    return roomType ? roomType->RoomCollection : RoomCollection{};
}

void Check(bool isSound, std::string_view fault) {
    if (!isSound) throw FormatException("This run can't be played: it has " + std::string(fault) + ".");
}

void CheckRoom(const RoomInfo* room) {
    Check(room && room->Define() && ConfigData().GetRoomTypeByID(room->RoomTypeID), "an unknown room");
    Check(room->Goods.size() <= MostOfAKind, "too many goods");
    for (const StuffProto& goods : room->Goods) Check(goods.Num >= 0, "less than nothing among its goods");
}

void CheckFloors(const Mode& mode, const std::vector<Ref<Floor>>& floors) {
    Check(floors.size() <= MostOfAKind, "too many floors");
    for (const auto& floor : floors) {
        Check(floor && floor->FloorDef(), "an unknown floor");
        Check(!floor->RoomList.empty(), "a floor without rooms");
        for (const auto& room : floor->RoomList) CheckRoom(room.Get());
        // One count covers two cases: an unknown rift and a rift without floors both give 0.
        for (const int32_t riftID : floor->RiftList) Check(mode.GetRiftFloorCount(riftID) > 0, "a way to nowhere");
    }
}

} // namespace

// A failed check throws a FormatException. In the returned mode, floors with the last floor's id
// are the same object as the last: ids 11, 15, 12, 15 make index 1 share index 3. IsPassableFloor
// compares pointers and depends on this.
Ref<Mode> Mode::FromJson(std::string_view json) {
    auto mode = Make<Mode>();
    ReadJson(*mode, Json::Parse(json));
    Check(static_cast<bool>(mode->ModeDefine()), "an unknown mode");
    Check(!mode->FloorList.empty(), "no floors");
    Check(mode->RiftList.size() <= MostOfAKind, "too many rifts");
    // Must precede CheckFloors, which calls FindRift, and that dereferences the rifts in the list
    // until one matches.
    for (const auto& rift : mode->RiftList) Check(rift && rift->Define(), "an unknown rift");
    CheckFloors(*mode, mode->FloorList);
    for (const auto& rift : mode->RiftList) CheckFloors(*mode, rift->FloorList);
    // JSON can't express that a floor is used twice (FillLastFloorAt), but floor ids are unique.
    for (auto& floor : mode->FloorList)
        if (floor->FloorID == mode->FloorList.back()->FloorID) floor = mode->FloorList.back();
    return mode;
}

Maybe<const config::ModeDefine> Mode::ModeDefine() const {
    return ConfigData().GetModeByID(ModeID);
}

std::vector<Mode::RiftSetRaw> Mode::GetRiftSetList() const {
    std::vector<RiftSetRaw> list;
    const auto define = ModeDefine();
    if (!define) return list;
    for (const RiftColumns& columns : allRiftColumns) {
        const auto& riftSet = define.Get()->*columns.RiftSet;
        const auto& riftWeight = define.Get()->*columns.RiftWeight;
        // Each rift needs a weight of its own, so a column with lists of unequal length is left
        // out; DoesRiftExistInList applies the same rule.
        if (riftSet.empty() || riftSet.size() != riftWeight.size()) continue;
        const auto riftFloor = define.Get()->*columns.RiftFloor;
        list.push_back({{riftSet.begin(), riftSet.end()},
                        {riftWeight.begin(), riftWeight.end()},
                        riftFloor ? *riftFloor : Int32Range()});
    }
    return list;
}

bool Mode::DoesRiftExistInList(int32_t riftID) const {
    const auto define = ModeDefine();
    return define && std::ranges::any_of(allRiftColumns, [&](const RiftColumns& columns) {
               const auto& riftSet = define.Get()->*columns.RiftSet;
               return riftSet.size() == (define.Get()->*columns.RiftWeight).size() && riftSet.Contains(riftID);
           });
}

Ref<Floor> Mode::LocateFloor(const RoomTopologyLocation& location) const {
    if (location.IsInMainPath()) return GetFloorByIndex(location.mainPathFloorIndex);
    const auto rift = FindRift(location.riftID);
    // A negative index becomes a huge unsigned number, so one comparison refuses both ends of the
    // range, as in GetFloorByIndex.
    if (!rift || static_cast<size_t>(location.riftFloorIndex) >= rift->FloorList.size()) return nullptr;
    return rift->FloorList[static_cast<size_t>(location.riftFloorIndex)];
}

Ref<Floor> Mode::GetFloorByIndex(int32_t index) const {
    return static_cast<size_t>(index) < FloorList.size() ? FloorList[static_cast<size_t>(index)] : nullptr;
}

Ref<Rift> Mode::FindRift(int32_t riftID) const {
    const auto found = std::ranges::find_if(RiftList, [&](const auto& rift) { return rift->RiftID == riftID; });
    return found == RiftList.end() ? nullptr : *found;
}

std::vector<std::vector<int32_t>> Mode::GetRooms() const {
    std::vector<std::vector<int32_t>> rooms;
    for (const auto& floor : FloorList) {
        auto& ids = rooms.emplace_back();
        for (const auto& room : floor->RoomList) ids.push_back(room->RoomID);
    }
    return rooms;
}

std::vector<StuffProto> Mode::GetDroppedStuffListByPassedFloorIndex(int32_t floorIndex) const {
    std::vector<StuffProto> goods;
    // The passed floor counts too: index 2 gathers from floors 0, 1 and 2. An index past the end
    // stops at the last floor, and a negative one yields nothing.
    for (int32_t i = 0; i <= floorIndex; i++) {
        const auto floor = GetFloorByIndex(i);
        if (!floor) break;
        if (floor->RoomList.empty()) continue;
        const auto& ofRoom = floor->RoomList.front()->Goods;
        goods.insert(goods.end(), ofRoom.begin(), ofRoom.end());
    }
    return goods;
}

void Mode::FillLastFloorAt(int32_t floorIndex, int32_t overrideDifficulty) {
    if (static_cast<size_t>(floorIndex) >= FloorList.size()) ThrowOutOfRange(floorIndex, FloorList.size());
    const Ref<Floor> last = FloorList.back();
    // Shares the object instead of copying it, so the difficulty set below holds at both
    // positions. The number of floors stays the same.
    FloorList[static_cast<size_t>(floorIndex)] = last;
    last->OverrideDifficulty = overrideDifficulty;
}

int32_t Mode::GetRiftFloorCount(int32_t riftID) const {
    const auto rift = FindRift(riftID);
    return rift ? static_cast<int32_t>(rift->FloorList.size()) : 0;
}

bool Mode::IsLastFloorInCertainPath(const RoomTopologyLocation& location,
                                    const InfiniteModeDefine* infiniteModeDef) const {
    if (!location.IsInMainPath()) return location.riftFloorIndex + 1 == GetRiftFloorCount(location.riftID);
    if (!infiniteModeDef) return location.mainPathFloorIndex + 1 == static_cast<int32_t>(FloorList.size());
    // The last floor is the one whose next move starts a new cycle; it may lie before the end of
    // the list if the floors after it are removed. With MaxLoopTimes 2, it doesn't count as last
    // in cycles 0 and 1, but does in cycle 2.
    return FindNextLocation(location, infiniteModeDef).Cycle > location.Cycle &&
           location.Cycle >= infiniteModeDef->MaxLoopTimes;
}

RoomTopologyLocation Mode::FindNextLocation(const RoomTopologyLocation& from,
                                            const InfiniteModeDefine* infiniteModeDef) const {
    if (!from.IsInMainPath()) return from.NextRiftFloor();
    if (!infiniteModeDef) return from.NextMainFloor();

    const auto count = static_cast<int32_t>(FloorList.size());
    std::vector<RoomCollection> removed;
    FillRemoveCollectionList(*infiniteModeDef, from.Cycle, removed);
    bool hasWrapped = false;
    // Takes count steps at most, the final one returning to the starting floor in the next cycle.
    // With 4 floors, from cycle 0 and index 3, step 1 gives index 4, which wraps and adds the
    // removals of cycle 1. If floor 0 is removed, step 2 gives 5 % 4, so the result is cycle 1,
    // index 1.
    for (int32_t i = 1; i <= count; i++) {
        const int32_t index = from.mainPathFloorIndex + i;
        if (index >= count && !hasWrapped) {
            hasWrapped = true;
            // Adding is enough, as the removals for a later cycle include those of the earlier
            // ones.
            FillRemoveCollectionList(*infiniteModeDef, from.Cycle + 1, removed);
        }
        const RoomCollection collection = CollectionOf(*FloorList[static_cast<size_t>(index % count)]);
        if (std::ranges::find(removed, collection) == removed.end())
            return {from.Cycle + hasWrapped, index % count, 0, 0};
    }
    GAME_ERROR("Can't find next room because of deleting rooms.");
    return from.NextRiftFloor();
}

bool Mode::IsPassableFloor(const RoomTopologyLocation& location, const InfiniteModeDefine* infiniteModeDef) const {
    if (!location.IsInMainPath()) {
        const auto rift = FindRift(location.riftID);
        return rift && rift->Define()->PassLevel && IsLastFloorInCertainPath(location, infiniteModeDef);
    }
    if (IsLastFloorInCertainPath(location, infiniteModeDef)) return true;
    // Before the final loop, even a floor shared with the last one doesn't win an endless run.
    if (infiniteModeDef && location.Cycle < infiniteModeDef->MaxLoopTimes) return false;
    const auto floor = GetFloorByIndex(location.mainPathFloorIndex);
    // Compares objects, not indexes: after FillLastFloorAt puts the last of 10 floors at index 3,
    // index 3 passes as well as index 9.
    return floor && floor == FloorList.back();
}

bool Mode::HasExit(const RoomTopologyLocation& location, const InfiniteModeDefine* infiniteModeDef) const {
    const auto rift = location.IsInMainPath() ? nullptr : FindRift(location.riftID);
    if (!rift) return false;
    const auto define = rift->Define();
    // ExitFloor counts from 1, the location from 0: index 2 is looked up as 3.
    if (define->ExitFloor.Contains(location.riftFloorIndex + 1)) return true;
    const auto floor = LocateFloor(location);
    // Otherwise just the end of a rift has an exit, provided that no further rift leads on from it
    // and clearing it doesn't win the level.
    return floor && floor->RiftList.empty() && IsLastFloorInCertainPath(location, infiniteModeDef) &&
           !define->PassLevel;
}

bool Mode::HasWayTo(const RoomTopologyLocation& location) const {
    if (location.IsInMainPath() || location.riftFloorIndex >= 1) return true;
    const auto floor = GetFloorByIndex(location.mainPathFloorIndex);
    int32_t riftID = 0, riftFloorIndex = 0;
    return floor && std::ranges::any_of(floor->RiftList, [&](int32_t candidate) {
               return FindPrev(location.riftID, candidate, riftID, riftFloorIndex);
           });
}

RoomTopologyLocation Mode::FindPrevLocation(const RoomTopologyLocation& from) const {
    if (from.IsInMainPath()) return from.PrevMainFloor();
    if (from.riftFloorIndex >= 1) return {from.Cycle, from.mainPathFloorIndex, from.riftID, from.riftFloorIndex - 1};
    if (const auto floor = GetFloorByIndex(from.mainPathFloorIndex)) {
        for (const int32_t candidate : floor->RiftList) {
            // Zeros stand for a place on the main path. FindPrev leaves them alone if the
            // candidate is the target itself: main floor 4 listing rift 7 makes {0, 4, 7, 0} lead
            // back to {0, 4, 0, 0}. If it lists rift 5 instead, whose floor 1 lists rift 7, the
            // answer is {0, 4, 5, 1}.
            int32_t riftID = 0, riftFloorIndex = 0;
            if (FindPrev(from.riftID, candidate, riftID, riftFloorIndex))
                return {from.Cycle, from.mainPathFloorIndex, riftID, riftFloorIndex};
        }
    }
    // Reached when no rift listed on the main floor leads to the target; HasWayTo returns false
    // for such a location.
    throw InvalidOperationException(Format("FindPrevLocation faild from {0}", from));
}

bool Mode::FindPrev(int32_t targetRiftID, int32_t curRiftID, int32_t& prevRiftID, int32_t& prevRiftFloorIndex) const {
    std::vector<int32_t> searched;
    return FindPrev(targetRiftID, curRiftID, prevRiftID, prevRiftFloorIndex, searched);
}

// `searched` prevents endless recursion, because rifts may form cycles.
bool Mode::FindPrev(int32_t targetRiftID, int32_t curRiftID, int32_t& prevRiftID, int32_t& prevRiftFloorIndex,
                    std::vector<int32_t>& searched) const {
    // A hit writes nothing, because the caller has already preset its outputs to the place that
    // lists this rift.
    if (targetRiftID == curRiftID) return true;
    const auto rift = FindRift(curRiftID);
    if (!rift || std::ranges::find(searched, curRiftID) != searched.end()) return false;
    searched.push_back(curRiftID);
    for (size_t i = 0; i < rift->FloorList.size(); i++) {
        for (const int32_t riftID : rift->FloorList[i]->RiftList) {
            // Preset to the current place, which is the answer if riftID is the target; a deeper
            // hit overwrites it. Separate locals keep failed branches from touching the outputs.
            int32_t innerRiftID = curRiftID;
            auto innerFloorIndex = static_cast<int32_t>(i);
            if (!FindPrev(targetRiftID, riftID, innerRiftID, innerFloorIndex, searched)) continue;
            prevRiftID = innerRiftID;
            prevRiftFloorIndex = innerFloorIndex;
            return true;
        }
    }
    return false;
}

// Adds the lists for loops 1 to cycle to what the vector already holds, without duplicates. Cycle
// 0 adds nothing. The loop number is capped at the five lists there are, so cycle 7 removes the
// same as cycle 5.
void Mode::FillRemoveCollectionList(const InfiniteModeDefine& infiniteModeDef, int32_t cycle,
                                    std::vector<RoomCollection>& removedCollection) {
    for (int32_t loop = 1; loop <= std::min<int32_t>(cycle, std::size(removedByLoop)); loop++)
        for (const RoomCollection collection : infiniteModeDef.*removedByLoop[loop - 1])
            if (std::ranges::find(removedCollection, collection) == removedCollection.end())
                removedCollection.push_back(collection);
}

std::span<const FieldInfo> Mode::DescribeFields() {
    using Self = Mode;
    // Static, because the returned span doesn't own the fields, so they must outlive the call.
    static const std::vector<FieldInfo> fields = {
        BASE_FOR_EACH(BASE_FIELD, ModeID, FloorList, RiftList, Seed, PassedFloorID)};
    return fields;
}

} // namespace battle
