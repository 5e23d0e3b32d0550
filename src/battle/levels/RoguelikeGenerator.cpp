/*
 * Builds the map of a run from the tables: a main path of floors, the rooms on them, and rifts,
 * which are side paths that branch off at certain floors. GenerateMode sets the seed, fills the
 * main path with rooms by type, draws the rifts, which are filled in the same way, and finally
 * puts in the guide rooms. Since the draws follow the seed, their order and number are part of the
 * result: moving one can change the map that a seed gives.
 */
#include "battle/levels/RoguelikeGenerator.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/TableLimit.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/shell/RandomWeightPool.h"
#include "config/Config.h"
#include "config/records/FloorDefine.h"
#include "config/records/ModeDefine.h"
#include "config/records/RiftDefine.h"
#include "config/records/RoomDefine.h"
#include "config/records/RoomTypeDefine.h"

#include <algorithm>

namespace battle {

namespace {

using Floors = std::vector<Ref<Floor>>;
using RoomPool = RandomWeightPool<Ref<RoomInfo>>;
using IntPool = RandomWeightPool<int32_t>;

bool Contains(const std::vector<int32_t>& list, int32_t value) {
    return std::ranges::find(list, value) != list.end();
}

// Returns the floor at a 1-based position, or null if the path doesn't have it, which table rows may request.
Ref<Floor> At(const Floors& floors, int32_t position) {
    // The lower bound is tested first, so a negative position never reaches the unsigned cast.
    // With five floors, 1 gives the first, 5 the last, and 0 or 6 null.
    return position >= 1 && static_cast<size_t>(position) <= floors.size() ? floors[static_cast<size_t>(position - 1)]
                                                                           : nullptr;
}

// Returns the existing positions from `first` to `last`.
std::vector<int32_t> Positions(const Floors& floors, int32_t first, int32_t last) {
    std::vector<int32_t> positions;
    // Clamps the range to the path: with five floors, 0 to 9 becomes 1 to 5, and a reversed range
    // gives an empty list. Callers can therefore use At on the results without a null test.
    for (int32_t position = std::max(1, first); position <= last && At(floors, position); position++)
        positions.push_back(position);
    return positions;
}

int32_t RoomNum(const Floor& floor) {
    return Limited(floor.FloorDef()->RoomNum);
}

// Returns the object it was given, so it can wrap the creation of a room. The seeds are drawn in
// the order listed.
Ref<RoomInfo> FillRandomSeed(Ref<RoomInfo> room) {
    for (int32_t RoomInfo::*seed : {&RoomInfo::RoomRandomSeed, &RoomInfo::EventRandomSeed,
                                    &RoomInfo::DiceRandomInitSeed, &RoomInfo::DiceRandomDecrease})
        room.Get()->*seed = RandomExtensions::Range({-1, RandomSourceType::FillRandomSeed}, 0, INT32_MAX);
    return room;
}

// Skips missing rooms, because the run couldn't continue there.
bool CheckRoomExists(int32_t roomID) {
    if (ConfigData().GetRoomByID(roomID)) return true;
    GAME_ERROR("RoomDefine doesn't exist. id:{0}", roomID);
    return false;
}

RoomPool SetupRoomRandomWeightPool(const RoomTypeDefine& roomType) {
    if (roomType.Room.size() != roomType.Weight.size())
        GAME_ERROR("权重和房间数量不匹配, RoomTypeDefine.ID: {0}", roomType.ID);
    RoomPool pool(RandomExtensions::Rnd());
    // Surplus entries are ignored if the lengths differ: with three rooms and two weights, the
    // third room can't be drawn.
    for (size_t i = 0; i < std::min(roomType.Room.size(), roomType.Weight.size()); i++) {
        // The seeds are drawn before the room is looked up, so a missing room uses as many draws
        // as an existing one and doesn't shift the seeds of the rooms after it.
        auto room = FillRandomSeed(Make<RoomInfo>(roomType.Room[static_cast<int64_t>(i)], roomType.ID));
        if (CheckRoomExists(room->RoomID)) pool.Add(roomType.Weight[static_cast<int64_t>(i)], std::move(room));
    }
    return pool;
}

bool MayRepeat(const RoomInfo& room) {
    const auto define = room.Define();
    return define && define->RepeatFill;
}

void Place(Floor& floor, const Ref<RoomInfo>& room, RoomPool& pool) {
    floor.AddRoom(room);
    // The pool belongs to one pass over one room type, so the ban on repeating ends with it:
    // another type may place the same room again.
    if (!MayRepeat(*room)) pool.DeleteOne(room);
}

void FillFewFloors(const RoomTypeDefine& roomType, const Floors& floors) {
    // One pool serves all listed floors, so a room that may not repeat is gone for the later ones
    // too. When the pool runs dry, the remaining places stay free for other room types.
    RoomPool rooms = SetupRoomRandomWeightPool(roomType);
    for (const int32_t position : roomType.FillFewStages) {
        const auto floor = At(floors, position);
        if (!floor) continue;
        for (int32_t i = RoomNum(*floor); i > 0; i--)
            if (Ref<RoomInfo> room; rooms.SelectOne(room)) Place(*floor, room, rooms);
    }
}

int32_t DrawRoomCount(const RoomTypeDefine& roomType, RandomSourceType source) {
    // Adding 1 lets RandomNumEnd itself come up if the limit of Range is exclusive: a table range
    // of 2 to 4 is passed as 2 and 5. An unusable range gives 0, so the callers place nothing.
    const int32_t end = Limited(roomType.RandomNumEnd) + 1;
    if (roomType.RandomNumStart <= end) return RandomExtensions::Range({-1, source}, roomType.RandomNumStart, end);
    GAME_ERROR("RoomType {0} is left out: its numbers are no range.", roomType.ID);
    return 0;
}

void FillRoomByDrawPerFloor(const RoomTypeDefine& roomType, const Floors& floors) {
    const int32_t count = DrawRoomCount(roomType, RandomSourceType::FillRoomByDrawPerFloor);
    IntPool positions(RandomExtensions::Rnd());
    for (const int32_t position : Positions(floors, roomType.RandomStagesStart, roomType.RandomStagesEnd))
        positions.Add(1, position);
    RoomPool rooms = SetupRoomRandomWeightPool(roomType);

    // Places at most one room of this type on a floor. With a count of 2 on floors 3 to 5, where 4
    // is full, drawing 4 costs nothing and 3 and 5 get the rooms. A failed room draw still counts
    // as placed, which ends the loop when the rooms run out.
    for (int32_t placed = 0; placed < count;) {
        int32_t position = 0;
        if (!positions.SelectOne(position)) {
            GAME_WARNING("RogueLikeGenerator: 按层抽取，随机池耗尽");
            return;
        }
        const auto floor = At(floors, position);
        if (!floor->HasFull()) {
            if (Ref<RoomInfo> room; rooms.SelectOne(room))
                Place(*floor, room, rooms);
            else
                GAME_ERROR("配置错误，房间不够抽了");
            placed++;
        }
        // Dropped whether it was used or full, so the loop ends at the latest when the positions
        // run out.
        positions.DeleteOne(position);
    }
}

void FillRoomByDrawPerRoom(const RoomTypeDefine& roomType, const Floors& floors) {
    const int32_t count = DrawRoomCount(roomType, RandomSourceType::FillRoomByDrawPerRoom);
    // Each free place on a floor is a separate slot, and slots can be drawn repeatedly.
    IntPool slots(RandomExtensions::Rnd());
    // A floor is drawn in proportion to its room number: with floors for 3 and 1 rooms, the first
    // is hit three times out of four.
    for (const int32_t position : Positions(floors, roomType.RandomStagesStart, roomType.RandomStagesEnd))
        for (int32_t i = RoomNum(*At(floors, position)); i > 0; i--) slots.Add(1, position);
    RoomPool rooms = SetupRoomRandomWeightPool(roomType);

    for (int32_t i = 0; i < count; i++) {
        if (rooms.Empty()) {
            GAME_WARNING("RogueLikeGenerator: 按房间抽取，抽取未完成，但房间已经耗尽！");
            return;
        }
        int32_t position = 0;
        Ref<RoomInfo> room;
        if (!slots.SelectOne(position) || !rooms.SelectOne(room)) return;
        const auto floor = At(floors, position);
        // A hit on a full floor uses up one of the draws, so fewer than `count` rooms may be
        // placed. The drawn room then stays in the pool.
        if (!floor->HasFull()) Place(*floor, room, rooms);
    }
}

void FillFullAllFloors(const RoomTypeDefine& roomType, const Floors& floors) {
    RoomPool rooms = SetupRoomRandomWeightPool(roomType);
    for (const int32_t position : Positions(floors, roomType.FillAllStagesStart, roomType.FillAllStagesEnd)) {
        const auto floor = At(floors, position);
        // Rooms placed by earlier types count, so this only tops the floor up. If the pool runs
        // out, this floor and those after it stay as they are.
        while (floor->GetRoomNum() < RoomNum(*floor)) {
            Ref<RoomInfo> room;
            if (!rooms.SelectOne(room)) return;
            // A repeatable room remains in the pool, so the floor gets a new object with its own
            // seeds instead of sharing the pooled one.
            if (MayRepeat(*room))
                floor->AddRoom(FillRandomSeed(Make<RoomInfo>(room->RoomID, room->RoomTypeID)));
            else
                Place(*floor, room, rooms);
        }
    }
}

void FillFloorsWithRoomTypes(const Floors& floors, const config::List<int32_t>& roomTypes) {
    // The order of the list matters: earlier types take places that later ones then find occupied.
    // A type that fills whole floors leaves no room for those after it.
    for (const int32_t id : roomTypes) {
        const auto roomType = ConfigData().GetRoomTypeByID(id);
        if (!roomType) {
            GAME_ERROR("roomType is NULL, ID: {0}", id);
        } else if (!roomType->FillFewStages.empty()) {
            // The first rule that is set wins, so a type with FillFewStages ignores its random and
            // fill-all ranges.
            FillFewFloors(*roomType, floors);
        } else if (roomType->RandomStagesStart != 0) {
            // The default value of RandomRule selects the draw per floor, any other value the draw
            // per room.
            if (roomType->RandomRule != RoomRandomRule{})
                FillRoomByDrawPerRoom(*roomType, floors);
            else
                FillRoomByDrawPerFloor(*roomType, floors);
        } else if (roomType->FillAllStagesStart != 0) {
            FillFullAllFloors(*roomType, floors);
        }
    }
}

template <class... Args>
void Assert(bool condition, std::string_view text, const Args&... args) {
    if (!condition) GAME_ASSERT(false, Format(text, args...));
}

Ref<Rift> AddRift(Mode& mode, int32_t riftID) {
    // Returned by value on purpose: filling a rift can add more rifts, and a reference into
    // RiftList would dangle when the vector grows.
    return mode.RiftList.emplace_back(Make<Rift>(riftID));
}

void FillRift(Mode& mode, const Ref<Rift>& rift, int32_t floorID) {
    const auto define = rift->Define();
    if (!define) {
        Assert(false, "Rift:{0} is not configured", rift->RiftID);
        return;
    }
    // The floors of a rift all carry the ID of the floor it branches from, which nested rifts pass
    // on, so they share that floor's definition and room number.
    for (int32_t i = 0; i < Limited(define->Length); i++) rift->FloorList.push_back(Make<Floor>(floorID, rift->RiftID));
    FillFloorsWithRoomTypes(rift->FloorList, define->RoomType);

    // Only complete pairs of rift and floor are used, even if the check below fails.
    const size_t sideways = std::min(define->SidewayRift.size(), define->SidewayRiftFloor.size());
    Assert(define->SidewayRift.empty() || define->SidewayRift.size() == define->SidewayRiftFloor.size(),
           "SidewayRift's length is not matched with SidewayRiftFloor's length in Rift:{0}", rift->RiftID);
    for (size_t i = 0; i < sideways; i++) {
        const int32_t riftID = define->SidewayRift[static_cast<int64_t>(i)];
        Assert(!mode.DoesRiftExistInList(riftID), "SidewayRift:{0} is existed in RiftSet", riftID);
        // The position refers to this rift's own floors, not to the main path. If it doesn't
        // exist, the side rift isn't created either.
        const auto floor = At(rift->FloorList, define->SidewayRiftFloor[static_cast<int64_t>(i)]);
        if (!floor) continue;
        floor->RiftList.push_back(riftID);
        // The rift is in the mode's list before it is filled, which ends the recursion when two
        // rifts lead to each other: A adds B, and B finds A already there.
        if (!mode.FindRift(riftID)) FillRift(mode, AddRift(mode, riftID), floorID);
    }
}

void DrawRift(Mode& mode, std::vector<int32_t>& drawnPositions, std::vector<int32_t>& drawnRifts,
              const Mode::RiftSetRaw& set) {
    const auto [first, last] = set.RiftFloor;
    Assert(first >= 1 && first <= last && last <= static_cast<int32_t>(mode.FloorList.size()),
           "Rift spreaded in the wrong range. min:{0} max:{1}", first, last);

    // Rifts drawn for earlier sets are left out, so a set can end up with nothing to draw and then
    // adds no rift.
    IntPool rifts(RandomExtensions::Rnd());
    for (size_t i = 0; i < set.RiftSet.size(); i++)
        if (!Contains(drawnRifts, set.RiftSet[i])) rifts.Add(set.RiftWeight[i], set.RiftSet[i]);
    int32_t riftID = 0;
    if (!rifts.SelectOne(riftID)) return;

    IntPool positions(RandomExtensions::Rnd());
    for (const int32_t position : Positions(mode.FloorList, first, last))
        if (!Contains(drawnPositions, position)) positions.Add(1, position);
    int32_t position = 0;
    if (!positions.SelectOne(position)) return;

    // Recorded only after both draws have succeeded, so a set without a free position doesn't use
    // up its rift.
    drawnRifts.push_back(riftID);
    drawnPositions.push_back(position);
    const auto floor = At(mode.FloorList, position);
    // Both twins start from the same floor: the second call reuses the drawn position instead of
    // drawing another.
    const auto begin = [&](int32_t id) {
        const auto rift = AddRift(mode, id);
        floor->RiftList.push_back(id);
        FillRift(mode, rift, floor->FloorID);
        return rift;
    };
    const auto define = begin(riftID)->Define();
    if (!define || define->TwinRift == 0) return;
    Assert(!mode.DoesRiftExistInList(define->TwinRift), "TwinRift:{0} is existed in RiftSet", define->TwinRift);
    begin(define->TwinRift);
}

// Uses the guide room on floors that the player hasn't passed yet.
void ReplaceGuideRoom(Mode& mode, int32_t passedFloorID) {
    // Covers the main path only; rifts keep their rooms. With passedFloorID 3, floors with an ID
    // up to 3 stay as drawn.
    for (const auto& floor : mode.FloorList) {
        const auto define = floor->FloorDef();
        if (define->GuideRoom == 0 || define->ID <= passedFloorID || !CheckRoomExists(define->GuideRoom)) continue;
        if (floor->RoomList.empty()) GAME_ERROR("层中的房间为空：{0}", define->ID);
        // Only the room ID changes. Seeds and room type stay as they were drawn.
        for (const auto& room : floor->RoomList) room->RoomID = define->GuideRoom;
    }
}

void PrintFloorList(std::string& text, const Floors& floors) {
    for (size_t i = 0; i < floors.size(); i++) {
        const Floor& floor = *floors[i];
        const auto position = static_cast<int32_t>(i + 1);
        text += Format("   ——Floor:{0}   \tID:{1}   \tRoomID:{2}", position, floor.FloorID,
                       floor.RoomList.empty() ? 0 : floor.RoomList.front()->RoomID);
        if (!floor.RiftList.empty()) {
            text += "   \tRift:[";
            for (size_t rift = 0; rift < floor.RiftList.size(); rift++)
                text += (rift > 0 ? "," : "") + std::to_string(floor.RiftList[rift]);
            text += "]";
        }
        // Floors made by FillRift carry the ID of their rift, and only they can be marked as an
        // exit or as passing the level. ExitFloor holds 1-based positions.
        if (floor.BaseRiftID != 0) {
            const auto rift = ConfigData().GetRiftByID(floor.BaseRiftID);
            if (rift && rift->ExitFloor.Contains(position)) text += "   \tExit";
            if (rift && rift->PassLevel && i + 1 == floors.size()) text += "   \tPassLevel";
        }
        text += "\n";
    }
}

void DebugOutPut(const Mode& mode) {
    std::string text = "Mode Structure\n";
    text += Format("---------------------------------Mode ID:{0}---------------------------------\n", mode.ModeID);
    text += Format("MainPath   FloorCount:{0}\n", mode.FloorList.size());
    PrintFloorList(text, mode.FloorList);
    for (const auto& rift : mode.RiftList) {
        text += Format("\nRift   ID:{0}   FloorCount:{1}\n", rift->RiftID, rift->FloorList.size());
        PrintFloorList(text, rift->FloorList);
    }
    text += "-------------------------------------End-------------------------------------\n";
    GAME_LOG("{0}", text);
}

} // namespace

Ref<Mode> RoguelikeGenerator::GenerateMode(int32_t modeID, int32_t passedFloorID, int64_t seed) {
    auto mode = Make<Mode>();
    mode->PassedFloorID = passedFloorID;
    // Has to come before the first draw, or the same seed would not give the same map.
    RandomExtensions::SetSeed(seed);
    mode->Seed = seed;
    mode->ModeID = modeID;

    const auto define = mode->ModeDefine();
    // Both ends are included: floors 101 to 105 give five floors with consecutive IDs.
    for (int32_t i = 0; i < Limited(define->LastFloor - define->FirstFloor + 1); i++)
        mode->FloorList.push_back(Make<Floor>(define->FirstFloor + i));
    FillFloorsWithRoomTypes(mode->FloorList, define->RoomType);

    // Shared by all sets, so that no two of them draw the same rift or branch off at the same
    // position of the main path.
    std::vector<int32_t> drawnPositions, drawnRifts;
    for (const Mode::RiftSetRaw& set : mode->GetRiftSetList()) DrawRift(*mode, drawnPositions, drawnRifts, set);
    // Runs after all draws and makes none itself, so the player's progress doesn't affect what the
    // seed produces elsewhere.
    ReplaceGuideRoom(*mode, passedFloorID);
    if (Logger::Inst) DebugOutPut(*mode);
    return mode;
}

} // namespace battle
