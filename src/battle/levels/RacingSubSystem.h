// The play modes of a run: small rule objects that the level, an endless run, the rift that the players are in, or a
// challenge switches on. They hear of rooms and creatures here, and the rest of the battle asks here what they rule.
//
//   if (Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>(); racing && racing->IsAutoCombat())
//   ...
//
// A question about a mode that the run doesn't have gets a neutral answer.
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
enum class ReviveCostType : int32_t;
enum class ReviveType : int32_t;

enum class ForgetType : int32_t { Revive, Relay };

// An event for a room that has none once it is cleared.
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
    // More modes for the run from the next room on, or for the rift at once.
    void SetAdditionGameplay(std::vector<GameplayIDPair> list) { additionGameplay_ = std::move(list); }
    void AddExtraGameplay(const std::vector<GameplayIDPair>& list);

    bool IsFastMode(FP& multiple) const; // 0 without one
    bool IsFixedCameraDistance(FP& scale) const;
    bool IsBulletTimeAndFramePauseDisabled() const { return flags_.disableBulletTimeAndFramePause; }
    bool IsAutoCombat() const { return flags_.autoCombat; }
    // For a creature that drops something of this quality; 0 for none.
    int32_t GetBuffID(Quality quality) const;
    // The more players, the more life monsters have.
    FP GetMonsterHPRatio() const { return monsterHPRatio_; }

    // The race to the boss, its time and the score.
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

    // The music's beats.
    bool IsBeatMode() const { return flags_.beat; }
    std::string GetBeatBGM() const;
    BeatResult GetBeatResult() const;
    FP GetBeatTimer() const;
    FP GetBeatCountdown() const;
    void AddBeatScore(int32_t score);
    void HandleBeatCommand(BeatCommand cmd);
    void StartBeatLine();

    // How a death may go on. None where nobody comes back to life.
    Maybe<const GameplayLifeDefine> GetLifeDefine() const;
    bool HasRescueChance() const;
    bool HasChanceRevivingOrRelaying(const PlayerCreature* excludePlayer) const;
    void BeginResurgenceDialogCountdown(PlayerCreature* player);
    void EndResurgenceDialogCountdown(PlayerCreature* player);
    void CheckFailureCondition(ForgetType type);
    bool CanRechanllengeFinalBoss(int32_t& count) const;

    // Where several play.
    Maybe<const GameplayOnlineDefine> GetOnlineDefine() const;
    void BeginReadyCountdown();

    // What modes have in store for rooms.
    bool TryUseExtraRoomEvent(ExtraEvent& extraEvent);
    void ExtractRoomChallenges(std::vector<const RoomChallengeDefine*>& list);
    std::vector<int32_t> GetExtraMonsterCounter() const; // for the snapshot
    void SetExtraMonsterCounter(const std::vector<int32_t>& counters);

    // For every monster that dies, with the number of those who still live.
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

    // What is asked for in every frame.
    struct {
        bool beat = false;
        bool fast = false;
        bool rechallengeFinalBoss = false;
        bool disableBulletTimeAndFramePause = false;
        bool autoCombat = false;
    } flags_;
    Modes modes_;      // of the run, by gameplay and in the order in which they came
    Modes extraModes_; // of the rift
    // Both, as they are told of things. Whoever walks them keeps them: a mode may lead into the next room.
    std::shared_ptr<const Modes> all_;
    FP fastMultiple_;
    bool initialized_ = false;
    int32_t extraModeRiftID_ = 0;
    std::vector<GameplayIDPair> additionGameplay_;
    FP monsterHPRatio_ = 1;
};

} // namespace battle
