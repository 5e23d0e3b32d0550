#include "battle/shell/LevelFacade.h"

#include "base/NotBuilt.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "config/enums/Gameplay.h"
#include "config/records/LevelDefine.h"

namespace battle {

bool LevelFacade::IsInfiniteMode() const {
    return NotBuilt("LevelSubSystem.InfiniteModeDef");
}

bool LevelFacade::IsNoDice() const {
    const Ref<RGData> run = RGDataManager::Instance().RGData;
    const LevelDefine* level = run ? run->GetLevelConfig() : nullptr;
    return level && level->GameplayType.Contains(Gameplay::NoDice);
}

bool LevelFacade::IsStoryForbidden() const {
    return NotBuilt("LevelSubSystem.IsStoryForbidden");
}

bool LevelFacade::IsLastFloorAndAllBossDead() const {
    return NotBuilt("Mode.IsLastFloorInCertainPath");
}

Maybe<IRoomInfo> LevelFacade::GetCurrentRoomInfo() const {
    return NotBuilt("LevelSubSystem.room");
}

Maybe<const Mode> LevelFacade::GetMode() const {
    return NotBuilt("LevelSubSystem.Mode");
}

Maybe<const MapData> LevelFacade::GetMapData() const {
    return NotBuilt("Room.mapData");
}

Maybe<const GridMap2D> LevelFacade::GetGridMap() const {
    return NotBuilt("Room.map");
}

std::vector<StuffProto> LevelFacade::GetDroppedStuffListByPassedFloorIndex() const {
    return NotBuilt("LevelSubSystem.GetDroppedStuffListByPassedFloorIndex");
}

int32_t LevelFacade::GetPassFloorIndex() const {
    NotBuilt("LevelSubSystem.PassFloorIndex");
    return -1;
}

BattleKeyData LevelFacade::GetKeyData() const {
    return NotBuilt("PlayerManager.myOwnPlayer");
}

PlayMode LevelFacade::GetPlayMode() const {
    return NotBuilt("LevelSubSystem.PlayMode");
}

bool LevelFacade::IsNextFinalBossRoom() const {
    return NotBuilt("Mode.FloorList");
}

bool LevelFacade::IsLevelPass() const {
    return NotBuilt("LevelSubSystem.IsPassableFloor");
}

int32_t LevelFacade::GetPassedFloorID() const {
    return NotBuilt("Mode.ModeDefine");
}

int32_t LevelFacade::GetLeftRoomCount() const {
    return NotBuilt("Mode.FloorList");
}

bool LevelFacade::IsAllMonsterCleared() const {
    return NotBuilt("CreatureSubSystem.GetOppsitesCount");
}

bool LevelFacade::HasBoss() const {
    return NotBuilt("CreatureSubSystem.HasBoss");
}

bool LevelFacade::HasChallengeDone() const {
    return NotBuilt("RoomChallengeSubSystem.HasChallengeDone");
}

bool LevelFacade::ShouldPlayStoryWhenEnterRoom(const IRoomInfo*) const {
    return NotBuilt("StorySubSystem.IsPlayerMatched");
}

void LevelFacade::EnterFloor(const RoomTopologyLocation& location, bool) const {
    GameCoreProcessRecorder::RecordAction(LogRecordType::EnterFloor, -1, location.ToVector());
    NotBuilt("LevelSubSystem.EnterFloor");
}

} // namespace battle
