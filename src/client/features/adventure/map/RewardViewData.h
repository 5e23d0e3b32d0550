// A region's difficulty reward that the region view has yet to show.
#pragma once

#include "client/features/items/stuff/StuffData.h"

#include <string>

namespace client {

struct RewardViewData {
    int32_t Idx = 0;
    std::string EffectName;
    int32_t QuestId = 0;
    int32_t StarNum = 0;
    StuffData::Stuffs Rewards;
};

} // namespace client
