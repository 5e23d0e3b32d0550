// A skill stone that a hero takes into a run.
#pragma once

#include "base/Enum.h"
#include "base/TypeInfo.h"
#include "battle/Names.h"

#include <vector>

namespace battle {

enum class StoneAffixeType : int32_t { Addition, Core, Advanced, Legend, Ancient };
BASE_ENUM(StoneAffixeType, Addition, Core, Advanced, Legend, Ancient)

struct StoneAffixe {
    // Without a value this is Addition, the enumerator that equals 0.
    StoneAffixeType Key{};
    int32_t AffixeID = 0;
    bool operator==(const StoneAffixe&) const = default;
    BASE_RECORD(StoneAffixe, Key, AffixeID)
};

struct StoneProto {
    int32_t StoneID = 0;
    // Strengthening and ascension start at 1 here, while those of WeaponProto start at 0.
    int32_t StrengthenLv = 1;
    int32_t AscendLv = 1;
    int32_t MorphLv = 0;
    std::vector<StoneAffixe> AffixeList;
    // Compares AffixeList element by element, so the same affixes in another order make two stones
    // unequal.
    bool operator==(const StoneProto&) const = default;
    BASE_RECORD(StoneProto, StoneID, StrengthenLv, AscendLv, MorphLv, AffixeList)
};

} // namespace battle
