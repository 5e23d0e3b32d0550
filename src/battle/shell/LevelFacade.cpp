#include "battle/shell/LevelFacade.h"

#include "base/NotBuilt.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "config/enums/Gameplay.h"
#include "config/enums/Token.h"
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
    const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
    const Maybe<PlayerCreature> player = creatures ? creatures->MyOwnPlayer() : nullptr;
    if (!player || !player->client) return {};
    const RGPlayer& client = *player->client;
    const GeneralProperty& property = *player->BaseProperty();
    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();

    BattleKeyData data = client.KeyData;
    data.CurHP = property.CurHP().ToInt();
    data.CurSilver = client.Inventory.GetToken(Token::Silver);
    data.CurFloorIndex = level && level->room ? level->room->location.mainPathFloorIndex : 0;
    data.CurScore = client.Inventory.GetToken(Token::ScoreWithExtra);
    data.CurPower = player->playerSkill->Power().ToFloat();
    data.CurAnger = property.CurAnger().ToFloat();
    data.PresentedHerosID.clear();
    for (const Ref<HeroProto>& hero : client.Heros)
        if (hero->Status != HeroStatus::NotAppeared) data.PresentedHerosID.push_back(hero->HeroID);
    return data;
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
    return GameSystemManager::Get<CreatureSubSystem>()->HasBoss();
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
