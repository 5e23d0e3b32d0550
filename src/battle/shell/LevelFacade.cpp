/*
 * Answers the client's questions about the current level from the subsystems and the run data. The
 * queries up to GetKeyData check what they need and fall back to false, null, -1 or an empty
 * value. Those from GetPlayMode on mostly use the subsystems unchecked, so they need a running
 * battle with a current room. EnterFloor is the one command: it is recorded, then passed to the
 * level subsystem.
 */
#include "battle/shell/LevelFacade.h"

#include "battle/ai/StorySubSystem.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/levels/RoomChallengeSubSystem.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/BattleCall.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "config/Config.h"
#include "config/enums/Gameplay.h"
#include "config/enums/RoomCollection.h"
#include "config/enums/RoomTimeline.h"
#include "config/enums/Token.h"
#include "config/records/FloorDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/ModeDefine.h"
#include "config/records/RoomDefine.h"
#include "config/records/RoomTypeDefine.h"
#include "engine/shell/Settings.h"

namespace battle {

namespace {
Maybe<LevelSubSystem> Level() {
    return GameSystemManager::Get<LevelSubSystem>();
}
} // namespace

bool LevelFacade::IsInfiniteMode() const {
    const Maybe<LevelSubSystem> level = Level();
    return level && level->InfiniteModeDef;
}

// Reads the level's config from the run data instead of the level subsystem, so it needs a run but
// no installed subsystems.
bool LevelFacade::IsNoDice() const {
    const Ref<RGData> run = RGDataManager::Instance().RGData;
    const LevelDefine* level = run ? run->GetLevelConfig() : nullptr;
    return level && level->GameplayType.Contains(Gameplay::NoDice);
}

bool LevelFacade::IsStoryForbidden() const {
    const Maybe<LevelSubSystem> level = Level();
    return level && level->IsStoryForbidden();
}

bool LevelFacade::IsLastFloorAndAllBossDead() const {
    const Maybe<LevelSubSystem> level = Level();
    return level && level->Mode && level->room && GameEnvironment::IsAllBossDead() &&
           level->Mode->IsLastFloorInCertainPath(level->room->location, level->InfiniteModeDef);
}

// The first condition also proves that the level and its room exist. It must stay in front,
// because the last one uses both unchecked.
bool LevelFacade::HasWonLastFight() const {
    return IsLastFloorAndAllBossDead() && HasChallengeDone() && !GameEnvironment::IsInEventState() &&
           !Level()->room->HasKeyMonsterNotKilled();
}

Maybe<IRoomInfo> LevelFacade::GetCurrentRoomInfo() const {
    const Maybe<LevelSubSystem> level = Level();
    return level ? level->room.Get() : nullptr;
}

Maybe<const Mode> LevelFacade::GetMode() const {
    const Maybe<LevelSubSystem> level = Level();
    return level ? level->Mode.Get() : nullptr;
}

Maybe<const MapData> LevelFacade::GetMapData() const {
    const Maybe<LevelSubSystem> level = Level();
    // Points into the room instead of copying the map, so the result is valid only as long as that
    // room exists.
    return level && level->room ? &level->room->mapData : nullptr;
}

Maybe<const GridMap2D> LevelFacade::GetGridMap() const {
    const Maybe<LevelSubSystem> level = Level();
    return level && level->room ? level->room->map.Get() : nullptr;
}

std::vector<StuffProto> LevelFacade::GetDroppedStuffListByPassedFloorIndex() const {
    const Maybe<LevelSubSystem> level = Level();
    return level && level->Mode ? level->GetDroppedStuffListByPassedFloorIndex() : std::vector<StuffProto>();
}

int32_t LevelFacade::GetPassFloorIndex() const {
    const Maybe<LevelSubSystem> level = Level();
    return level ? level->PassFloorIndex : -1;
}

BattleKeyData LevelFacade::GetKeyData() const {
    const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
    const Maybe<PlayerCreature> player = creatures ? creatures->MyOwnPlayer() : nullptr;
    if (!player || !player->client) return {};
    const RGPlayer& client = *player->client;
    const GeneralProperty& property = *player->BaseProperty();
    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();

    // Starts from a copy of the client's stored data and overwrites the values that are kept
    // elsewhere, so the stored data doesn't change.
    BattleKeyData data = client.KeyData;
    data.CurHP = property.CurHP().ToInt();
    data.CurSilver = client.Inventory.GetToken(Token::Silver);
    // Floor index 0 is also the answer when there is no current room.
    data.CurFloorIndex = level && level->room ? level->room->location.mainPathFloorIndex : 0;
    data.CurScore = client.Inventory.GetToken(Token::ScoreWithExtra);
    data.CurPower = player->playerSkill->Power().ToFloat();
    data.CurAnger = property.CurAnger().ToFloat();
    // The copy may already contain IDs, which would otherwise be listed twice.
    data.PresentedHerosID.clear();
    for (const Ref<HeroProto>& hero : client.Heros)
        if (hero->Status != HeroStatus::NotAppeared) data.PresentedHerosID.push_back(hero->HeroID);
    return data;
}

PlayMode LevelFacade::GetPlayMode() const {
    return Level()->PlayMode();
}

bool LevelFacade::IsNextFinalBossRoom() const {
    const Maybe<LevelSubSystem> level = Level();
    // Looks one floor ahead on the main path: from index 3 it examines floor 4. Without such a
    // floor, or if it has no rooms, the answer is false. Only the first room of that floor
    // decides.
    const Ref<Floor> next = level->Mode->GetFloorByIndex(level->room->location.mainPathFloorIndex + 1);
    if (!next || next->RoomList.empty()) return false;
    const Maybe<const RoomTypeDefine> type = ConfigData().GetRoomTypeByID(next->RoomList.front()->RoomTypeID);
    return type && type->RoomCollection == RoomCollection::FinalBossRoom;
}

bool LevelFacade::IsLevelPass() const {
    return Level()->IsPassableFloor() && GameEnvironment::Status() == GameStatus::End;
}

int32_t LevelFacade::GetPassedFloorID() const {
    const Maybe<LevelSubSystem> level = Level();
    // Counts from the mode's first floor, and so relies on consecutive IDs: with a FirstFloor of
    // 101, floor 103 gives 3.
    return level->room->floorDef->ID - level->Mode->ModeDefine()->FirstFloor + 1;
}

int32_t LevelFacade::GetLeftRoomCount() const {
    const Maybe<LevelSubSystem> level = Level();
    // With 10 floors in the list and a main path index of 4, the result is 6.
    return static_cast<int32_t>(level->Mode->FloorList.size()) - level->room->location.mainPathFloorIndex;
}

bool LevelFacade::IsAllMonsterCleared() const {
    const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
    const Room& room = *Level()->room;
    // A room without spawn data has no waves, so its wave index must be 0 to count as cleared.
    const size_t waves = room.spawn ? room.spawn->waves.size() : 0;
    if (!creatures) return true;
    // An empty room isn't enough, since more waves may follow: with 3 waves, the wave index must
    // have reached 3. A boss that is still present also prevents the result.
    return creatures->GetOppsitesCount(0, FlagsRelation::Or, true) == 0 &&
           room.roomSpawning->waveIndex == static_cast<int32_t>(waves) && !creatures->HasBoss();
}

bool LevelFacade::HasBoss() const {
    return GameSystemManager::Get<CreatureSubSystem>()->HasBoss();
}

bool LevelFacade::HasChallengeDone() const {
    const auto challenges = GameSystemManager::Get<RoomChallengeSubSystem>();
    // Without the room challenge subsystem there is nothing to complete, so this is true and
    // doesn't hold up HasWonLastFight.
    return !challenges || challenges->HasChallengeDone();
}

bool LevelFacade::ShouldPlayStoryWhenEnterRoom(const IRoomInfo* room) const {
    if (!RGDataManager::Instance().RGData->IsSinglePlayerMode() || Settings::Instance().SkipStory) return false;
    const Maybe<const RoomDefine> define = room->ExtRoomDef();
    // The two lists run in parallel: if AfterEnterRoom is at position 1 of the timeline, its
    // parameter is at position 1 of StoryTimelineParam. A missing parameter reads as -1, which
    // means no story, just like an explicit -1.
    const int32_t at = define->StoryTimeline.IndexOf(RoomTimeline::AfterEnterRoom);
    return at >= 0 && define->StoryTimelineParam.Get(at, -1) != -1 &&
           GameSystemManager::Get<StorySubSystem>()->IsPlayerMatched() && !IsStoryForbidden();
}

void LevelFacade::EnterFloor(const RoomTopologyLocation& location, bool hasDoneWaves, Action onFailure) const {
    // Stays in scope until the end of the method, so it covers both the recording and the level's
    // work.
    const BattleCall call;
    GameCoreProcessRecorder::RecordAction(LogRecordType::EnterFloor, -1, location.ToVector());
    // Without a level subsystem the command is only recorded, and `onFailure` isn't called.
    if (const Maybe<LevelSubSystem> level = Level()) level->EnterFloor(location, hasDoneWaves, std::move(onFailure));
}

} // namespace battle
