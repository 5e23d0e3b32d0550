// The player's quest records.
#pragma once

#include "client/features/progress/quests/QuestData.h"
#include "framework/mvc/BaseModel.h"

#include <unordered_map>
#include <vector>

namespace client {

class QuestModel final : public BaseModel {
public:
    std::unordered_map<int32_t, bool> QuestStateDic; // of the quests known at login: seen complete
    std::unordered_map<int32_t, config::QuestOccasion> OnCompleteOccasionDic; // synced when that quest completes

    // In the order in which they were added.
    const std::vector<Ref<QuestData>>& QuestDataList() const { return quests_; }
    Maybe<QuestData> Find(int32_t id) const;
    // The id must be new.
    QuestData& Add(Ref<QuestData> quest);

    void Reset() override;
    // One line for each quest, by id.
    std::string ToString() const override;

private:
    std::vector<Ref<QuestData>> quests_;
    std::unordered_map<int32_t, QuestData*> byID_;
};

} // namespace client
