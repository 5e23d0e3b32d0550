// Tracks the quests of a single-player run (DP quests). The battle core reports events; each updates counters and the
// context's parameters, and then the quests that listen to its occasion are checked. The quests are copies of the
// player's: their progress reaches the server only at the end of the run.
#pragma once

#include "base/OwnerScope.h"
#include "battle/shell/IDPTaskEventHandler.h"
#include "client/run/RunOptions.h"
#include "client/run/quests/DPTaskContext.h"
#include "config/enums/QuestOccasion.h"

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <vector>

namespace config {
struct LevelDefine;
}
namespace engine {
class Table;
}

namespace client {

class QuestData;

class DPTaskEventHandler final : public Object, public battle::IDPTaskEventHandler {
public:
    using Quests = std::vector<Ref<QuestData>>;

    // For the level of the break-point model, restored from the model's quest archive if it has one.
    DPTaskEventHandler();
    // The archive may be null, and is ignored if it is another level's.
    DPTaskEventHandler(int32_t levelID, const Quests& fightTasks, const DPTaskArchive* archive);
    ~DPTaskEventHandler() override;
    void Release();

    // --- events: DPTaskIntake.cpp. None of them throws.

    void OnGateOpen() override;
    void OnMonsterDied(const battle::KillInfo& killInfo) override;
    void OnUsedSkill(battle::ISkillInfo* skillInfo) override;
    void OnAdventureTokenChanged(config::Token tokenType, int32_t deltaValue, int32_t currentValue) override;
    void OnPlayerSummoned(battle::ICreatureInfo* creature) override;
    void OnEnhancedSkill() override;
    void OnRelicChanged(int32_t changedCount) override;
    void OnPlayerGetDamage(battle::SourceType sourceType, int32_t sourceID,
                           battle::ICreatureInfo* sourceCreature) override;
    // `isLifeKept`: the hit changed the player's life by zero or more.
    void OnPlayerHasBeenCollected(battle::SourceType sourceType, int32_t sourceID, bool isLifeKept) override;
    void OnAcceptNPCQuest(int32_t questID) override;
    void OnQuickKill() override;
    void OnQuitAdventure(QuitReason reason);

    // Updates the progress counts of the level's quests that are decided at the end of the run.
    void CheckAndRefreshQuitBattleDpQuestProgressCounter();
    // The quests that count something in the current room. Their progress counts follow the fight until the room
    // closes.
    Quests GetDpCurRoomTypeQuestList();

    // --- the archive and queries: DPTaskQueries.cpp

    DPTaskArchive GenerateDpTaskArchive() const;
    // Progress by quest id, of the quests that have changed in this run and haven't failed.
    OrderedMap<int32_t, int32_t> GetDpProgress() const;
    void ClearDirtyQuestID() { dirtyQuestIDs_.clear(); }
    Quests GetDpQuestOfLevel(int32_t levelID) const;
    int32_t GetHeroHurtTimes() const;
    const Quests& AllQuestData() const { return quests_; }
    const std::vector<int32_t>& AcceptQuestsIDInBattle() const { return npcQuestIDs_; }

private:
    // DPTaskEventHandler.cpp
    // Completes the quests of the level, but not those of keepers. For developers.
    void CompleteLevelQuests();
    void DispatchQuest(const Ref<QuestData>& quest);
    QuestData* FindQuest(int32_t questID) const;
    bool IsNpcQuest(const QuestData& quest) const;
    // `amount` is added to the progress of cumulative quests.
    void Trigger(config::QuestOccasion occasion, int32_t amount = 0);
    void CheckQuestSuccessCondition(QuestData& quest, int32_t amount);
    void CheckQuestFailCondition(QuestData& quest);
    void CountProgress(QuestData& quest);
    void ReportNpcQuests() const;
    void OnOpenDoor();
    void RemoveNpcQuest(int32_t questID);
    // Logs what a badly configured quest throws, so that neither the logic frame nor the other quests are affected.
    static void Guarded(const QuestData& quest, const std::function<void()>& check);

    // DPTaskIntake.cpp
    void OnTickEvent();
    void OnHeroHandOff(int32_t oldHeroID, int32_t newHeroID, battle::HeroHandOffType type, engine::Table* args);
    void SetParams(std::initializer_list<std::pair<config::QuestConditionType, DPTaskContext::Param>> params);
    void AddBuffsOf(battle::ICreatureInfo* creature, IdSets& buffsByRole);
    RoomDamage* CurrentRoomDamage();
    void OnGateOpenSetInputParam();
    void OnQuitAdventureSetInputParam(QuitReason reason);
    void CheckAndRefreshGateOpenDpQuestProgressCounter();
    void ClearRoomCounter();

    // DPTaskQueries.cpp
    void Restore(const DPTaskArchive& archive);

    const int32_t levelID_;
    DPTaskContext context_;
    Quests quests_;
    std::map<config::QuestOccasion, Quests> successQuests_;
    std::map<config::QuestOccasion, Quests> failQuests_;
    std::set<int32_t> dirtyQuestIDs_;
    std::map<int32_t, int32_t> startProcess_; // of each quest, without what this run has added
    std::vector<int32_t> npcQuestIDs_;        // accepted in the current room

    // Counted over the whole fight.
    EncounterSets fight_;
    RoomDamages roomDamages_;
    HitRecords playerCollected_;
    std::set<int32_t> monsterUsedSkill_; // creature ids
    std::vector<int32_t> relicChangedTimes_;
    int32_t relicChangedCount_ = 0;
    size_t countedRelics_ = 0;
    int32_t enhancedSkillTime_ = 0;
    int32_t heroHandOffTime_ = 0;
    int32_t heroChangedTime_ = 0; // hand-offs in relay rooms only

    // Counted in the current room.
    EncounterSets room_;
    SkillUses playerUseSkillCurRoom_;
    int32_t killedMonsterCount_ = 0;
    Quests curRoomTypeQuests_;
    std::vector<int32_t> roomChallengeIDs_;
    std::string killedModelName_;

    std::optional<battle::RoomTopologyLocation> lastLocation_; // the room whose gate opened last
    OwnerScope scope_;
};

} // namespace client
