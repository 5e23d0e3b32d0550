/*
 * Leads a run from floor to floor: it loads rooms, reacts to their clearing, opens the gates and
 * raises the growth of endless runs. LoadMode takes the mode and an optional snapshot, picks the
 * starting location and loads the room made in Initialize, which must therefore come first. Game
 * events then reach the handlers, many of which just pass them on to the room. A cleared room goes
 * through OnRoomCleaned, HandleClearEvent, CheckShowingGate and OpenGate, and a story can
 * interrupt this path and resume it through OnStoryEnd. The steps share the game status,
 * clearStep_ and the room's gateOpenning flag, while curLocation_ says which floor is loaded next.
 */
#include "battle/levels/LevelSubSystem.h"

#include "base/Logger.h"
#include "battle/ai/StorySubSystem.h"
#include "battle/buffs/Buff.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/Anger.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/HurtingReason.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/CatchMonster.h"
#include "battle/levels/ChallengeSubSystem.h"
#include "battle/levels/RogueEventSubSystem.h"
#include "battle/rundata/GameArchive.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IDPTaskEventHandler.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/shell/Shows.h"
#include "battle/shell/SubSystems.h"
#include "battle/util/GameUtils.h"
#include "config/Config.h"
#include "config/Global.h"
#include "config/enums/Attribute.h"
#include "config/enums/Gameplay.h"
#include "config/enums/PlayMode.h"
#include "config/enums/RoomTimeline.h"
#include "config/records/CatchMonsterRegionDefine.h"
#include "config/records/FloorDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/InfiniteModeDefine.h"
#include "config/records/LevelDefine.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/Settings.h"

#include <algorithm>

