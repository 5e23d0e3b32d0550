// The guide quests and daily quests that the hall shows. The records are those of QuestModel.
#pragma once

#include "client/archive/Archive.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/features/progress/quests/QuestGuideData.h"
#include "framework/common/MultiKeyDictionary.h"
#include "framework/mvc/BaseModel.h"

#include <vector>

namespace client {

class QuestGuideModel final : public BaseModel, public IExposable {
public:
    // Guide quests by the id of their guide row, daily quests by quest id.
    MultiKeyDictionary<QuestType, int32_t, Ref<QuestData>> QuestDic;
    std::vector<int32_t> QuestGuideIDList; // in display order
    std::vector<int32_t> DailyQuestIDList;

    void AddQuestGuideID(int32_t id);
    void TrackQuestGuideProgress(QuestType type, int32_t id, QuestData* quest) { QuestDic.Set(type, id, quest); }
    // NotAccept without an entry.
    config::QuestState StateOf(QuestType type, int32_t id) const;
    void RewardQuestGuideID(int32_t id);
    void RewardDailyQuest(int32_t questID);
    // Complete first, rewarded last, then by id.
    void SortQuestGuideID();
    // Complete first, then by id.
    void SortDailyQuestID();

    bool HasViewedRankUpMission() const { return hasViewedRankUpMission_; }
    // Stays false while the next rank-up quest isn't complete.
    void SetHasViewdRankUpMissonState(bool hasViewed);

    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;

private:
    void MarkRewarded(QuestType type, int32_t id, std::string_view missingWarning);

    bool hasViewedRankUpMission_ = false;
};

} // namespace client
