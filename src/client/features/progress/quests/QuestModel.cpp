/*
 * Stores the quest records twice: the vector of Refs keeps them in the order of adding, and the
 * map finds them by id through plain pointers, which is why Add and Reset change both.
 */
#include "client/features/progress/quests/QuestModel.h"

#include <algorithm>

namespace client {

MODEL(QuestModel)

Maybe<QuestData> QuestModel::Find(int32_t id) const {
    const auto found = byID_.find(id);
    return found == byID_.end() ? nullptr : found->second;
}

QuestData& QuestModel::Add(Ref<QuestData> quest) {
    // Must come before the move, which empties `quest`.
    byID_[quest->ID] = quest;
    return *quests_.emplace_back(std::move(quest));
}

void QuestModel::Reset() {
    byID_.clear();
    quests_.clear();
    QuestStateDic.clear();
    OnCompleteOccasionDic.clear();
}

std::string QuestModel::ToString() const {
    std::vector<Ref<QuestData>> sorted = quests_;
    std::ranges::sort(sorted, {}, [](const Ref<QuestData>& quest) { return quest->ID; });
    std::string text;
    for (const Ref<QuestData>& quest : sorted) text += quest->ToString() + "\n";
    return text;
}

} // namespace client
