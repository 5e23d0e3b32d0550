// The costs and contents of a room, and floor numbers of endless runs.
#include "base/Logger.h"
#include "battle/combat/CalculationUtility.h"
#include "battle/config/ConfigData.h"
#include "battle/config/ConfigManager.h"
#include "battle/config/RoomData.h"
#include "battle/levels/ChallengeSubSystem.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/levels/SpawnGenerator.h"
#include "battle/rundata/RGData.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/SubSystems.h"
#include "config/Config.h"
#include "config/enums/Attribute.h"
#include "config/records/FloorDefine.h"
#include "config/records/InfiniteModeDefine.h"
#include "config/records/ModeDefine.h"
#include "config/records/RiftDefine.h"
#include "config/records/RoomDefine.h"
#include "config/records/RoomTypeDefine.h"

#include <algorithm>

namespace battle {

namespace {

// Applies the growth of an endless run. These additions use the attribute MaxHP.
FP Grown(FP value, const std::vector<PropertyEffect>& additions) {
    // Everything here stays in FP until GetTokenNum converts its own result to an integer, so
    // small growth isn't lost before that.
    return CalculationUtility::ComputeFactor(value, additions, Attribute::MaxHP);
}

// Returns a rift's value for this type of room; -1 if there is none.
int32_t OfRift(const Room& room, const config::List<int32_t> RiftDefine::*column) {
    // Main path rooms and rooms without a type get -1, which makes GetDifficulty and GetSumSilver
    // fall back to the floor's own numbers.
    if (room.location.IsInMainPath() || !room.roomTypeDef) return -1;
    const auto rift = ConfigData().GetRiftByID(room.location.riftID);
    // The columns of a rift run parallel to its RoomCollection list. If this room's collection is
    // second in that list and RoomDifficulty is {10, 20}, the index is 1 and the result 20. A
    // column that is too short yields -1.
    return rift ? (rift.Get()->*column).Get(rift->RoomCollection.IndexOf(room.roomTypeDef->RoomCollection), -1) : -1;
}

// Iterates over the floors of an endless run by loop and position, without those removed in the loop.
template <class Visit>
void WalkFloors(const Mode& mode, const InfiniteModeDefine& infinite, int32_t loops, Visit&& visit) {
    // Loops count from 1 and positions from 0. Removed floors are visited too, with isThere false,
    // so a position is always an index into FloorList.
    std::vector<RoomCollection> removed;
    for (int32_t loop = 1; loop <= loops; loop++) {
        Mode::FillRemoveCollectionList(infinite, loop, removed);
        for (size_t i = 0; i < mode.FloorList.size(); i++) {
            const auto& rooms = mode.FloorList[i]->RoomList;
            // The first room's type decides for the whole floor. A floor without rooms, or with an
            // unknown type, counts as there.
            const auto type = rooms.empty() ? nullptr : ConfigData().GetRoomTypeByID(rooms.front()->RoomTypeID);
            const bool isThere = !type || std::ranges::find(removed, type->RoomCollection) == removed.end();
            // A visitor that returns false ends the whole walk, not just the current loop.
            if (!visit(loop, static_cast<int32_t>(i), isThere)) return;
        }
    }
}

} // namespace

// Joins the waves of all layouts by position. With two waves in the room's own data and three in a
// further layout, the first two are joined pairwise and the third is appended.
std::vector<WaveData> Room::MergeWaves() const {
    std::vector<WaveData> waves = inrRoomDef->Waves;
    // Starts at 1 because the copy of inrRoomDef's waves already stands for the first layout.
    for (int32_t layout = 1; layout < extRoomDef->LayoutID.Count(); layout++) {
        const auto data = ConfigManager::Instance().GetRoomConfig(extRoomDef->LayoutID[layout]);
        if (!data) continue;
        for (size_t i = 0; i < data->Waves.size(); i++) {
            const WaveData& other = data->Waves[i];
            if (i >= waves.size()) {
                waves.push_back(other);
            } else if (waves[i].Type == other.Type) {
                waves[i].SpawnList.insert(waves[i].SpawnList.end(), other.SpawnList.begin(), other.SpawnList.end());
            } else if (Logger::Inst) {
                // The wave merged so far stays as it is, and the monsters of the other one are
                // left out.
                GAME_ERROR("Can't merge two waves with different spawnType. RoomDefineID:{0}", extRoomDef->ID);
            }
        }
    }
    return waves;
}

// Collects the costs, difficulty and map for the generator. Without a challenge system both
// multipliers are 1, so the costs stay those of the floor or the endless run.
std::unique_ptr<RoomSpawn> Room::CreateSapawn(const std::vector<WaveData>& waves, bool findWorldPosition,
                                              bool ignoreTotalCost) const {
    const auto challenges = GameSystemManager::Get<ChallengeSubSystem>();
    const FP costSum = (challenges ? challenges->GetRoomTotalCostMultiple() : FP(1)) * GetCostSum();
    const FP startCost = (challenges ? challenges->GetRoomStartCostMultiple() : FP(1)) * GetStartCost();
    GAME_LOG("CreateSapawn costSum:{0} startCost:{1} 层:{2}", costSum, startCost, GetInfiniteFloor());
    // Only a pointer to this local list goes into the request, so the finished plan must not refer
    // to it.
    const std::vector<Race> races(extRoomDef->AppearRace.begin(), extRoomDef->AppearRace.end());
    LevelSubSystem& level = Level();
    return SpawnGenerator::Generate({
        .appearRaces = &races,
        .gridMap = *map,
        .mapData = mapData,
        .waveList = waves,
        .difficulty = GetDifficulty(),
        .totalCost = ignoreTotalCost ? FP(0) : FP(costSum.ToFloat()),
        .startCost = FP(startCost.ToFloat()),
        .findWorldPosition = findWorldPosition,
        .getMonsterGroup = [](int32_t id) { return ConfigManager::Instance().GetMonsterGroup(id); },
        .isBossUnlock = Bind<&LevelSubSystem::IsBossUnlocked>(&level),
    });
}

// An endless run takes its base value from the mode and lets it grow with the additions stored in
// the run data. Otherwise floorDef supplies the value and must be set.
FP Room::GetCostSum() const {
    const InfiniteModeDefine* infinite = Level().InfiniteModeDef;
    return infinite ? Grown(infinite->CostSum, RGDataManager::Instance().RGData->CostSumAdditions)
                    : FP(floorDef->CostSum);
}

FP Room::GetStartCost() const {
    const InfiniteModeDefine* infinite = Level().InfiniteModeDef;
    return infinite ? Grown(infinite->StartCost, RGDataManager::Instance().RGData->StartCostAdditions)
                    : FP(floorDef->StartCost);
}

// The floor's override comes first, with -1 meaning none, then the rift's value, then the floor's
// own difficulty. A rift value of 0 is valid and is used.
int32_t Room::GetDifficulty() const {
    if (floor->OverrideDifficulty != -1) return floor->OverrideDifficulty;
    const int32_t ofRift = OfRift(*this, &RiftDefine::RoomDifficulty);
    return ofRift >= 0 ? ofRift : floor->Difficulty();
}

int32_t Room::GetSumSilver() const {
    const int32_t ofRift = OfRift(*this, &RiftDefine::RoomTokenNum);
    return ofRift >= 0 ? ofRift : GetTokenNum();
}

int32_t Room::GetTokenNum() const {
    const InfiniteModeDefine* infinite = Level().InfiniteModeDef;
    return infinite   ? Grown(infinite->TokenNum, RGDataManager::Instance().RGData->TokenNumAdditions).ToInt()
           : floorDef ? floorDef->TokenNum
                      : 0;
}

// Returns 0 where no skin applies: for an unknown rift, or for a floor before the first entry of
// SkinChangeFloor.
int32_t Room::GetSkinID(const RoomTopologyLocation& at) const {
    if (!at.IsInMainPath()) {
        const auto rift = ConfigData().GetRiftByID(at.riftID);
        return rift ? rift->SkinID : 0;
    }
    const LevelSubSystem& level = Level();
    const auto mode = level.Mode->ModeDefine();
    if (!mode->SkinID.empty() && level.Mode->IsPassableFloor(at, level.InfiniteModeDef))
        return mode->SkinID[mode->SkinID.Count() - 1];
    // Searches backwards for the last change at or before this floor, so the list must ascend.
    // With {1, 4, 7} and floor index 4, floor 5 fails against 7 but reaches 4, which selects skin
    // entry 1.
    for (int32_t i = mode->SkinChangeFloor.Count() - 1; i >= 0; i--)
        if (at.mainPathFloorIndex + 1 >= mode->SkinChangeFloor[i]) return mode->SkinID.Get(i);
    return 0;
}

// Counts the floors that are there up to and including this one. With three floors, the second of
// them removed in loop 2, index 2 of that loop is floor 3 + 2 = 5.
int32_t Room::GetInfiniteFloorByLocation(const RoomTopologyLocation& at) const {
    const LevelSubSystem& level = Level();
    if (!level.InfiniteModeDef) return at.mainPathFloorIndex + 1;
    int32_t count = 0;
    WalkFloors(*level.Mode, *level.InfiniteModeDef, at.Cycle, [&](int32_t loop, int32_t index, bool isThere) {
        // Ends the walk just after the wanted position, so later floors of the same loop aren't
        // counted.
        if (loop == at.Cycle && index > at.mainPathFloorIndex) return false;
        count += isThere;
        return true;
    });
    return count;
}

// The inverse of GetInfiniteFloorByLocation. A target below 1 or beyond the last loop, or a run
// that isn't endless, gives a default location.
RoomTopologyLocation Room::GetLocationByInfiniteFloor(int32_t targetFloor) const {
    const LevelSubSystem& level = Level();
    RoomTopologyLocation found;
    if (!level.InfiniteModeDef) return found;
    int32_t count = 0;
    WalkFloors(*level.Mode, *level.InfiniteModeDef, level.InfiniteModeDef->MaxLoopTimes,
               [&](int32_t loop, int32_t index, bool isThere) {
                   // The test of isThere must come first: it keeps removed floors from raising the
                   // count.
                   if (!isThere || ++count != targetFloor) return true;
                   found = {loop, index, 0, 0};
                   return false;
               });
    return found;
}

RoomTopologyLocation Room::GetMaxInfiniteFloorLocation() const {
    const LevelSubSystem& level = Level();
    RoomTopologyLocation last;
    if (!level.InfiniteModeDef) return last;
    const int32_t loops = level.InfiniteModeDef->MaxLoopTimes;
    WalkFloors(*level.Mode, *level.InfiniteModeDef, loops, [&](int32_t loop, int32_t index, bool isThere) {
        // Overwritten by each floor still there in the final loop, so the last one remains. If
        // that loop has none, the location stays default.
        if (loop == loops && isThere) last = {loop, index, 0, 0};
        return true;
    });
    return last;
}

} // namespace battle
