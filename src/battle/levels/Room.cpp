/*
 * Drives a single reusable room object through the rooms of a run: load, fight, clear, unload.
 * Load tears down the previous room, looks up the new one's records, waits for its scene, builds
 * map, physics and exits, then brings in the players. From then on Tick starts the fight on its
 * first frame and advances the spawning, while the enemy callbacks decide when waves and the room
 * are cleared and tell the receiver. The spawn plan doubles as the loaded marker: Unload drops it
 * and Build sets it again. Battle state is reached through subsystems and process-wide helpers, so
 * the order of the loading steps matters.
 */
#include "battle/levels/Room.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/config/ConfigManager.h"
#include "battle/config/RoomData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/HurtingReason.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/Gate.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Portal.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/levels/RogueEventSubSystem.h"
#include "battle/levels/RoomChallengeSubSystem.h"
#include "battle/rundata/HeroProto.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/BattleCall.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IDPTaskEventHandler.h"
#include "battle/shell/ILevelShows.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/shell/Shows.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/util/GameCoreConst.h"
#include "battle/util/GameUtils.h"
#include "config/Config.h"
#include "config/enums/MonsterRank.h"
#include "config/enums/PlayMode.h"
#include "config/enums/RoomTimeline.h"
#include "config/records/InfiniteModeDefine.h"
#include "config/records/RoleDefine.h"
#include "config/records/RoomDefine.h"
#include "config/records/RoomTypeDefine.h"
#include "engine/core/Actor.h"
#include "engine/core/MathExtensions.h"
#include "engine/navigation/NavigationGraph.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/Settings.h"

namespace battle {

namespace {

// Leave and Unload test the result, while the fight code dereferences it directly and so needs the
// subsystem to be registered.
Maybe<CreatureSubSystem> CreaturesOrNull() {
    return GameSystemManager::Get<CreatureSubSystem>();
}
Maybe<LevelSubSystem> LevelOrNull() {
    return GameSystemManager::Get<LevelSubSystem>();
}

// Without a challenge subsystem there is nothing to wait for, so the answer is true; false would
// keep such rooms from ever being cleared.
bool HasChallengeDone() {
    const auto challenges = GameSystemManager::Get<RoomChallengeSubSystem>();
    return !challenges || challenges->HasChallengeDone();
}

// A role ID without a record counts as an ordinary monster.
bool IsBoss(const SpawnPoint& point) {
    const auto role = ConfigData().GetRoleByID(point.roleID);
    return role && role->Rank == MonsterRank::Boss;
}

// Detects that the battle has ended or been replaced while a room was loading.
struct LoadTicket {
    // Weak on purpose: a strong reference would keep the room alive and Check could never fail.
    WeakRef<Room> room;
    // Captured when the ticket is made, before the first suspension, because another context may
    // be current when the coroutine resumes.
    Context* context = &Context::Current();