namespace battle {

namespace {

// The run data must exist before this is called, because the pointer is dereferenced without a
// check.
RGData& Run() {
    return *RGDataManager::Instance().RGData;
}
// Without a story subsystem there is nothing to wait for, so the answer is true.
bool AreAllTreesDone() {
    const auto story = GameSystemManager::Get<StorySubSystem>();
    return !story || story->AreAllTreesDone();
}
bool IsListed(const std::vector<int32_t>& list, int32_t value) {
    return std::ranges::find(list, value) != list.end();
}

// A snapshot counts as dead by its flag or because its hero is the ghost hero. Without the global
// record, the flag alone decides.
bool IsLoadPlayerDead(const BreakPoint& saved) {
    const auto global = Global::Define();
    return saved.Basic.IsDead || (global && saved.Basic.HeroID == global->GhostHeroID);
}

// A value that grows in an endless run: its frequency, its formula and the run's list of additions.
struct Growth {
    // Pointers to members let a single loop in InfiniteModeDataUpgrade handle every row of the
    // table, whatever counter, lists and target it uses.
    int32_t InfiniteCounter::*counter;
    config::List<int32_t> InfiniteModeDefine::*frequency;
    config::List<Correction> InfiniteModeDefine::*operators;
    config::List<float> InfiniteModeDefine::*values;
    Attribute attribute;
    std::vector<PropertyEffect> RGData::*additions;
};
using I = InfiniteModeDefine;
// Only the first two rows add to the monsters' own properties. The cost and token rows also carry
// MaxHP as their attribute, but they fill separate lists, so they don't change the monsters' life.
constexpr Growth growths[] = {
    {&InfiniteCounter::maxHP, &I::HPGrowFrequencyPerLoop, &I::MaxHPGrowOperator, &I::MaxHPGrowValue, Attribute::MaxHP,
     &RGData::MonsterPropertyAdditions},
    {&InfiniteCounter::attack, &I::AttackGrowFrequencyPerLoop, &I::AttackGrowOperator, &I::AttackGrowValue,
     Attribute::Attack, &RGData::MonsterPropertyAdditions},
    {&InfiniteCounter::startCost, &I::StartCostGrowFrequencyPerLoop, &I::StartCostGrowOperator, &I::StartCostGrowValue,
     Attribute::MaxHP, &RGData::StartCostAdditions},
    {&InfiniteCounter::sumCost, &I::CostSumGrowFrequencyPerLoop, &I::CostSumGrowOperator, &I::CostSumGrowValue,
     Attribute::MaxHP, &RGData::CostSumAdditions},
    {&InfiniteCounter::token, &I::TokenNumGrowFrequencyPerLoop, &I::TokenNumGrowOperator, &I::TokenNumGrowValue,
     Attribute::MaxHP, &RGData::TokenNumAdditions},
};

// A counter of 0 never hits, even if the frequency is 0, and neither does an empty list. If the
// loop's frequency is 3, a counter of 2 misses, while 3 and 4 hit. Since larger values hit too,
// the counter must be reset after a hit, or each later check would hit again.
bool HitFrequency(int32_t counter, const config::List<int32_t>& perLoop, int32_t loop) {
    return counter != 0 && !perLoop.empty() && counter >= perLoop.ForStep(loop);
}

} // namespace

LevelSubSystem::LevelSubSystem() = default;
LevelSubSystem::~LevelSubSystem() = default;

void LevelSubSystem::Initialize() {
    Register<&LevelSubSystem::OnEnemyDestroyed>(GameEventDef::EnemyDestroyed);
    Register<&LevelSubSystem::OnEnemyDyingBeforeVoice>(GameEventDef::EnemyDyingBeforeVoice);
    Register<&LevelSubSystem::OnEnemyDying>(GameEventDef::EnemyDying);
    Register<&LevelSubSystem::OnPlayerClientInitialized>(GameEventDef::ClientPlayerInitializedEvent);
    Register<&LevelSubSystem::OnPlayerDie>(GameEventDef::PlayerDieEvent);
    Register<&LevelSubSystem::OnShowGate>(GameEventDef::ShowGate);
    Register<&LevelSubSystem::OnRoomChallengeEnd>(GameEventDef::RoomChallengeEventEnd);
    Register<&LevelSubSystem::OnStoryEnd>(GameEventDef::StoryEnd);
    Register<&LevelSubSystem::OnRoomStartEvent>(GameEventDef::RoomStartEvent);
    Register<&LevelSubSystem::OnEnterRoomStoryEnd>(GameEventDef::EnterRoomStoryEnd);
    Register<&LevelSubSystem::CheckShowingGate>(GameEventDef::CheckShowingGate);
    Register<&LevelSubSystem::OnEnterBattleState>(GameEventDef::OnEnterBattleState);
    Register<&LevelSubSystem::OnPerformanceFinished>(GameEventDef::OnPerformanceFinished);
    Register<&LevelSubSystem::OnDestroyBuff>(GameEventDef::DestroyBuff);
    Register<&LevelSubSystem::OnPurchaseCatchMonsterItem>(GameEventDef::PurchaseCatchMonsterItem);
    PhysicsGraph::CreateInstance();
    // Most handlers registered above use the room without a null check, so it has to exist before
    // the first event arrives.
    room = Make<Room>(this);
    // A neutral rate, which stays in force until SetMonsterLevel finds one for the player's world
    // level.
    ScoreRate = 1;
}

void LevelSubSystem::OnTick(FP deltaTime) {
    room->Tick(deltaTime);
}

// The room is null afterwards, so neither OnTick nor the handlers that use the room may run until
// Initialize has been called again.
void LevelSubSystem::Uninitialize() {
    room->Unload(false);
    room = nullptr;
}

// Not a coroutine itself: all the setup runs during the call, and only the room's loading is left
// to the returned task. An exception in the setup thus reaches the caller directly instead of
// through the task.
Task<void> LevelSubSystem::LoadMode(Ref<battle::Mode> mode, Ref<BreakPoint> breakPoint, bool dropBP) {
    Mode = std::move(mode);
    // The last floor of the list, so 10 floors give 9. SetLastFloorToNext can move it forward
    // during the run.
    PassFloorIndex = static_cast<int32_t>(Mode->FloorList.size()) - 1;
    breakPoint_ = std::move(breakPoint);
    curLocation_ = breakPoint_ ? breakPoint_->Basic.EndLocation : RoomTopologyLocation::Default;

    RGData& run = Run();
    // Must be set before PlayMode() and LevelID() are used below, because both prefer this record.
    levelDefine_ = run.GetLevelConfig();
    InfiniteModeDef = ConfigData().GetInfiniteModeByID(run.InfiniteModeID());
    CatchMonsterRegionDef = ConfigData().GetCatchMonsterRegionByID(run.CatchMonsterRegionID());
    // Exists only in runs with a catch region, which is why the handlers test it before use.
    if (CatchMonsterRegionDef) catchMonster_ = std::make_unique<CatchMonster>(*CatchMonsterRegionDef);

    // Dropping the snapshot takes precedence over continuing it. A snapshot whose battle data was
    // never initialized leaves the option at None, so the run isn't treated as resumed.
    Room::BreakPointOption option = Room::BreakPointOption::None;
    if (dropBP)
        option = Room::BreakPointOption::Drop;
    else if (breakPoint_ && breakPoint_->Basic.IsBattleDataInitialized)
        option = Room::BreakPointOption::Continue;
    // If the snapshot's room was cleared, the run resumes after its fight.
    const bool resumed = option != Room::BreakPointOption::None && curLocation_.mainPathFloorIndex >= 0;

    // The seed comes from the first room of the first floor even when the run resumes further on.
    // The mode therefore needs at least one floor with one room.
    RandomExtensions::SetSeed(Mode->GetFloorByIndex(0)->GetRoomByIndex(0)->RoomRandomSeed);
    // In a later loop of an endless run, only the room starts again.
    if (!resumed && curLocation_.Cycle <= 1)
        run.BuildData();
    else if (PlayMode() == config::PlayMode::AfkCombat && curLocation_.mainPathFloorIndex == 0)
        run.BuildAfkCombatFakeMultiPlayerData();
    Creatures().ResetPlayerCount(run.PlayerCount());
    Creatures().SetMonsterPropertyAddtions(&run.MonsterPropertyAdditions);
    // Clamped only now, because the tests above need the raw index. A saved index of -1 makes
    // `resumed` false, and the run then starts on floor 0.
    curLocation_.mainPathFloorIndex = std::max(0, curLocation_.mainPathFloorIndex);
    // Recorded after the clamp, so that the entry holds the floor that is really loaded.
    GameCoreProcessRecorder::RecordAction(
        LogRecordType::GameStart, -1, FPVector3(LevelID(), Mode->ModeID, run.InfiniteModeID()),
        FPVector3(curLocation_.mainPathFloorIndex, int32_t{dropBP}, int32_t{resumed}));

    Room::LoadRoomArg args{.hasDoneWaves = resumed};
    // The quest and the player's death are taken from any snapshot, whichever option was chosen
    // above.
    if (breakPoint_) {
        args.questID = breakPoint_->Basic.QuestID;
        args.questFailed = breakPoint_->Basic.NpcQuestFailed;
        args.isPlayerDead = IsLoadPlayerDead(*breakPoint_);
    }
    return room->Load(curLocation_, args, option);
}

// The order matters: the mode is tested before it is used, and a floor that exists must also be
// reachable.
bool LevelSubSystem::HasFloor(const RoomTopologyLocation& location) const {
    return Mode && Mode->LocateFloor(location) && Mode->HasWayTo(location);
}

// A rejected location leaves curLocation_ as it was. An accepted one is stored before loading
// starts and isn't restored if loading fails. `onFailure` is called here for a bad location, or is
// handed to EnterRoom, which calls it if loading throws.
void LevelSubSystem::EnterFloor(const RoomTopologyLocation& location, bool hasDoneWaves, Action onFailure) {
    // Validate the location, because it comes from the client, a peer or a recording.
    if (!HasFloor(location)) {
        GAME_ERROR("There is no floor at {0}.", location);
        if (onFailure) onFailure();
        return;
    }
    curLocation_ = location;
    scope_.Run(EnterRoom(hasDoneWaves, std::move(onFailure)));
}

// The parameters are taken by value because the coroutine can outlive the caller's arguments while
// it waits for the room.
Task<void> LevelSubSystem::EnterRoom(bool hasDoneWaves, Action onFailure) {
    // A Story step left over from the last room would make the next CheckShowingGate open the new
    // room's gate without its conditions.
    clearStep_ = ClearStep::Default;
    try {
        co_await room->Load(curLocation_, {.hasDoneWaves = hasDoneWaves}, Room::BreakPointOption::None);
    } catch (const std::exception&) {
        if (onFailure) onFailure();
        // Rethrown after the callback, so that whoever runs the task learns of the failure as
        // well.
        throw;
    }
}

// Changes only the index on the main path and keeps the rest of the location. The test for 0 keeps
// the index from becoming negative. The room is loaded with its waves still to be fought.
void LevelSubSystem::EnterPreviousFloor() {
    if (curLocation_.mainPathFloorIndex <= 0) {
        GAME_ERROR("已经是第一层了");
        return;
    }
    curLocation_.mainPathFloorIndex--;
    scope_.Run(EnterRoom(false, {}));
}

void LevelSubSystem::EnterLastFloor() {
    curLocation_.mainPathFloorIndex = static_cast<int32_t>(Mode->FloorList.size()) - 1;
    scope_.Run(EnterRoom(false, {}));
}

// Shares the gateOpenning flag with OpenGate, so the growth of an endless run is applied once per
// room, by whichever of the two comes first. If the waves were already done, the flag isn't
// touched here.
void LevelSubSystem::OnEnterGate(const RoomTopologyLocation& nextLocation) {
    // In a shared run, the countdown may send the players through the gate before it has opened.
    if (!room->hasDoneWaves && !std::exchange(room->gateOpenning, true)) InfiniteModeDataUpgrade();
    const bool passed = room->location.mainPathFloorIndex >= static_cast<int32_t>(Mode->FloorList.size());
    GameRisingEvent::RiseEnterDoor(room, passed, false, nextLocation);
}

// Does nothing once the status has moved past Battle, so a repeated call can't clear the room
// twice. It also holds back while a story is running.
void LevelSubSystem::OnRoomCleaned(bool skipStoryEvent) {
    if (GameEnvironment::Status() > GameStatus::Battle || GameEnvironment::Status() == GameStatus::Story) return;
    RGData& run = Run();
    if (run.IsSinglePlayerMode()) {
        // Without an own player there are no clear events to set up, so the status alone is
        // changed. A player who quit leaves even the status as it is.
        const auto player = Creatures().MyOwnPlayer();
        if (!player) {
            GameEnvironment::SetStatus(GameStatus::Cleared);
            return;
        }
        if (player->DeadReason() == PlayerDeadReason::Quit) return;
    }
    // Entering a rift closes all rifts of the floor.
    if (!curLocation_.IsInMainPath() && curLocation_.riftFloorIndex == 0 &&
        !IsListed(run.ClosedRifts, curLocation_.riftID)) {
        run.ClosedRifts.push_back(curLocation_.riftID);
        // The other rifts are found through the floor that the player came from. If that floor
        // lists rifts 4, 7 and 9 and the player enters 7, ClosedRifts gets 7, then 4 and 9. The
        // test for listed values keeps duplicates out.
        const auto from = Mode->LocateFloor(room->PrevLocation());
        if (from && IsListed(from->RiftList, curLocation_.riftID))
            for (const int32_t riftID : from->RiftList)
                if (!IsListed(run.ClosedRifts, riftID)) run.ClosedRifts.push_back(riftID);
    }
    if (!skipStoryEvent) GameSystemManager::SendMessage(GameEventDef::StoryEvent, RoomTimeline::AfterRoomCleaned, 0);
    // If the message has just started a story, the clearing waits, and OnStoryEnd calls
    // HandleClearEvent when that story is over.
    if (GameEnvironment::Status() != GameStatus::Story) HandleClearEvent();
}

// Settles the status first and tells the others afterwards, since `passed` is read from the
// status. If a clear event was set up, the status isn't overwritten here, and the gate check at
// the end can be blocked until the event is finished.
void LevelSubSystem::HandleClearEvent() {
    // Both keep these defaults if InitClearEvents isn't called, and are passed on to the listeners
    // like that.
    RoomClearEvent type{};
    int32_t eventID = 0;
    const auto events = GameSystemManager::Get<RogueEventSubSystem>();
    // If the heroes fell together with the last monsters, the run is won, and nobody is left to trade.
    const bool areKeepersReached = !IsPassableFloor() || Creatures().playerManager->IsPlayerNotDead(true);
    if (!areKeepersReached || !events || !events->InitClearEvents(type, eventID))
        GameEnvironment::SetStatus(IsPassableFloor() ? GameStatus::End : GameStatus::Cleared);
    const bool passed = GameEnvironment::Status() == GameStatus::End;
    Creatures().playerManager->OnRoomCleaned(room, passed, type, eventID);
    GameSystemManager::SendMessage(GameEventDef::RoomCleaned, room.Get(), passed, type, eventID);
    if (auto* tasks = GameRisingEvent::TaskEvent()) tasks->OnGateOpen();
    GameRisingEvent::RiseRoomCleaned(room, passed, type, eventID);
    CheckShowingGate(false);
}

// May be called any number of times, as each call tests the current state anew. `skipCondition`
// overrides the quest result, the status, unfinished events and the auto-open setting, but not a
// story that is running when the gate is about to open.
void LevelSubSystem::CheckShowingGate(bool skipCondition) {
    if (!room->HasAcceptedQuestResult() && !skipCondition) return;
    // The BeforeDoorOpen event was already sent by an earlier call, so the gate opens now instead
    // of sending it a second time.
    if (clearStep_ == ClearStep::Story) {
        GAME_LOG("CheckShowingGate passed after story end.");
        OpenGate();
        return;
    }
    const bool areAllTreesDone = AreAllTreesDone();
    const auto events = GameSystemManager::Get<RogueEventSubSystem>();
    const bool areAllEventsFinished = !events || events->AreAllEventsFinished(true);
    const GameStatus status = GameEnvironment::Status();
    const bool autoOpen = BattleSettings::Instance().AutoDoorOpenning;
    // Prints the values gathered above. For "passed" they are still those from before the
    // BeforeDoorOpen event.
    const auto log = [&](std::string_view result) {
        GAME_LOG("CheckShowingGate " + std::string(result) +
                     ". skipCondition:{0} areAllTreesDone:{1} areAllEventsFinished:{2} status:{3} "
                     "autoOpen:{4}",
                 skipCondition, areAllTreesDone, areAllEventsFinished, status, autoOpen);
    };
    if (!skipCondition && !(status >= GameStatus::Cleared && areAllTreesDone && areAllEventsFinished && autoOpen)) {
        log("blocked");
        return;
    }
    GameSystemManager::SendMessage(GameEventDef::StoryEvent, RoomTimeline::BeforeDoorOpen, 0);
    // Asked again instead of using areAllTreesDone, because the event just sent may have started a
    // new tree. In that case the step is remembered, and a later call opens the gate.
    if (!AreAllTreesDone()) {
        clearStep_ = ClearStep::Story;
        return;
    }
    log("passed");
    OpenGate();
}

// The request to show the gate is raised on every call, but the growth is applied only on the
// first one in a room.
void LevelSubSystem::OpenGate() {
    // The gate may be checked again after it has opened, for example when a story ends.
    if (!std::exchange(room->gateOpenning, true)) InfiniteModeDataUpgrade();
    GameRisingEvent::RiseRequestShowingGate();
}

// Relies on its callers to run it once per room. The counters advance only in boss rooms, yet are
// compared in every room. A counter of 2 with a frequency of 2 adds its growth and returns to 0,
// so the following rooms add nothing until Add raises it again.
void LevelSubSystem::InfiniteModeDataUpgrade() {
    if (!InfiniteModeDef) return;
    RGData& run = Run();
    if (room->IsCurrentBossRoom()) run.InfiniteCounter.Add();
    // While the pool is empty, this counter isn't reset and keeps its value.
    if (!run.ChallengesPool.empty() &&
        HitFrequency(run.InfiniteCounter.challenge, InfiniteModeDef->AddRandomChallengeFrequencyPerLoop,
                     curLocation_.Cycle))
        AddRandomChallenge();

    const int32_t loop = curLocation_.Cycle;
    for (const Growth& growth : growths) {
        // A reference, so that the reset below changes the run's own counter.
        int32_t& counter = run.InfiniteCounter.*growth.counter;
        const auto& operators = InfiniteModeDef->*growth.operators;
        // Besides skipping growth that isn't configured, the test for empty operators protects the
        // clamp below, which needs an upper bound of at least 1.
        if (operators.empty() || !HitFrequency(counter, InfiniteModeDef->*growth.frequency, loop)) continue;
        // Loops count from 1 and list entries from 0, and loops beyond the list use its last
        // entry. With 3 operators, loops 0 and 1 give step 0, loop 2 gives 1, and loops 3 and 5
        // both give 2.
        const int32_t step = std::clamp(loop, 1, operators.Count()) - 1;
        (run.*growth.additions)
            .push_back({.Type = growth.attribute,
                        .Pos = static_cast<BuffPropertyFormulaPos>(operators[step]),
                        .FormulaParam = (InfiniteModeDef->*growth.values).Get(step)});
        counter = 0;
    }
    Creatures().SetMonsterPropertyAddtions(&run.MonsterPropertyAdditions);
}

// Moves a challenge from the pool to the active ones, so the same entry can't be drawn twice. The
// pool must not be empty, which InfiniteModeDataUpgrade checks before the call.
void LevelSubSystem::AddRandomChallenge() {
    RGData& run = Run();
    const int32_t index = RandomExtensions::Range({-1, RandomSourceType::RandomLevelChallenge}, 0,
                                                  static_cast<int32_t>(run.ChallengesPool.size()));
    // A copy, because the entry is erased from the pool below while the challenge is still needed.
    const ChallengeProto challenge = run.ChallengesPool[static_cast<size_t>(index)];
    Shows::GameShows()->ComplexShows()->ShowChallengeAdded(challenge);
    if (const auto challenges = GameSystemManager::Get<ChallengeSubSystem>()) challenges->AddChallenges({challenge});
    run.ChallengesPool.erase(run.ChallengesPool.begin() + index);
    run.Challenges.push_back(challenge);
    // Must follow the push, so that the sum includes the new challenge.
    run.UpdateSumChallengeValue();
    // Without the reset, the next room would hit the frequency again and add another challenge.
    run.InfiniteCounter.challenge = 0;
}

// The old snapshot is replaced before the result is tested, so if no archive is made, none is
// left.
void LevelSubSystem::SaveAndSetBreakPoint(PlayerCreature* of) {
    breakPoint_ = GameArchive::GenArchive(BreakPointType::Default, of);
    if (!breakPoint_) return;
    // Within a run, the triggers of the next hero are ready at once.
    for (BattleTriggerState& state : breakPoint_->TriggerStates) state.Fixed_Timer.reset();
}

// The level's own play mode takes precedence. The run's mode is used if there is no level record,
// which includes the time before LoadMode.
PlayMode LevelSubSystem::PlayMode() const {
    return levelDefine_ ? levelDefine_->PlayMode : Run().GetPlayMode();
}

// 0 stands for a run without a level record.
int32_t LevelSubSystem::LevelID() const {
    return levelDefine_ ? levelDefine_->ID : 0;
}

std::vector<StuffProto> LevelSubSystem::GetDroppedStuffListByPassedFloorIndex() const {
    const bool isPassed = GameEnvironment::Status() >= GameStatus::ClearEvent;
    // The current floor counts only once it is cleared. On floor 3 the index is 3 - 1 = 2 during
    // the fight and 3 afterwards. An unfinished floor 0 gives -1, meaning that no floor has been
    // passed.
    return Mode->GetDroppedStuffListByPassedFloorIndex(room->location.mainPathFloorIndex - !isPassed);
}

// Returns 0 if no mode is loaded or the index has no floor.
int32_t LevelSubSystem::GetFloorIDWithIndex(int32_t floorIndex) const {
    const auto floor = Mode ? Mode->GetFloorByIndex(floorIndex) : nullptr;
    return floor ? floor->FloorDef()->ID : 0;
}

void LevelSubSystem::SetLastFloorToNext(int32_t bossDifficulty) {
    // A resumed run may already have reached its last floor.
    if (room->location.mainPathFloorIndex + 1 >= static_cast<int32_t>(Mode->FloorList.size())) return;
    // With 10 floors, a player on floor 4 gets the last floor at 5. On floor 9 the check above has
    // already returned, so the index stays inside the list.
    PassFloorIndex = room->location.mainPathFloorIndex + 1;
    Mode->FillLastFloorAt(PassFloorIndex, bossDifficulty);
    room->showBossGate = true;
}

bool LevelSubSystem::IsPassableFloor() const {
    return Mode && Mode->IsPassableFloor(curLocation_, InfiniteModeDef);
}

// Either record is enough to forbid stories, and a missing one has no say.
bool LevelSubSystem::IsStoryForbidden() const {
    constexpr Gameplay rule = Gameplay::DisableStoryBehaviorTree;
    return (levelDefine_ && levelDefine_->GameplayType.Contains(rule)) ||
           (InfiniteModeDef && InfiniteModeDef->GameplayType.Contains(rule));
}

// A boss is locked as long as any level that unlocks it is missing from the first player's passed
// levels. If two levels name the same boss, both must be passed. A boss that no level names is
// unlocked.
bool LevelSubSystem::IsBossUnlocked(int32_t bossRoleID) {
    const auto global = Global::Define();
    if (global && global->UnlockRolePlaymodeExcept.Contains(PlayMode())) return true;
    if (!lockedBossRoleID_) {
        // Filling the optional first marks the list as built even if nothing is locked. It is
        // built on the first query that gets this far, so levels passed after that don't change
        // the answers.
        lockedBossRoleID_.emplace();
        const auto& passed = Run().Players.front()->UnlockedMainlineLevelID;
        for (const LevelDefine& level : ConfigData().Level)
            if (!IsListed(passed, level.ID))
                lockedBossRoleID_->insert(lockedBossRoleID_->end(), level.OtherPlaymodeUnlockRoleID.begin(),
                                          level.OtherPlaymodeUnlockRoleID.end());
    }
    return !IsListed(*lockedBossRoleID_, bossRoleID);
}

bool LevelSubSystem::IsRogueEventRemoved(RoomClearEvent eventType, int32_t eventID) const {
    if (!InfiniteModeDef) return false;
    // The two lists are read in parallel: an event is removed only if its type and its ID match at
    // the same index.
    for (int32_t i = 0; i < InfiniteModeDef->EliminateNPCType.Count(); i++)
        if (InfiniteModeDef->EliminateNPCType[i] == eventType && InfiniteModeDef->EliminateNPCID.Get(i) == eventID)
            return true;
    return false;
}

void LevelSubSystem::OnEnemyDestroyed(BattleCreature* killed, int32_t remaining) {
    room->OnEnemyDestroyed(killed, remaining);
}
void LevelSubSystem::OnEnemyDyingBeforeVoice(BattleCreature* creature) {
    room->OnEnemyDyingBeforeVoice(creature);
}
void LevelSubSystem::OnEnemyDying(BattleCreature* creature, int32_t liveEnemyCount) {
    room->OnEnemyDying(creature, liveEnemyCount);
}
void LevelSubSystem::OnShowGate() {
    room->ShowGate(true);
}
void LevelSubSystem::OnRoomChallengeEnd() {
    room->CheckRoomClear(CreatureFlagMask::KeyCreature);
}
void LevelSubSystem::OnEnterRoomStoryEnd() {
    room->roomSpawning->ResetOwnsideCreaturesAtEntrance();
}
void LevelSubSystem::OnEnterBattleState() {
    room->OnEnterBattleState();
}
// Registered in every run, but without effect where no catch region was loaded.
void LevelSubSystem::OnDestroyBuff(Buff* buff) {
    if (catchMonster_) catchMonster_->OnDestroyBuff(buff);
}
void LevelSubSystem::OnPurchaseCatchMonsterItem(PurchaseCatchMonsterItemType type) {
    if (catchMonster_) catchMonster_->OnPurchaseCatchMonsterItem(type);
}

// Continues whatever waited for the story. AfterRoomCleaned picks up where OnRoomCleaned stopped,
// while the story before the gate has no case here, because CheckShowingGate handles its end
// through clearStep_.
void LevelSubSystem::OnStoryEnd(RoomTimeline point) {
    switch (point) {
    case RoomTimeline::AfterEnterRoom: room->OnStoryEnd(point); break;
    case RoomTimeline::BattleStoryEventHappend: GameEnvironment::ToBattleState(false); break;
    case RoomTimeline::AfterRoomCleaned: HandleClearEvent(); break;
    default: break;
    }
}

// Outside PVP a death is only reported. In PVP it ends the fight at once and goes straight to
// HandleClearEvent, past the status checks and the story event of OnRoomCleaned.
void LevelSubSystem::OnPlayerDie(PlayerCreature* player) {
    if (!RGDataManager::Instance().IsPVP()) {
        GameRisingEvent::RisePlayerDied(player, room);
        return;
    }
    GameEnvironment::SetStatus(GameStatus::End);
    HandleClearEvent();
}

// MonsterLv and ScoreRate belong to the whole run, so if several players are created, a later one
// can overwrite the values set for an earlier one.
void LevelSubSystem::SetMonsterLevel(const PlayerCreature& player) {
    if (!levelDefine_ || !player.client) return;
    const int32_t worldLevel = player.client->ConstData.WorldLv;
    MonsterLv = levelDefine_->MonsterLevel.ForStep(worldLevel, MonsterLv);
    // The inner max keeps the upper bound at 1 if the list is empty, since clamp requires bounds
    // in order. With 5 monster levels, world level 8 gives step 5. The rate is then entry 4 of
    // ScoreRate, or stays unchanged if that list has fewer than 5 entries.
    const int32_t step = std::clamp(worldLevel, 1, std::max(1, levelDefine_->MonsterLevel.Count()));
    ScoreRate = step <= levelDefine_->ScoreRate.Count() ? FP(levelDefine_->ScoreRate[step - 1]) : ScoreRate;
}

// The first creation sets the monsters' level. Later ones heal the player instead: a treat of 100
// at a rate of 1.2 asks for 120. A treat of 0 or less heals nothing.
void LevelSubSystem::OnPlayerClientInitialized(PlayerCreature* player, bool firstCreate, bool) {
    if (firstCreate) {
        SetMonsterLevel(*player);
    } else {
        const GeneralProperty& property = player->AffectedProperty();
        const FP treat = property.Get(Attribute::RoomGetTreat);
        if (treat > 0) player->GetHeal(treat * property.Get(Attribute::GetTreatRate), false);
    }
    if (catchMonster_) catchMonster_->OnPlayerInit(player);
}

// Outside boss rooms, hero A replaces hero C, and gets a minimum of life.
void LevelSubSystem::OnRoomStartEvent() {
    if (PlayMode() != config::PlayMode::Trophy || room->IsCurrentBossRoom()) return;
    CreatureSubSystem& creatures = Creatures();
    // A copy of the list, so that switching heroes can't disturb the loop, and `player` still
    // refers to the creature from before the switch.
    const auto players = creatures.playerManager->players;
    for (size_t i = 0; i < players.size(); i++) {
        const Ref<PlayerCreature>& player = players[i];
        if (!player || !player->client || !player->client->CurrentHero ||
            player->client->CurrentHero->TrophyHeroType != TrophyHeroType::C)
            continue;
        const Ref<RGPlayer> client = player->client;
        // Read before the switch, because it is carried over to the creature that takes the place.
        const FP rage = player->BaseProperty()->CurAnger();
        const auto switchToA = [&] {
            return player->FreeSwitch(TrophyHeroType::A, TrophySwitchType::压轴下场,
                                      HeroHandOffType::RacingTrophyRelayEnterRoom);
        };
        bool needsLife = false;
        // A first refusal is answered by reviving hero A and trying once more. needsLife is true
        // only if that second attempt succeeds.
        if (!switchToA()) {
            if (const auto hero = client->GetHeroWithType(TrophyHeroType::A)) client->ReviveHero(hero->HeroID);
            needsLife = switchToA();
        }
        // If both attempts failed, the creature is still the old one, and its life and anger are
        // left alone.
        if (const auto now = creatures.GetPlayerCreature(static_cast<int32_t>(i)); now && now != player) {
            const FP least = Global::Define()->RacingTrophyRevivedHP;
            // With a least share of 0.3 and 1000 maximum life, a revived hero gets 300, and so
            // does one that switched in with less than 30%. A hero that switched at once with 50%
            // keeps its life.
            if (needsLife || now->LifeRate() < least) now->SetCurHP(now->BaseProperty()->RealMaxHP() * least, false);
            now->anger->SetAnger(rage);
        }
        if (client->IsMe()) GameUtils::PlayTrophyShows(TrophySwitchType::压轴下场, client->PlayerIndex);
    }
}

// Hero C fights the bosses.
void LevelSubSystem::OnPerformanceFinished() {
    if (!room->IsCurrentBossRoom()) return;
    CreatureSubSystem& creatures = Creatures();
    // Copied for the same reason as in OnRoomStartEvent: the switch may replace creatures while
    // the loop runs.
    const auto players = creatures.playerManager->players;
    for (size_t i = 0; i < players.size(); i++) {
        const Ref<PlayerCreature>& player = players[i];
        if (!player || !player->client || !player->client->CurrentHero ||
            player->client->CurrentHero->TrophyHeroType == TrophyHeroType::C)
            continue;
        const Ref<RGPlayer> client = player->client;
        const FP rage = player->BaseProperty()->CurAnger();
        // There is no revival here. If hero C can't take over, the current hero stays, and neither
        // the anger nor the show is touched.
        if (!player->FreeSwitch(TrophyHeroType::C, TrophySwitchType::压轴上场,
                                HeroHandOffType::RacingTrophyRelayEnterRoom))
            continue;
        if (const auto now = creatures.GetPlayerCreature(static_cast<int32_t>(i))) now->anger->SetAnger(rage);
        if (client->IsMe()) GameUtils::PlayTrophyShows(TrophySwitchType::压轴上场, client->PlayerIndex);
    }
}

} // namespace battle
