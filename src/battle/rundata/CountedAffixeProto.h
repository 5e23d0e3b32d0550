// An affix that lasts for a number of rooms.
#pragma once

#include "base/Object.h"
#include "base/TypeInfo.h"
#include "battle/creatures/TriggerSourceType.h"

namespace battle {

struct CountedAffixeProto final : CopyableObject {
    int32_t AffixeID = 0;
    int32_t RemainsRoomCount = 0;
    TriggerSourceType SourceType = TriggerSourceType::None;
    int32_t SourceUniqueID = 0;
    BASE_RECORD(CountedAffixeProto, AffixeID, RemainsRoomCount, SourceType, SourceUniqueID)
};

} // namespace battle