    explicit LoadTicket(Room* room) : room(room) {}
    void Check() const {
        if (!room) throw TaskCancelledException("The battle ended while its room was loading.");
    }
};

} // namespace

// The receiver isn't owned. GatherAll calls it without a null test, so a room that can be cleared
// needs one.
Room::Room(IRoomEventReceiver* receiver) : roomSpawning(Make<RoomSpawning>(this)), receiver_(receiver) {}

// Defined here because the header only forward-declares Gate, Portal and StaticBody, whose
// references are released with the room.
Room::~Room() = default;

// If the records are missing, FindRecords throws before the loading events go out, so listeners
// never hear of a room that doesn't exist.
Task<void> Room::Load(RoomTopologyLocation to, LoadRoomArg args, BreakPointOption option) {
    const LoadTicket ticket(this);
    Leave(to, args, option);
    FindRecords();
    const bool continued = option == BreakPointOption::Continue;
    // Listeners can already read the new location and definitions, but map and mapData still
    // belong to the previous room until Build, and spawn is null.
    GameSystemManager::SendMessage(GameEventDef::RoomLoading, this, hasDoneWaves, continued);
    GameRisingEvent::RiseRoomLoading(this, hasDoneWaves, continued);

    battle::MapData data =
        co_await Shows::GameShows()->LevelShows()->RequestSceneAsset(GetSkinID(location), extRoomDef);
    // Must come before members or the saved context are used, since both may be gone after the
    // wait.
    ticket.Check();
    // Held in an optional so that it can be ended before the second wait and started again after
    // it.
    std::optional<BattleCall> call(*ticket.context);
    Build(std::move(data));
    // The task is created while the battle's context is still current; only the waiting happens
    // without it.
    Task<void> begin = Shows::GameShows()->LevelShows()->AwaitExternalReasonToBegin();
    call.reset(); // the current context belongs to the thread, so release it while suspended
    co_await begin;
    ticket.Check();
    call.emplace(*ticket.context);
    Enter(location.IsInMainPath() && location.mainPathFloorIndex == 0 && !hasDoneWaves);
}

// The new room's flags are set before Unload and its location after it, so whoever handles the
// UnloadRoom message still sees the old location, but already the new hasDoneWaves.
void Room::Leave(RoomTopologyLocation to, const LoadRoomArg& args, BreakPointOption option) {
    GameEnvironment::IsAllBossDead() = false;
    GameEnvironment::IsSparkVisible() = true;
    hasLivePlayerWhenMonsterClear = false;
    hasDoneWaves = args.hasDoneWaves;
    option_ = option;
    const auto racing = GameSystemManager::Get<RacingSubSystem>();
    FP multiple;
    isFastMode_ = racing && racing->IsFastMode(multiple);
    gateOpenning = false;
    isPlayerDead_ = args.isPlayerDead;
    firstFrame_ = false;

    // Passing true keeps the gate object, merely hidden, for the next room.
    Unload(true);

    charged = racing && racing->IsBossCharged();
    durationSinceEnterRoom_ = 0;
    playBossDead = false;
    gatheredAll_ = false;
    npcQuestID_ = args.questID;
    // A quest that hasn't failed starts as undecided, so HasAcceptedQuestResult stays false for a
    // nonzero quest until UpdateQuestProgress is called.
    questSuccess_ = args.questFailed ? 0 : -1;
    GameEnvironment::Exterminating() = false;
    GameEnvironment::SetStatus(GameStatus::Loading);
    if (const auto creatures = CreaturesOrNull()) creatures->ClearAllCorpses();
    location = to;
}

void Room::FindRecords() {
    floor = LevelOrNull()->Mode->LocateFloor(location);
    GAME_LOG("[Location]{0}", location);
    const InfiniteModeDefine* infinite = LevelOrNull()->InfiniteModeDef;
    // At least one cycle is allowed: with MaxLoopTimes 0 the limit becomes 1, so cycle 1 loads and
    // cycle 2 is refused. With 3, cycle 4 is the first refused.
    const bool isPastLastLoop = infinite && location.Cycle > std::max(1, infinite->MaxLoopTimes);
    // The test for an empty RoomList also protects the later front() calls here, in Build and in
    // GetEventRandomSeed.
    if (!floor || floor->RoomList.empty() || !LevelOrNull()->Mode->HasWayTo(location) || isPastLastLoop)
        throw InvalidOperationException(Format("The run has no room at {0}.", location));
    floorDef = floor->FloorDef();

    int32_t roomID = floor->RoomList.front()->RoomID;
    const auto& assigned = Settings::Instance().AssignedRoomID;
    // Assigned rooms replace the planned ones by main path index: a list of two IDs affects floors
    // 0 and 1 only. The room type and the random seeds still come from the planned room.
    if (location.IsInMainPath() && static_cast<size_t>(location.mainPathFloorIndex) < assigned.size())
        roomID = assigned[static_cast<size_t>(location.mainPathFloorIndex)];
    extRoomDef = ConfigData().GetRoomByID(roomID);
    if (!extRoomDef) {
        const std::string message = "RoomDefine doesn't exist. id:" + std::to_string(roomID);
        GAME_ERROR(message);
        throw InvalidOperationException(message);
    }
    roomTypeDef = ConfigData().GetRoomTypeByID(floor->RoomList.front()->RoomTypeID);

    // Reading the assigned layout also resets it, so it applies to one load only. Zero or less
    // means the first layout of the room.
    const int32_t layoutID = std::exchange(Settings::Instance().AssignedLayoutID, 0);
    const int32_t dataID = layoutID > 0 ? layoutID : extRoomDef->LayoutID.Get(0);
    inrRoomDef = ConfigManager::Instance().GetRoomConfig(dataID);
    if (!inrRoomDef) {
        const std::string message = "RoomData doesn't exist. id:" + std::to_string(dataID);
        GAME_ERROR(message);
        throw InvalidOperationException(message);
    }
}

void Room::Build(battle::MapData data) {
    mapData = std::move(data);
    map = Make<GridMap2D>(mapData.ColCount, mapData.GetRowCount());
    const RoomInfo& info = *floor->RoomList.front();
    // Seeded before exits and monsters are created, so that their draws start from the room's own
    // seeds and not from wherever the previous room left the generators.
    RandomExtensions::SetSeed(info.RoomRandomSeed);
    RandomExtensions::EventRnd() = Random(info.EventRandomSeed);

    PhysicsGraph& physics = PhysicsGraph::Instance();
    // Has to precede BuildObstacles, or the new bodies would be wiped too.
    physics.Clear();
    AABB2D bounds;
    bounds.center = FPVector2(Ceil(map->TotalLength() * FP(0.5)), Ceil(map->TotalWidth() * FP(0.5)));
    // Half the cell count plus a margin of 3, rounded up to a power of two: 40 columns give 20 + 3
    // = 23, hence 32.
    bounds.extents = {NextPowerOfTwo(mapData.ColCount / 2 + 3), NextPowerOfTwo(mapData.GetRowCount() / 2 + 3)};
    physics.SetGraphBounds(bounds);
    BuildObstacles();
    // One bit per layer. SetupMap runs after BuildObstacles so that the map it receives already
    // carries the obstacle flags.
    constexpr int32_t unreachable =
        1 << LayerDef::Pit | 1 << LayerDef::Parapet | 1 << LayerDef::Wall | 1 << LayerDef::Border;
    NavigationGraph::Instance().SetupMap(map, unreachable);
    physics.CreateBorderWalls(map->TotalLength(), map->TotalWidth());

    InitGate();
    InitPortals();
    CheckGateStyle();
    // A room loaded after its fight won't go through CheckRoomClear in the usual way, so its
    // cleared status and open gate are restored here. The gate and portals must already have been
    // initialized.
    if (hasDoneWaves) {
        const LevelSubSystem& level = *LevelOrNull();
        if (!level.Mode->IsPassableFloor(location, level.InfiniteModeDef))
            GameEnvironment::SetStatus(GameStatus::Cleared);
        if (!level.Mode->IsLastFloorInCertainPath(location, level.InfiniteModeDef)) {
            ShowMainGate(true);
            Shows::GameShows()->LevelShows()->OpenGate();
        }
        if (npcQuestID_ != 0 && QuestFailed()) ShowGate(true);
    }

    // From here on Tick no longer returns early, although the first frame still waits for Enter.
    spawn = CreateSapawn(MergeWaves(), true, false);
    roomSpawning->Init(spawn.get(), hasDoneWaves, backFromRiftID_);
    // The rift ID counts for one load; left set, it would make the next room look like a return
    // from the rift as well.
    backFromRiftID_ = 0;
}

void Room::BuildObstacles() {
    PhysicsGraph& physics = PhysicsGraph::Instance();
    for (const MapObstacle& obstacle : mapData.Obstacles) {
        // Scene data may place obstacles outside the grid; they get neither a flag nor a body.
        if (!map->Inside(obstacle.Coord.x, obstacle.Coord.y)) continue;
        map->AddFlag(obstacle.Coord.x, obstacle.Coord.y, obstacle.Type);
        const Ref<StaticBody> body = physics.CreateStatic(Shape::Obb);
        body->SetWidth(map->CellLength());
        body->SetHeight(map->CellLength());
        body->layer = GameUtils::GetLayer(obstacle.Type);
        body->tag = TextOf(obstacle.Type);
        body->blockType = GameUtils::GetBlockType(obstacle.Type);
        body->enabled = true;
        body->SetPosition(map->CellToWorldSpacePos(obstacle.Coord.x, obstacle.Coord.y));
        // The tree is updated only after size and position are set, because the body's rectangle
        // follows from them.
        physics.UpdateRectInTree(body);
        // Remembered so that Unload can destroy exactly these bodies.
        walls_.push_back(body);
    }
}

void Room::Enter(bool isFirstFloor) {
    // Heroes start as not yet appeared only on a fresh first floor. A continued or dropped run
    // puts them straight into the battle state, even on floor 0.
    roomSpawning->SpawnPlayers(
        false, isFirstFloor && option_ == BreakPointOption::None ? HeroStatus::NotAppeared : HeroStatus::Battle);
    if (isFirstFloor) GameRisingEvent::OnEnterFirstRoom();
    if (!hasDoneWaves && option_ != BreakPointOption::Drop)
        GameSystemManager::SendMessage(GameEventDef::StoryEvent, RoomTimeline::AfterEnterRoom, 0);
    roomSpawning->CheckIfWaveGapTimeEnable();
    // Arms OnRoomFirstFrame, which runs in the next Tick, once the players exist.
    firstFrame_ = true;
    GameSystemManager::SendMessage(GameEventDef::RoomLoaded, this, hasDoneWaves, option_ == BreakPointOption::Continue);
    GameRisingEvent::RiseRoomLoaded(this, hasDoneWaves, roomSpawning->hasBossPerformance);
}

// Also runs before the very first room, when the lists are empty and the gate is null. The
// subsystems and the presentation are tested for null since they may be absent at this point.
void Room::Unload(bool hasNextRoom) {
    showBossGate = false;
    for (const Ref<StaticBody>& wall : walls_) PhysicsGraph::Instance().Destroy(wall);
    walls_.clear();
    if (const auto creatures = CreaturesOrNull()) {
        creatures->DestroyActors();
        creatures->playerManager->AbortMoves();
    }
    if (const auto events = GameSystemManager::Get<RogueEventSubSystem>()) events->DestroyShopKeeper();
    if (const auto skills = GameSystemManager::Get<SkillSubSystem>()) skills->ClearAll(true);
    if (const auto shows = Shows::GameShows()) {
        shows->LevelShows()->UnloadSceneAsset();
        shows->ComplexShows()->CloseRiftInteractionUI(true);
    }
    // Between rooms the gate is only hidden; without a next room its actor is destroyed and the
    // reference dropped. Portals, by contrast, are always destroyed, because each room has its
    // own.
    if (gate_ && hasNextRoom) {
        gate_->ShowGate(false, Gate::Style::Normal);
    } else if (gate_) {
        gate_->actor->DestroySelf();
        gate_ = nullptr;
    }
    for (const Ref<Portal>& portal : portals_) portal->actor->DestroySelf();
    portals_.clear();
    // Stops Tick from advancing a room whose actors are gone.
    spawn = nullptr;
    roomSpawning->Clear();
    GameSystemManager::SendMessage(GameEventDef::UnloadRoom);
}

void Room::Tick(FP deltaTime) {
    if (!spawn) return; // still loading
    OnRoomFirstFrame();
    roomSpawning->Tick(deltaTime);
    CheckTimeout(deltaTime);
}

void Room::OnRoomFirstFrame() {
    // The exchange makes the start run once per Enter. Ticks that arrive between Build and Enter
    // find the flag false and skip it.
    if (!std::exchange(firstFrame_, false)) return;
    // If a story is playing, its status is left alone and OnStoryEnd moves on to StartEvent
    // instead.
    if (!hasDoneWaves && GameEnvironment::Status() != GameStatus::Story)
        GameEnvironment::SetStatus(GameStatus::StartEvent);

    // A dropped run isn't played on: the player's own hero dies at once, and the clear report and
    // AI start below are skipped.
    if (option_ == BreakPointOption::Drop) {
        if (const auto player = CreaturesOrNull()->MyOwnPlayer()) player->InitiativelyDie({}, false, {});
        return;
    }
    LevelSubSystem& level = *LevelOrNull();
    // The fight isn't repeated, so the clear is reported directly instead of waiting for a last
    // enemy to be destroyed.
    if (hasDoneWaves && level.Mode->IsPassableFloor(location, level.InfiniteModeDef)) level.OnRoomCleaned(true);
    if (RGDataManager::Instance().RGData->IsSinglePlayerMode() || level.PlayMode() == PlayMode::AfkCombat)
        CreaturesOrNull()->playerManager->SingleMode_CheckIsPlayerDead(isPlayerDead_);
    roomSpawning->CheckIfDelayToEnableAI();
}

void Room::CheckTimeout(FP deltaTime) {
    if (triggeredTimeout_) return;
    durationSinceEnterRoom_ += deltaTime;
    // Time equal to the limit is still allowed; only more than that raises the timeout.
    if (durationSinceEnterRoom_ <= GameCoreConst::MaxSecondsSpentPerRoom) return;
    triggeredTimeout_ = true;
    GameRisingEvent::RiseRoomTimeout();
}

void Room::OnEnemyDying(BattleCreature* creature, int32_t liveEnemyCount) {
    // A wave index of -1 marks a creature that belongs to no wave, so it doesn't count towards
    // one.
    if (creature->bornWaveIndex != -1 && roomSpawning->AddWaveKilledMonsterCount(creature->bornWaveIndex))
        RiseWaveCleanedEvent(creature->bornWaveIndex);
    // The wave index must have moved past the last wave: with 3 waves this returns until waveIndex
    // is 3, even if no enemy is alive in between.
    if (!spawn || liveEnemyCount != 0 || roomSpawning->waveIndex + 1 <= static_cast<int32_t>(spawn->waves.size()) ||
        !HasChallengeDone())
        return;
    PlayerManager& players = *CreaturesOrNull()->playerManager;
    // Recorded at the moment the last enemy dies; IsCurrentRoomPasssed relies on it later, so a
    // player's death afterwards doesn't change the outcome.
    hasLivePlayerWhenMonsterClear = players.IsPlayerNotDead(true);
    players.SetOutOfBattle(true);
}

// Announces the last key creature only when no wave is left, no key creature is counted any more
// and the challenge is done.
void Room::OnEnemyDyingBeforeVoice(BattleCreature* creature) {
    if (!creature->HasAttribute(CreatureFlag::KeyCreature) || !roomSpawning->HasDoneAllWave() ||
        CreaturesOrNull()->GetOppsitesCount(CreatureFlagMask::KeyCreature, FlagsRelation::Or, true) != 0 ||
        !HasChallengeDone())
        return;
    GameSystemManager::SendMessage(GameEventDef::LastKeyMonsterDying);
    GameRisingEvent::RiseLastKeyMonsterDying(creature);
}

void Room::OnEnemyDestroyed(BattleCreature* killed, int32_t) {
    // Relies on the order of the GameStatus values: enemies removed before the fight has begun
    // must not clear the room.
    if (GameEnvironment::Status() <= GameStatus::StartEvent) return;
    CheckRoomClear(CreatureFlagMask::KeyCreature);
    // Raised after the clear check, so clear events come first. The cast gives null when the
    // creature isn't a MonsterCreature.
    GameRisingEvent::RiseMonsterDestroyed(dynamic_cast<MonsterCreature*>(killed));
}

void Room::CheckRoomClear(int32_t creatureAttributes) {
    if (!roomSpawning->HasDoneAllWave() ||
        roomSpawning->ContainsAnyEnemys(creatureAttributes, FlagsRelation::Or, false) || !HasChallengeDone())
        return;
    // Wave indices start at 0, so 3 waves report index 2.
    if (!spawn->waves.empty()) RiseWaveCleanedEvent(static_cast<int32_t>(spawn->waves.size()) - 1);
    const LevelSubSystem& level = *LevelOrNull();
    const bool isLast = level.Mode && level.Mode->IsPassableFloor(location, level.InfiniteModeDef);
    // The value -1 has every bit set. On a passable floor only the ForbidDrop bit is passed
    // instead.
    KillAllMonsters(isLast ? 1 << static_cast<int32_t>(CreatureFlag::ForbidDrop) : -1);
    GatherAll();
}

void Room::GatherAll() {
    // CheckRoomClear can succeed more than once in a room, but the receiver must be told once.
    // Leave resets the flag.
    if (std::exchange(gatheredAll_, true)) return;
    receiver_->OnRoomCleaned(false);
    GameRisingEvent::RiseGatherDropped(false);
}

void Room::RiseWaveCleanedEvent(int32_t waveIndex) {
    // Without a spawn plan the count is 0, so the event can also be raised between rooms.
    const auto count = static_cast<int32_t>(spawn ? spawn->waves.size() : 0);
    GameSystemManager::SendMessage(GameEventDef::RoomWaveCleaned, this, waveIndex, count);
    GameRisingEvent::RiseRoomWaveCleaned(this, waveIndex, count);
}

void Room::KillAllMonsters(int32_t attributes) {
    CreaturesOrNull()->KillAllMonsters(attributes);
}

void Room::OnStoryEnd(RoomTimeline point) {
    if (point == RoomTimeline::AfterEnterRoom) GameEnvironment::SetStatus(GameStatus::StartEvent);
}

void Room::OnEnterBattleState() {
    roomSpawning->CheckBossSpawn();
}

void Room::BossExtend(MonsterCreature* boss, int32_t childRoleID, const Delegate<void(BattleCreature*)>& callback) {
    roomSpawning->BossExtend(boss, childRoleID, callback);
}

// Counters stop at 0: removing 5 from 2 leaves 0. An unknown name is ignored and not added.
void Room::RemoveFlag(const std::string& flag, int32_t count) {
    if (int32_t* value = flags_.Find(flag)) *value = std::max(0, *value - count);
}

// An unknown name fails even for a count of 0, whereas a counter that was cleared to 0 passes it.
bool Room::HasFlag(const std::string& flag, int32_t count) const {
    const int32_t* value = flags_.Find(flag);
    return value && *value >= count;
}

// Sets the counters to 0 but keeps their entries; names in the list must match exactly.
void Room::ClearFlags(const std::vector<std::string>& whiteList) {
    for (auto& [flag, value] : flags_)
        if (std::ranges::find(whiteList, flag) == whiteList.end()) value = 0;
}

void Room::AcceptNPCQuest(int32_t questID) {
    npcQuestID_ = questID;
    if (auto* tasks = GameRisingEvent::TaskEvent()) tasks->OnAcceptNPCQuest(questID);
}

void Room::UpdateQuestProgress(bool success) {
    // Stores 1 or 0, which ends the undecided state of -1. The message then has the gate checked
    // again.
    questSuccess_ = success;
    GameSystemManager::SendMessage(GameEventDef::CheckShowingGate, false);
}

// Any planned monster makes the room a battle, whatever its type. Before Build there is no plan,
// so the type alone decides.
bool Room::IsCurrentRoomBattle() const {
    return (roomTypeDef && roomTypeDef->RoomCollection == RoomCollection::NormalMonsterRoom) || IsCurrentBossRoom() ||
           (spawn && spawn->MonsterCount() > 0);
}

bool Room::IsCurrentBossRoom() const {
    return roomTypeDef && (roomTypeDef->RoomCollection == RoomCollection::MiddleBossRoom ||
                           roomTypeDef->RoomCollection == RoomCollection::FinalBossRoom);
}

// False while the room is loading, because the bosses are counted from the spawn plan.
bool Room::IsCurrentLastBossRoom() const {
    return charged && GetHowManyBossWillBeCreated() > 0;
}

int32_t Room::GetHowManyBossWillBeCreated() const {
    if (!spawn || spawn->waves.empty()) return 0;
    return static_cast<int32_t>(std::ranges::count_if(spawn->waves.front().spawns, IsBoss));
}

// Also true between waves, when no key creature is alive but more are still to come.
bool Room::HasKeyMonsterNotKilled() const {
    return !roomSpawning->HasDoneAllWave() ||
           CreaturesOrNull()->GetOppsitesCount(CreatureFlagMask::KeyCreature, FlagsRelation::Or, true) > 0;
}

// An open gate or a finished fight is enough. Otherwise a player must have survived the last
// enemy, and the event after the clear must be over; without an event subsystem it counts as over.
bool Room::IsCurrentRoomPasssed() const {
    if (gateOpenning || hasDoneWaves) return true;
    if (!hasLivePlayerWhenMonsterClear) return false;
    const auto events = GameSystemManager::Get<RogueEventSubSystem>();
    return !events || events->HasFinishedClearEvent();
}

bool Room::IsLastRoom() const {
    const Ref<Mode> mode = LevelOrNull()->Mode;
    // With 10 floors the last index is 9. A location off the main path is never the last room.
    return mode && location.IsInMainPath() &&
           location.mainPathFloorIndex + 1 == static_cast<int32_t>(mode->FloorList.size());
}

RoomTopologyLocation Room::PrevLocation() const {
    return LevelOrNull()->Mode->FindPrevLocation(location);
}

bool Room::IsFastMode() const {
    // The first part is fixed when the room loads; the second is read live and reset by Leave.
    return isFastMode_ || GameEnvironment::Exterminating();
}

Random& Room::GetDiceRandomSeed() const {
    // Returns the shared generator itself, so each draw by the caller advances it for all its
    // other users.
    return RandomExtensions::Rnd();
}

int32_t Room::GetEventRandomSeed() const {
    // This is the planned seed, not the generator's state, so it stays the same however many event
    // numbers have been drawn. A floor must have been found first.
    return floor->RoomList.front()->EventRandomSeed;
}

} // namespace battle
