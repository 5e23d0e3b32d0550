/*
 * Builds rule objects from pairs of a gameplay kind and an ID, and passes time, room and creature
 * events on to them. The modes of the run and those of the rift live in two lists; InitMode
 * extends one of them and publishes both as a new combined list, which notifications and lookups
 * read. OnRoomLoaded drives the setup: first the rift's modes, then added ones, then once the
 * run's own, and only after that do the modes hear of the room. A query finds its mode by kind and
 * falls back to a neutral value, while flags that are read often are cached by
 * RefreshFastMultiple.
 */
#include "battle/levels/RacingSubSystem.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/ChallengeSubSystem.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/modes/AutoCombatMode.h"
#include "battle/levels/modes/BattleTimeLimitMode.h"
#include "battle/levels/modes/BeatMode.h"
#include "battle/levels/modes/CycleMode.h"
#include "battle/levels/modes/GameEnterMode.h"
#include "battle/levels/modes/LifeMode.h"
#include "battle/levels/modes/OnlineMode.h"
#include "battle/levels/modes/RaceMode.h"
#include "battle/levels/modes/ScoreMode.h"
#include "battle/levels/modes/SettingModes.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/Shows.h"
#include "config/records/GameplayOnlineDefine.h"
#include "config/records/InfiniteModeDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/RiftDefine.h"

#include <algorithm>

