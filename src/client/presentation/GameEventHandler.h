// Turns what the battle core reports into client events, views, saves and calls to the run's driver. One for each run.
#pragma once

#include "base/OwnerScope.h"
#include "battle/shell/IGameEventHandler.h"
#include "client/Names.h"

namespace client {

class DPTaskEventHandler;

class GameEventHandler final : public battle::IGameEventHandler {
public:
    GameEventHandler();
    ~GameEventHandler() override;
    void Release();

    // Null unless the run is a single player's.
    battle::IDPTaskEventHandler* DPTaskEvent() override;
    // The end of a run after a death.
    void ShowResult(bool passed, bool isDroppedBP);
    // The player's own heroes that took part.
    static std::vector<int32_t> GetPlayedHeroList();

    // Rooms, stories and the run's flow: GameEventHandler.cpp
    void OnRoomLoading(battle::IRoomInfo* room, bool hasDoneWaves, bool hasBossPerformance) override;
    void OnEnterFirstRoom() override;
    void OnRoomLoaded(battle::IRoomInfo* room, bool hasDoneWaves, bool hasBossPerformance) override;
    void OnBattleStageBegin() override;
    void OnRoomWaveCleaned(battle::IRoomInfo* room, int32_t waveIndex, int32_t totalWave) override;
    void OnRoomCleaned(battle::IRoomInfo* room, bool passed, config::RoomClearEvent eventType,
                       int32_t eventID) override;
    void OnEnterDoor(battle::IRoomInfo* room, bool passed, bool hasDoneWaves,
                     const battle::RoomTopologyLocation& nextLocation) override;
    void OnGameEnd(const battle::BattleKeyData& data) override;
    void OnFirstMonsterCreated(battle::IRoomInfo* room) override;
    void OnLevelChallengeChanged() override;
    void OnRogueEvent(int32_t eventIndex, battle::RogueEventStage eventStage, const engine::Table* args) override;
    void OnRacingEvent(battle::RacingEvent racingEvent, const engine::Table* args) override;
    void OnRoomChallengeEvent(battle::RoomChallengeEvent challengeEvent, const engine::Table* args) override;
    void OnSettingsChanged(battle::SettingsField field) override;
    void OnRequestShowingGate() override;
    void OnShowGate() override;
    void OnStoryStageBegin() override;
    void OnStoryStageEnd() override;
    void OnBeatUIEvent(config::BeatUIEffect uiEffect) override;
    void OnFeedbackEvent(battle::BeatOccasion occasion, bool wrongCmd, battle::BeatFeedbackType feedbackType) override;
    void OnWaveGapTimeEnable(bool enabled, int32_t wave, int32_t totalWave) override;
    void OnWaveCountdownUpdate(int32_t countdown) override;
    void OnBeatModeScoreChanged(int32_t currentScore) override;
    void OnRoomTimeout() override;

    // Players, monsters, drops and tokens: GameEventHandlerCreatures.cpp
    void OnPlayerCreated(battle::IPlayerCreatureInfo* player) override;
    void OnPlayerDied(battle::IPlayerCreatureInfo* player, battle::IRoomInfo* room) override;
    void OnPlayerResurgenceDialog(battle::IPlayerCreatureInfo* player, const config::GameplayLifeDefine* lifeDef,
                                  bool playAnimDone) override;
    void OnPlayerResurgenceDialogTimeout(battle::IPlayerCreatureInfo* player) override;
    void OnPlayerResurgence(battle::IPlayerCreatureInfo*, battle::ReviveType) override {}
    void OnPlayerRechallengeFinalBossDialog() override;
    void OnPlayerChatBubble(battle::IPlayerCreatureInfo* player, int32_t chatBubbleID) override;
    void OnPurchaseCatchMonsterItemDialog(const config::CatchMonsterRegionDefine* def,
                                          int32_t purchasedByAdvertiseCount, int32_t purchasedByFodderCount,
                                          int32_t purchasedByGemCount) override;
    void OnSkillConstructed(battle::ISkillInfo* skill) override;
    void OnUltimateSkillChanged(int32_t skillID) override;
    void OnMonsterCreated(battle::ICreatureInfo*) override { CountMonsters(monsters_ + 1); }
    void OnBossCreated(const OrderedMap<int32_t, battle::ICreatureInfo*>& bosses) override;
    void OnMonsterDying(battle::ICreatureInfo* monster, const battle::HurtingReason& reason) override;
    void OnMonsterDestroyed(battle::ICreatureInfo* monster) override;
    void OnLastKeyMonsterDying(battle::ICreatureInfo* monster) override;
    void OnAwardDropped(const std::vector<battle::StuffProto>& goodsList, battle::ICreatureInfo* from) override;
    void OnCoinDropped(battle::ICreatureInfo* from, battle::ICreatureInfo* targetPlayer) override;
    void OnGatherDropped(bool reachGate) override;
    void OnPlayerTokenChanged(battle::RGPlayer* client, config::Token type, int32_t addition, int32_t total) override;
    void OnAttendantChanged() override;
    void OnCountedAffixeChanged() override;
    void OnHeroHandOff(int32_t oldHeroID, int32_t newHeroID, battle::HeroHandOffType handOffType,
                       const engine::Table* args) override;
    void OnSwitchWeapon(int32_t weaponID) override;

private:
    static constexpr std::string_view LogTag = "GameEvent";

    static bool IsPlayback();
    static void CloseRevivePopups();
    void ReportDeveloperCommands();

    void CountMonsters(int32_t count);
    void PlayBossKill(battle::ICreatureInfo* boss);
    static Task<> MoveCameraToKilledBoss(WeakRef<battle::ICreatureInfo> boss);

    int32_t monsters_ = 0;
    Ref<DPTaskEventHandler> taskHandler_;
    OwnerScope scope_;
};

} // namespace client
