// The archive of DPTaskEventHandler, and what the run driver and the views ask it.
#include "battle/config/ConfigData.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/run/quests/DPTaskEventHandler.h"
#include "config/records/LevelDefine.h"
#include "config/records/QuestDefine.h"
#include "config/records/QuestResult.h"

#include <algorithm>

namespace client {

using config::QuestDamageType;

namespace {

// Counters from a file are kept in a range in which counting on can't overflow.
int32_t SaneCount(int32_t count) {
    // A count of -5 becomes 0 and INT32_MAX becomes 1073741823, which leaves as much room again
    // above it.
    return std::clamp(count, 0, INT32_MAX / 2);
}

// Other runs may have counted since this one was interrupted, so only what it has added is taken from the archive.
int32_t ProcessWith(const QuestProto& saved, const QuestData& quest) {
    const auto result = quest.QuestCfg()->Result;
    const bool replaces = result && result->InputValue1 == config::QuestResultValueType::CoverChange;
    // Where the result replaces the progress, or the archive doesn't tell where the run started, a
    // difference would be meaningless. The larger value is taken, so restoring can't lower the
    // progress.
    if (replaces || !saved.StartProcess) return std::max(quest.Process, SaneCount(saved.Process));
    // With 10 at the start and 12 saved, the run has added 2; if the player's quest stands at 15
    // by now, the result is 17. The sum is made in 64 bits and limited before it is narrowed.
    const int64_t added = int64_t{SaneCount(saved.Process)} - SaneCount(*saved.StartProcess);
    return SaneCount(static_cast<int32_t>(std::clamp<int64_t>(quest.Process + added, 0, INT32_MAX)));
}

} // namespace

DPTaskArchive DPTaskEventHandler::GenerateDpTaskArchive() const {
    DPTaskArchive archive{.LevelID = levelID_,
                          .MonsterUsedSkill = {monsterUsedSkill_.begin(), monsterUsedSkill_.end()},
                          .RelicChangedCount = relicChangedCount_,
                          .RelicChangedTimes = relicChangedTimes_,
                          .EnhancedSkillTime = enhancedSkillTime_,
                          .HeroChangedTime = heroChangedTime_,
                          .HeroHandOffTime = heroHandOffTime_};
    // All quests are saved, changed or not. A quest without a recorded start is written with 0, so
    // its whole progress counts as added by this run.
    for (const Ref<QuestData>& quest : quests_) {
        const auto start = startProcess_.find(quest->ID);
        archive.AllQuestData.push_back({quest->ID, quest->Process, quest->IsFail, dirtyQuestIDs_.contains(quest->ID),
                                        quest->DpProgressCount(), start == startProcess_.end() ? 0 : start->second});
    }
    for (const auto& [location, damage] : roomDamages_) archive.RoomDamageDic.push_back({location, damage});
    // The sets of the fight are saved, not those of the current room: encounters since the last
    // ClearRoomCounter are not in the archive.
    for (const auto& [roleID, buffs] : fight_.killedMonsters) archive.KilledMonsterID.push_back({roleID, buffs});
    for (const auto& [type, sources] : fight_.damageSources)
        archive.DesignedSourceDamage.push_back({QuestDamageType{type}, sources});
    for (const auto& [roleID, buffs] : fight_.attackers) archive.MonsterAttackedPlayer.push_back({roleID, buffs});
    for (const auto& [type, hits] : playerCollected_) archive.PlayerCollected.push_back({type, hits});
    return archive;
}

// If several entries have the same key, the first one counts.
void DPTaskEventHandler::Restore(const DPTaskArchive& archive) {
    for (const QuestProto& saved : archive.AllQuestData) {
        // The quests must be in place before this runs. An entry for a quest that isn't among them
        // is dropped.
        QuestData* quest = FindQuest(saved.ID);
        if (!quest) continue;
        // Reads the quest's present progress and overwrites it, so restoring twice would add the
        // run's share twice: 15 would become 17 and then 19.
        quest->Process = ProcessWith(saved, *quest);
        quest->IsFail = saved.IsFail;
        quest->SetDpProgressCount(saved.DpProgressCount);
        // The archive has no states, and a quest that has reached its target is never checked again.
        if (quest->NeedSyncProcess()) quest->SetState(config::QuestState::Complete);
        // Keeps the quest in GetDpProgress even if it doesn't change again after the run is
        // resumed.
        if (saved.dirty) dirtyQuestIDs_.insert(saved.ID);
    }
    std::vector<RoomDamageProto> rooms = archive.RoomDamageDic;
    // Sorts by the order of the visits. Rooms with equal indexes keep their order in the archive.
    std::ranges::stable_sort(rooms, {}, [](const RoomDamageProto& room) { return room.DamageInfo.index; });
    // Indexes are given anew from the number of rooms already added, so 0, 2, 5 become 0, 1, 2,
    // and a repeated location leaves no gap. CurrentRoomDamage can then continue the numbering.
    for (const auto& [location, damage] : rooms)
        roomDamages_.TryAdd(location, {roomDamages_.Count(), SaneCount(damage.damageCount), damage.roomType});
    if (!rooms.empty()) lastLocation_ = rooms.back().Location; // its gate opens again as the run is resumed
    for (const auto& [roleID, buffs] : archive.KilledMonsterID) fight_.killedMonsters.TryAdd(roleID, buffs);
    for (const auto& [type, sources] : archive.DesignedSourceDamage)
        fight_.damageSources.TryAdd(static_cast<int32_t>(type), sources);
    for (const auto& [roleID, buffs] : archive.MonsterAttackedPlayer) fight_.attackers.TryAdd(roleID, buffs);
    for (const auto& [type, hits] : archive.PlayerCollected) playerCollected_.TryAdd(type, hits);
    monsterUsedSkill_.insert(archive.MonsterUsedSkill.begin(), archive.MonsterUsedSkill.end());
    relicChangedCount_ = SaneCount(archive.RelicChangedCount);
    relicChangedTimes_ = archive.RelicChangedTimes;
    enhancedSkillTime_ = SaneCount(archive.EnhancedSkillTime);
    heroHandOffTime_ = SaneCount(archive.HeroHandOffTime);
    heroChangedTime_ = SaneCount(archive.HeroChangedTime);
}

OrderedMap<int32_t, int32_t> DPTaskEventHandler::GetDpProgress() const {
    OrderedMap<int32_t, int32_t> progress;
    // The value is the quest's whole progress, not just what this run has added.
    for (const Ref<QuestData>& quest : quests_)
        if (dirtyQuestIDs_.contains(quest->ID) && !quest->IsFail) progress[quest->ID] = quest->Process;
    return progress;
}

DPTaskEventHandler::Quests DPTaskEventHandler::GetDpQuestOfLevel(int32_t levelID) const {
    Quests quests;
    // An unknown level gives an empty list. The entries refer to the same quests as quests_, not
    // to copies.
    if (const auto level = battle::ConfigData().GetLevelByID(levelID))
        for (const Ref<QuestData>& quest : quests_)
            if (level->DPQuestID.Contains(quest->ID)) quests.push_back(quest);
    return quests;
}

int32_t DPTaskEventHandler::GetHeroHurtTimes() const {
    int64_t count = 0;
    // Hits that left life unchanged or raised it are stored as LifeIncrease and don't count. Those
    // restored from an archive do, as they are in the same records.
    for (const auto& [type, hits] : playerCollected_)
        count += std::ranges::count(hits, config::LifeChangeType::LifeDecrease, &CollectInfo::hasLifeChanged);
    return static_cast<int32_t>(count);
}

} // namespace client
