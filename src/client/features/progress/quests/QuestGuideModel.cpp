/*
 * Keeps the hall's two id lists and the quest records that belong to them. Ids are added and
 * records tracked in separate calls, so an id may stand in a list without a record. Claiming
 * changes the state of the record and leaves the id in its list.
 */
#include "client/features/progress/quests/QuestGuideModel.h"

#include "base/Logger.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestDisplay.h"

#include <algorithm>

namespace client {

MODEL(QuestGuideModel)

void QuestGuideModel::AddQuestGuideID(int32_t id) {
    if (std::ranges::count(QuestGuideIDList, id) == 0) QuestGuideIDList.push_back(id);
}

config::QuestState QuestGuideModel::StateOf(QuestType type, int32_t id) const {
    const Ref<QuestData> quest = QuestDic.Get(type, id);
    return quest ? quest->State() : config::QuestState::NotAccept;
}

void QuestGuideModel::MarkRewarded(QuestType type, int32_t id, std::string_view missingWarning) {
    if (const Ref<QuestData> quest = QuestDic.Get(type, id))
        quest->ChangeState(config::QuestState::Rewarded);
    else
        GAME_WARNING(missingWarning);
}

void QuestGuideModel::RewardQuestGuideID(int32_t id) {
    MarkRewarded(QuestType::Guide, id, "想要删除了不存在的见闻任务");
}

void QuestGuideModel::RewardDailyQuest(int32_t questID) {
    MarkRewarded(QuestType::Daily, questID, "想要删除了不存在的每日任务");
}

void QuestGuideModel::SortQuestGuideID() {
    std::ranges::sort(QuestGuideIDList, {}, [this](int32_t id) {
        // The sort isn't stable, so the id in the key is what fixes the order among equal states.
        return std::pair(QuestDisplay::OrderOf(StateOf(QuestType::Guide, id)), id);
    });
}

void QuestGuideModel::SortDailyQuestID() {
    std::ranges::sort(DailyQuestIDList, {}, [](int32_t id) {
        // False sorts before true, hence the `!=`. The state comes from QuestController, so no
        // entry in QuestDic is needed.
        return std::pair(QuestController::Instance().GetQuestState(id) != config::QuestState::Complete, id);
    });
}

void QuestGuideModel::SetHasViewdRankUpMissonState(bool hasViewed) {
    const Maybe<QuestData> next = QuestController::Instance().GetNextRankBreakQuestData();
    // Without a next quest the mark is kept as given; if there is one in state NotAccept,
    // `hasViewed` = true still stores false.
    hasViewedRankUpMission_ = hasViewed && (!next || next->State() == config::QuestState::Complete);
    Archive::Save(*this);
}

void QuestGuideModel::Reset() {
    QuestDic.Clear();
    QuestGuideIDList.clear();
    DailyQuestIDList.clear();
}

void QuestGuideModel::ArchiveFields(ArchiveWalk& walk) {
    walk.Value(hasViewedRankUpMission_, "_hasViewedRankUpMission", "PlayerData", ArchiveType::Player);
}

} // namespace client