namespace battle {

namespace {

// Works for any record with the parallel lists GameplayType and GameplayID: entry i of one belongs
// to entry i of the other. Types {Score, Life} with IDs {4, 7} append (Score, 4) and (Life, 7).
template <class Define>
void Append(std::vector<GameplayIDPair>& list, const Define& define) {
    for (int32_t i = 0; i < define.GameplayType.Count(); i++)
        list.push_back({define.GameplayType[i], define.GameplayID.Get(i)});
}

// Challenges are optional: without their subsystem the list stays as it is. Group Init supplies
// modes for the run, group Extra those for a rift.
void AppendChallenges(std::vector<GameplayIDPair>& list, ChallengeSubSystem::Group group) {
    if (const auto challenges = GameSystemManager::Get<ChallengeSubSystem>()) challenges->GetGameModes(group, list);
}

} // namespace

// The combined list starts empty rather than null, so lookups and notifications can dereference it
// before the first room has loaded.
RacingSubSystem::RacingSubSystem() : all_(std::make_shared<const Modes>()) {}
// Defined here because the header only forward-declares the mode types that the lists refer to.
RacingSubSystem::~RacingSubSystem() = default;

// OnEnemyDying isn't registered here: it is public and has to be called directly. Revive, in
// contrast, is private and is reached through its event.
void RacingSubSystem::Initialize() {
    Register<&RacingSubSystem::Revive>(GameEventDef::Revive);
    Register<&RacingSubSystem::OnRoomWaveCreated>(GameEventDef::RoomWaveCreated);
    Register<&RacingSubSystem::OnRoomLoaded>(GameEventDef::RoomLoaded);
    Register<&RacingSubSystem::OnRoomCleaned>(GameEventDef::RoomCleaned);
    Register<&RacingSubSystem::OnMonsterSpawnedEvent>(GameEventDef::MonsterSpawnedEvent);
    Register<&RacingSubSystem::OnUnloadRoom>(GameEventDef::UnloadRoom);
    Register<&RacingSubSystem::OnLastKeyMonsterDying>(GameEventDef::LastKeyMonsterDying);
    Register<&RacingSubSystem::OnPlayerDieEvent>(GameEventDef::PlayerDieEvent);
}

// Notifications to the modes.

template <class Call>
void RacingSubSystem::ForeachMode(Call call) const {
    // InitMode replaces all_ instead of changing the list it points to, so this copy keeps the
    // iterated list alive. If a mode triggers a rebuild during the call, the modes of the old list
    // still get this notification and the new ones don't.
    const std::shared_ptr<const Modes> modes = all_;
    for (const Ref<RacingModeBase>& mode : *modes) call(*mode);
}

void RacingSubSystem::OnTick(FP deltaTime) {
    // Modes don't advance during a performance, so whatever they count in OnTick stands still
    // until it ends.
    if (GameEnvironment::Status() == GameStatus::Performance) return;
    ForeachMode([&](RacingModeBase& mode) { mode.OnTick(deltaTime); });
}
void RacingSubSystem::OnRoomWaveCreated(Room* room, int32_t waveIndex) {
    ForeachMode([&](RacingModeBase& mode) { mode.OnRoomWaveCreated(room, waveIndex); });
}
// The clear event and its ID are dropped; modes only learn whether the room was passed.
void RacingSubSystem::OnRoomCleaned(Room* room, bool passed, RoomClearEvent, int32_t) {
    ForeachMode([&](RacingModeBase& mode) { mode.OnRoomCleaned(room, passed); });
}
void RacingSubSystem::OnMonsterSpawnedEvent(MonsterCreature* monster) {
    ForeachMode([&](RacingModeBase& mode) { mode.OnMonsterSpawnedEvent(monster); });
}
void RacingSubSystem::OnEnemyDying(BattleCreature* monster, int32_t liveCount) {
    ForeachMode([&](RacingModeBase& mode) { mode.OnEnemyDying(monster, liveCount); });
}
void RacingSubSystem::OnUnloadRoom() {
    ForeachMode([](RacingModeBase& mode) { mode.OnUnloadRoom(); });
}
void RacingSubSystem::OnLastKeyMonsterDying() {
    if (const auto mode = GetMode<BattleTimeLimitMode>()) mode->OnLastKeyMonsterDying();
}
// The death of any player stops the beat line, whichever player it is.
void RacingSubSystem::OnPlayerDieEvent(PlayerCreature*) {
    if (const auto mode = GetMode<BeatMode>()) mode->StopBeatLine();
}

// Creating and removing modes.

void RacingSubSystem::OnRoomLoaded(Room* room, bool hasDoneWaves, bool) {
    // Rift modes come first so that the saved counters, which InitRunGameplay restores over the
    // combined list, also reach them when a run resumes inside a rift.
    InitRiftGameplay(room->location.riftID);
    // The exchange empties the pending list before the modes are built, so each addition is
    // applied once. They go into the run's list and therefore outlast a change of rift.
    if (!additionGameplay_.empty()) InitMode(modes_, std::exchange(additionGameplay_, {}));
    if (!initialized_) InitRunGameplay();
    ForeachMode([&](RacingModeBase& mode) { mode.OnRoomLoaded(room, hasDoneWaves); });
}

// Runs once, on the first loaded room. It has to follow InitRiftGameplay, because the restored
// values are assigned to modes that already exist.
void RacingSubSystem::InitRunGameplay() {
    const std::vector<GameplayIDPair> list = GetGameModes();
    if (!list.empty()) {
        InitMode(modes_, list);
        RefreshFastMultiple();
    }
    // Set even if there are no modes, so that later rooms don't collect the list again.
    initialized_ = true;
    // A saved run continues here. Counters and cycles are matched to modes by position, so this
    // must come after the lists are built and sorted.
    if (const Ref<BreakPoint> saved = GameSystemManager::Get<LevelSubSystem>()->GetBreakPointData()) {
        SetExtraMonsterCounter(saved->Basic.ExtraMonsterCounter);
        SetCycles(saved->Basic.Cycles);
    }
    // In auto combat the AI plays the heroes: each one reloads it, and the player's slide, drag
    // and click input is switched off.
    if (!flags_.autoCombat) return;
    for (const Ref<PlayerCreature>& hero : GameSystemManager::Get<CreatureSubSystem>()->playerManager->Heroes())
        hero->ReloadAI();
    for (const InputType input : {InputType::Slide, InputType::Drag, InputType::Click})
        Shows::GameShows()->ComplexShows()->EnableInput(input, false);
}

// Collects the run's modes in the order endless run, level, challenges. Without a level config
// only the challenges remain, and their modes are added without a check for duplicates.
std::vector<GameplayIDPair> RacingSubSystem::GetGameModes() const {
    std::vector<GameplayIDPair> list;
    if (const LevelDefine* level = RGDataManager::Instance().RGData->GetLevelConfig()) {
        const InfiniteModeDefine* infinite = GameSystemManager::Get<LevelSubSystem>()->InfiniteModeDef;
        if (infinite) Append(list, *infinite);
        // If the endless run defines a mode, it replaces the level's definition.
        std::vector<GameplayIDPair> ofLevel;
        Append(ofLevel, *level);
        // ExtraSpawn and Cycle add up instead of being replaced. If the endless run defines Life
        // and Cycle, and the level Life, Cycle and Score, the result is the endless Life and Cycle
        // followed by the level's Cycle and Score.
        for (const GameplayIDPair& pair : ofLevel)
            if (pair.gameplay == Gameplay::ExtraSpawn || pair.gameplay == Gameplay::Cycle || !infinite ||
                !infinite->GameplayType.Contains(pair.gameplay))
                list.push_back(pair);
    }
    AppendChallenges(list, ChallengeSubSystem::Group::Init);
    return list;
}

// Swaps the rift's modes when the rift changes; further rooms of the same rift keep theirs, with
// their state. ID 0 is the main path, which has no modes of this kind and is also the initial
// value, so a run that starts there returns at once.
void RacingSubSystem::InitRiftGameplay(int32_t riftID) {
    if (riftID == extraModeRiftID_) return;
    extraModeRiftID_ = riftID;
    const bool hadModes = !extraModes_.empty();
    extraModes_.clear();
    std::vector<GameplayIDPair> list;
    if (riftID != 0) {
        const auto rift = ConfigData().GetRiftByID(riftID);
        // The types and IDs are paired by index, so a record whose lists differ in length adds no
        // modes. Challenges are still added.
        if (rift && rift->GameplayType.size() == rift->GameplayID.size()) Append(list, *rift);
        AppendChallenges(list, ChallengeSubSystem::Group::Extra);
    }
    // An empty list must still go through InitMode if there were modes before. Otherwise all_
    // would keep the old rift's modes and the flags would stay set after the player has left.
    if (!hadModes && list.empty()) return;
    InitMode(extraModes_, list);
    RefreshFastMultiple();
}

// These modes share the list with the rift's own, so the next change of rift removes them too.
void RacingSubSystem::AddExtraGameplay(const std::vector<GameplayIDPair>& list) {
    InitMode(extraModes_, list);
    RefreshFastMultiple();
}

// Appends to the target without removing anything, then sorts it and republishes both lists. The
// only flags it sets are the two below, and it clears none; a caller that needs all of them up to
// date calls RefreshFastMultiple afterwards.
void RacingSubSystem::InitMode(Modes& target, const std::vector<GameplayIDPair>& list) {
    bool hasBeat = false;
    for (const GameplayIDPair& pair : list) {
        Ref<RacingModeBase> mode = CreateMode(pair);
        // CreateMode returns null for a kind that has no mode object, a missing record or an
        // unsuitable run. Such a pair must not set a flag either.
        if (!mode) continue;
        if (pair.gameplay == Gameplay::DisableBulletTimeAndFramePause) flags_.disableBulletTimeAndFramePause = true;
        if (pair.gameplay == Gameplay::AutoCombat) flags_.autoCombat = true;
        hasBeat = hasBeat || pair.gameplay == Gameplay::Beat;
        target.push_back(std::move(mode));
    }
    // The sort has to be stable: modes of the same kind keep their order of creation, which the
    // saved counters and cycles rely on.
    std::ranges::stable_sort(target, {}, [](const Ref<RacingModeBase>& mode) { return mode->gameplay; });
    // The run's modes precede the rift's, and the combined list isn't sorted again. A lookup that
    // takes the first match therefore prefers the run's mode to a rift's mode of the same kind.
    Modes all = modes_;
    all.insert(all.end(), extraModes_.begin(), extraModes_.end());
    all_ = std::make_shared<const Modes>(std::move(all));

    // Covers only the modes created by this call, so a later addition of other modes doesn't
    // repeat the steps for the heroes.
    if (!hasBeat) return;
    // Heroes aren't used in music mode.
    for (const Ref<PlayerCreature>& hero : GameSystemManager::Get<CreatureSubSystem>()->playerManager->Heroes()) {
        hero->ShowBody(false);
        hero->DestroyBehaviorTree();
    }
}

// Returns null if the pair yields no mode. Some kinds look up a record by the ID, some pass the ID
// straight to the constructor, and some ignore it.
Ref<RacingModeBase> RacingSubSystem::CreateMode(GameplayIDPair pair) {
    const config::Config& config = ConfigData();
    // The first argument only carries the mode's type, because a lambda's template parameter can't
    // be named conveniently in a call. A missing record is logged and skipped, so the other modes
    // still start.
    const auto with = [&]<class Mode>(std::type_identity<Mode>, const auto& define) -> Ref<RacingModeBase> {
        if (define) return Make<Mode>(*define);
        GAME_ERROR("There is no record {0} for the play mode {1}.", pair.id, pair.gameplay);
        return nullptr;
    };
    switch (pair.gameplay) {
    case Gameplay::Score: return with(std::type_identity<ScoreMode>(), config.GetGameplayScoreByID(pair.id));
    case Gameplay::Racing: return with(std::type_identity<RaceMode>(), config.GetGameplayRacingByID(pair.id));
    case Gameplay::Life: return with(std::type_identity<LifeMode>(), config.GetGameplayLifeByID(pair.id));
    case Gameplay::Fast: return Make<FastMode>(pair.id);
    case Gameplay::ExtraSpawn: return with(std::type_identity<GameEnterMode>(), config.GetGameplayEnterByID(pair.id));
    case Gameplay::Cycle: return with(std::type_identity<CycleMode>(), config.GetGameplayCycleByID(pair.id));
    case Gameplay::Online: {
        const RGDataManager& run = RGDataManager::Instance();
        // A single player run skips this mode without an error, before the record is even looked
        // up.
        if (run.IsSinglePlayerMode()) return nullptr;
        const auto define = config.GetGameplayOnlineByID(pair.id);
        // The ratio is kept in the subsystem, so GetMonsterHPRatio needs no lookup. It is chosen
        // by the number of players at the moment the mode is created.
        if (define && !define->MonsterHPRatio.empty())
            monsterHPRatio_ = define->MonsterHPRatio.ForStep(run.PlayerCount());
        return with(std::type_identity<OnlineMode>(), define);
    }
    case Gameplay::FixedCameraDistance: return Make<FixedCameraDistanceMode>(pair.id);
    case Gameplay::DisableBulletTimeAndFramePause: return Make<DisableBulletTimeAndFramePauseMode>();
    case Gameplay::AutoCombat: return Make<AutoCombatMode>();
    case Gameplay::MonsterDropPerform:
        return with(std::type_identity<MonsterDropPerformMode>(), config.GetGameplayMonsterDropPerformByID(pair.id));
    case Gameplay::Beat: return with(std::type_identity<BeatMode>(), config.GetGameplayBeatByID(pair.id));
    case Gameplay::FinalRoomRetryRule: return Make<FinalBossRoomRechallengeMode>();
    case Gameplay::BattleTimeLimit:
        // An ID below 1 means no time limit, and the countdown queries then return 0.
        return pair.id < 1 ? nullptr : Ref<RacingModeBase>(Make<BattleTimeLimitMode>(pair.id));
    default: return nullptr; // read directly from the level by other code
    }
}

// Recomputes all the cached flags, not just the fast multiple. It reads the combined list, so it
// must run after InitMode; building the struct anew also clears the flags of modes that are gone.
void RacingSubSystem::RefreshFastMultiple() {
    flags_ = {.beat = HasModeEnabled(Gameplay::Beat),
              .fast = HasModeEnabled(Gameplay::Fast),
              .rechallengeFinalBoss = HasModeEnabled(Gameplay::FinalRoomRetryRule),
              .disableBulletTimeAndFramePause = HasModeEnabled(Gameplay::DisableBulletTimeAndFramePause),
              .autoCombat = HasModeEnabled(Gameplay::AutoCombat)};
    fastMultiple_ = 0;
    // The last Fast mode wins: with a multiple of 2 in the run and 3 in the rift, the result is 3.
    ForeachMode([&](const RacingModeBase& mode) {
        if (mode.gameplay == Gameplay::Fast) fastMultiple_ = static_cast<const FastMode&>(mode).multiple;
    });
}

// Queries.

template <class T>
Maybe<T> RacingSubSystem::GetMode() const {
    // Returns the first mode of the kind. The cast relies on CreateMode building exactly one class
    // for each kind, which T::Gameplay has to name.
    for (const Ref<RacingModeBase>& mode : *all_)
        if (mode->gameplay == T::Gameplay) return static_cast<T*>(mode.Get());
    return nullptr;
}

bool RacingSubSystem::HasModeEnabled(Gameplay gameplay) const {
    return std::ranges::find(*all_, gameplay, [](const Ref<RacingModeBase>& mode) { return mode->gameplay; }) !=
           all_->end();
}

bool RacingSubSystem::IsFastMode(FP& multiple) const {
    multiple = fastMultiple_;
    return flags_.fast;
}

// The scale is 1 without such a mode, so a caller may multiply by it without checking the result.
bool RacingSubSystem::IsFixedCameraDistance(FP& scale) const {
    const auto mode = GetMode<FixedCameraDistanceMode>();
    scale = mode ? mode->scale : FP(1);
    return static_cast<bool>(mode);
}

int32_t RacingSubSystem::GetBuffID(Quality quality) const {
    const auto mode = GetMode<MonsterDropPerformMode>();
    return mode ? mode->GetBuffID(quality) : 0;
}

bool RacingSubSystem::IsBossCharged() const {
    const auto mode = GetMode<RaceMode>();
    return mode && mode->chargeDone;
}

// Asks the current room rather than a mode, so the answer doesn't depend on a race being active.
// It is false while there is no level or no room.
bool RacingSubSystem::IsCurrentLastBossRoom() const {
    const auto level = GameSystemManager::Get<LevelSubSystem>();
    return level && level->room && level->room->IsCurrentLastBossRoom();
}

FP RacingSubSystem::GetRacingCountdown() const {
    const auto mode = GetMode<RaceMode>();
    return mode ? mode->racingTimer : FP(0);
}

int32_t RacingSubSystem::GetBossFloorIndex() const {
    const auto mode = GetMode<RaceMode>();
    return mode ? mode->bossFloorIndex : 0;
}

// Only the race's share is rounded down, as the kill score is already whole: 12.7 and 30 give 42.
// Either mode may be missing and then adds 0.
FP RacingSubSystem::GetTotalBossScore() const {
    const auto mode = GetMode<RaceMode>();
    return base::Floor(mode ? mode->extraBossScore : FP(0)) + GetKillScoreInScoreMode();
}

int32_t RacingSubSystem::GetKillScoreInScoreMode() const {
    const auto mode = GetMode<ScoreMode>();
    return mode ? mode->KillBossScore() : 0;
}

// Merges the parts of up to three modes. Race and Life fill in their fields even without a Score
// mode, on top of a default structure.
ScoreStructure RacingSubSystem::GetScoreStructure() const {
    const auto score = GetMode<ScoreMode>();
    ScoreStructure parts = score ? score->Parts() : ScoreStructure();
    if (const auto race = GetMode<RaceMode>()) parts.extraBossScoreBase = race->extraBossScoreBase;
    if (const auto life = GetMode<LifeMode>()) parts.reviveFloors = life->reviveFloors;
    return parts;
}

Maybe<const GameplayScoreDefine> RacingSubSystem::GetScoreDefine() const {
    const auto mode = GetMode<ScoreMode>();
    return mode ? &mode->define : nullptr;
}

FP RacingSubSystem::GetTimeLimitCountdown() const {
    const auto mode = GetMode<BattleTimeLimitMode>();
    return mode ? mode->countdown : FP(0);
}

FP RacingSubSystem::GetTimeLimitDuration() const {
    const auto mode = GetMode<BattleTimeLimitMode>();
    return mode ? mode->Duration() : FP(0);
}

std::string RacingSubSystem::GetBeatBGM() const {
    const auto mode = GetMode<BeatMode>();
    return mode ? mode->Bgm() : "";
}

BeatResult RacingSubSystem::GetBeatResult() const {
    const auto mode = GetMode<BeatMode>();
    return mode ? mode->GetResult() : BeatResult();
}

FP RacingSubSystem::GetBeatTimer() const {
    const auto mode = GetMode<BeatMode>();
    return mode ? mode->GetTimer() : FP(0);
}

FP RacingSubSystem::GetBeatCountdown() const {
    const auto mode = GetMode<BeatMode>();
    return mode ? mode->GetCountdown() : FP(0);
}

void RacingSubSystem::AddBeatScore(int32_t score) {
    if (const auto mode = GetMode<BeatMode>()) mode->AddScore(score);
}

void RacingSubSystem::HandleBeatCommand(BeatCommand cmd) {
    if (const auto mode = GetMode<BeatMode>()) mode->HandleCommand(cmd);
}

void RacingSubSystem::StartBeatLine() {
    if (const auto mode = GetMode<BeatMode>()) mode->StartBeatLine();
}

Maybe<const GameplayLifeDefine> RacingSubSystem::GetLifeDefine() const {
    const auto mode = GetMode<LifeMode>();
    return mode ? &mode->define : nullptr;
}

bool RacingSubSystem::HasRescueChance() const {
    const auto mode = GetMode<LifeMode>();
    return mode && mode->HasRescueChance();
}

bool RacingSubSystem::HasChanceRevivingOrRelaying(const PlayerCreature* excludePlayer) const {
    const auto mode = GetMode<LifeMode>();
    return mode && mode->HasChanceRevivingOrRelaying(excludePlayer);
}

void RacingSubSystem::BeginResurgenceDialogCountdown(PlayerCreature* player) {
    if (const auto mode = GetMode<LifeMode>()) mode->BeginResurgenceDialogCountdown(player);
}

void RacingSubSystem::EndResurgenceDialogCountdown(PlayerCreature* player) {
    if (const auto mode = GetMode<LifeMode>()) mode->EndResurgenceDialogCountdown(player);
}

void RacingSubSystem::DeclineRelay(PlayerCreature* player) {
    if (const auto mode = GetMode<LifeMode>()) mode->DeclineRelay(player);
}

void RacingSubSystem::CheckFailureCondition(ForgetType type) {
    if (const auto mode = GetMode<LifeMode>()) mode->CheckFailureCondition(type);
}

// The mode handles the choice first, so that the failure check after a Forget sees its result.
// That check runs only for Forget.
void RacingSubSystem::Revive(int32_t playerIndex, ReviveType type, int32_t heroID, ReviveCostType costType) {
    if (const auto mode = GetMode<LifeMode>()) mode->Revive(playerIndex, type, heroID, costType);
    if (type == ReviveType::Forget) CheckFailureCondition(ForgetType::Revive);
}

// The player's remaining count is read only in a single player run with the retry rule. Otherwise
// the count is 0, and so the result is false.
bool RacingSubSystem::CanRechanllengeFinalBoss(int32_t& count) const {
    const RGDataManager& run = RGDataManager::Instance();
    count = flags_.rechallengeFinalBoss && run.IsSinglePlayerMode() ? run.MyOwnPlayer()->FinalRoomRechallengeCount : 0;
    return count > 0;
}

Maybe<const GameplayOnlineDefine> RacingSubSystem::GetOnlineDefine() const {
    const auto mode = GetMode<OnlineMode>();
    return mode ? &mode->define : nullptr;
}

void RacingSubSystem::BeginReadyCountdown() {
    if (const auto mode = GetMode<OnlineMode>()) mode->BeginReadyCountdown();
}

// Hands out one pending event and removes it from its mode, so no event is used twice. With two
// cycles that both have one, the first call returns the first cycle's, the second call the
// other's, and the third returns false with a default event.
bool RacingSubSystem::TryUseExtraRoomEvent(ExtraEvent& extraEvent) {
    extraEvent = {};
    for (const Ref<RacingModeBase>& mode : *all_) {
        if (mode->gameplay != Gameplay::Cycle) continue;
        auto& cycle = static_cast<CycleMode&>(*mode);
        if (!cycle.extraEvent) continue;
        extraEvent = *std::exchange(cycle.extraEvent, std::nullopt);
        return true;
    }
    return false;
}

// Passes the same list to each ExtraSpawn mode in turn, so one list gathers the challenges of the
// run and of the rift.
void RacingSubSystem::ExtractRoomChallenges(std::vector<const RoomChallengeDefine*>& list) {
    for (const Ref<RacingModeBase>& mode : *all_)
        if (mode->gameplay == Gameplay::ExtraSpawn) static_cast<GameEnterMode&>(*mode).ExtractRoomChallenges(list);
}

// The counters carry no ID, only their position among the ExtraSpawn modes of the combined list.
// SetExtraMonsterCounter has to walk the same order to give them back.
std::vector<int32_t> RacingSubSystem::GetExtraMonsterCounter() const {
    std::vector<int32_t> counters;
    for (const Ref<RacingModeBase>& mode : *all_)
        if (mode->gameplay == Gameplay::ExtraSpawn) counters.push_back(static_cast<GameEnterMode&>(*mode).counter);
    return counters;
}

// Sizes may differ: surplus counters are ignored, and modes without one keep their value. With {3,
// 5} and three modes, the first two get 3 and 5.
void RacingSubSystem::SetExtraMonsterCounter(const std::vector<int32_t>& counters) {
    size_t next = 0;
    for (const Ref<RacingModeBase>& mode : *all_)
        if (mode->gameplay == Gameplay::ExtraSpawn && next < counters.size())
            static_cast<GameEnterMode&>(*mode).counter = counters[next++];
}

// As with the counters, a state is identified only by its position among the Cycle modes.
std::vector<CycleState> RacingSubSystem::GetCycles() const {
    std::vector<CycleState> cycles;
    for (const Ref<RacingModeBase>& mode : *all_)
        if (mode->gameplay == Gameplay::Cycle) cycles.push_back(static_cast<const CycleMode&>(*mode).State());
    return cycles;
}

// Hands each saved state to the Cycle mode at the same position through Continue. Modes beyond the
// end of the list keep their fresh state.
void RacingSubSystem::SetCycles(const std::vector<CycleState>& cycles) {
    size_t next = 0;
    for (const Ref<RacingModeBase>& mode : *all_)
        if (mode->gameplay == Gameplay::Cycle && next < cycles.size())
            static_cast<CycleMode&>(*mode).Continue(cycles[next++]);
}

} // namespace battle
