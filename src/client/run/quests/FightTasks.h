#pragma once

#include "client/features/progress/quests/QuestData.h"

#include <cstdint>
#include <vector>

namespace client {

// Every quest that a run of the level counts, without duplicates.
std::vector<Ref<QuestData>> GetFightTasksByLevel(int32_t levelID);

} // namespace client
