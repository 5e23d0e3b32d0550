// Runs the play modes: rule objects that are enabled by the level, an endless run, the current rift or a challenge.
// Notifies them of room and creature events, and answers queries about their rules.
//
//   if (Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>(); racing && racing->IsAutoCombat())
//   ...
//
// Queries about a mode that isn't active return a neutral value.
#pragma once

#include "battle/levels/BeatResult.h"
#include "battle/levels/GameplayIDPair.h"
#include "battle/levels/ScoreStructure.h"
#include "battle/shell/GameSystemBase.h"

#include <memory>
#include <string>
#include <vector>

namespace config {
enum class BeatCommand : int32_t;
enum class Quality : int32_t;
enum class RoomClearEvent : int32_t;
struct GameplayLifeDefine;
struct GameplayOnlineDefine;
struct GameplayScoreDefine;
struct RoomChallengeDefine;
} // namespace config

namespace battle {

class RacingModeBase;
struct CycleState;
enum class ReviveCostType : int32_t;
enum class ReviveType : int32_t;

enum class ForgetType : int32_t { Revive, Relay };

// An additional event for a cleared room that has none.
struct ExtraEvent {
    int32_t eventID = 0;
    RoomClearEvent clearEvent{};
};

class RacingSubSystem final : public GameSystemBase {
public:
    static constexpr SubSytemType Type = SubSytemType::Race;

    RacingSubSystem();
    ~RacingSubSystem() override;
    void Initialize() override;
    void OnTick(FP deltaTime) override;

    bool HasModeEnabled(Gameplay gameplay) const;
    // Enable more modes for the run from the next room on, or for the rift immediately.
    void SetAdditionGameplay(std::vector<GameplayIDPair> list) { additionGameplay_ = std::move(list); }
    void AddExtraGameplay(const std::vector<GameplayIDPair>& list);

    bool IsFastMode(FP& multiple) const; // sets 0 if inactive
    bool IsFixedCameraDistance(FP& scale) const;
    bool IsBulletTimeAndFramePauseDisabled() const { return flags_.disableBulletTimeAndFramePause; }
    bool IsAutoCombat() const { return flags_.autoCombat; }
    // Returns the buff of a creature that drops an item of this quality; 0 for none.
    int32_t GetBuffID(Quality quality) const;
    // Increases with the number of players.
    FP GetMonsterHPRatio() const { return monsterHPRatio_; }

    // The race to the boss, its time limit and the score.
    bool IsBossCharged() const;
    bool IsCurrentLastBossRoom() const;
    FP GetRacingCountdown() const;
    int32_t GetBossFloorIndex() const;
    FP GetTotalBossScore() const;
    int32_t GetKillScoreInScoreMode() const;
    ScoreStructure GetScoreStructure() const;
    Maybe<const GameplayScoreDefine> GetScoreDefine() const;
    FP GetTimeLimitCountdown() const;
    FP GetTimeLimitDuration() const;

    // Music mode.
    bool IsBeatMode() const { return flags_.beat; }
    std::string GetBeatBGM() const;
    BeatResult GetBeatResult() const;
    FP GetBeatTimer() const;
    FP GetBeatCountdown() const;
    void AddBeatScore(int32_t score);
    void HandleBeatCommand(BeatCommand cmd);
    void StartBeatLine();

    // Revival after a death. GetLifeDefine returns null if the run doesn't allow it.
    Maybe<const GameplayLifeDefine> GetLifeDefine() const;
    bool HasRescueChance() const;
    bool HasChanceRevivingOrRelaying(const PlayerCreature* excludePlayer) const;
    void BeginResurgenceDialogCountdown(PlayerCreature* player);
    void EndResurgenceDialogCountdown(PlayerCreature* player);
    void DeclineRelay(PlayerCreature* player); // in a shared run
    void CheckFailureCondition(ForgetType type);
    bool CanRechanllengeFinalBoss(int32_t& count) const;

    // Multiplayer.
    Maybe<const GameplayOnlineDefine> GetOnlineDefine() const;
    void BeginReadyCountdown();

    // Room extras from play modes.
    bool TryUseExtraRoomEvent(ExtraEvent& extraEvent);
    void ExtractRoomChallenges(std::vector<const RoomChallengeDefine*>& list);
    std::vector<int32_t> GetExtraMonsterCounter() const; // for the snapshot
    void SetExtraMonsterCounter(const std::vector<int32_t>& counters);
    std::vector<CycleState> GetCycles() const;
    void SetCycles(const std::vector<CycleState>& cycles);

    // Called for every dying monster with the number of remaining ones.
    void OnEnemyDying(BattleCreature* monster, int32_t liveCount);

private:
    using Modes = std::vector<Ref<RacingModeBase>>;

    void Revive(int32_t playerIndex, ReviveType type, int32_t heroID, ReviveCostType costType);
    void OnRoomWaveCreated(Room* room, int32_t waveIndex);
    void OnRoomLoaded(Room* room, bool hasDoneWaves, bool continueWithBP);
    void OnRoomCleaned(Room* room, bool passed, RoomClearEvent eventType, int32_t eventID);
    void OnMonsterSpawnedEvent(MonsterCreature* monster);
    void OnUnloadRoom();
    void OnLastKeyMonsterDying();
    void OnPlayerDieEvent(PlayerCreature* player);

    void InitRiftGameplay(int32_t riftID);
    void InitRunGameplay();
    std::vector<GameplayIDPair> GetGameModes() const;
    void InitMode(Modes& target, const std::vector<GameplayIDPair>& list);
    Ref<RacingModeBase> CreateMode(GameplayIDPair pair);
    void RefreshFastMultiple();

    template <class T>
    Maybe<T> GetMode() const;
    template <class Call>
    void ForeachMode(Call call) const;

    // Cached because they are read in every frame.
    struct {
        bool beat = false;
        bool fast = false;
        bool rechallengeFinalBoss = false;
        bool disableBulletTimeAndFramePause = false;
        bool autoCombat = false;
    } flags_;
    Modes modes_;      // of the run, sorted by gameplay and then by creation
    Modes extraModes_; // of the rift
    // Both lists combined, for notifications. Iterations hold a reference, because a mode may load the next room.
    std::shared_ptr<const Modes> all_;
    FP fastMultiple_;
    bool initialized_ = false;
    int32_t extraModeRiftID_ = 0;
    std::vector<GameplayIDPair> additionGameplay_;
    FP monsterHPRatio_ = 1;
};

} // namespace battle
