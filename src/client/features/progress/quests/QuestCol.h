// The quests of one configured column, of which the player sees one at a time.
#pragma once

#include "client/features/progress/quests/QuestData.h"

#include <vector>

namespace client {

struct QuestCol {
    explicit QuestCol(int32_t questColID);

    int32_t QuestColID;
    std::vector<Ref<QuestData>> QuestDataList;

    // The first quest that is accepted and not yet rewarded, else the last. Null for an empty column.
    Maybe<QuestData> GetFirstQuest() const;
};

} // namespace client
