// The values that the client can query from a room event.
#pragma once

#include "base/Enum.h"
#include "battle/Names.h"

namespace battle {

enum class RogueContextParamType : int32_t {
    RelicChangeMax,
    RelicPackage,
    SelectiveRoomConfig,
    RelicShopConfig,
    SkillStrengthenType,
    SkillEnhanceData,
    EnhancedSkillSet,
    HasRelicFromRelaying,
    HasRelayed,
    RelayRoomConfig,
    OldHeroID,
    NewHeroID,
    CanReGenRelic,
};
BASE_ENUM(RogueContextParamType, RelicChangeMax, RelicPackage, SelectiveRoomConfig, RelicShopConfig,
          SkillStrengthenType, SkillEnhanceData, EnhancedSkillSet, HasRelicFromRelaying, HasRelayed, RelayRoomConfig,
          OldHeroID, NewHeroID, CanReGenRelic)

// Type1: one weapon after the other, each any number of times. Type2: each offer once.
enum class SkillStrengthenType : int32_t { Type1, Type2 };
BASE_ENUM(SkillStrengthenType, Type1, Type2)

} // namespace battle
