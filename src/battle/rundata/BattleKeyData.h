// Statistics of a run.
#pragma once

#include "base/TypeInfo.h"
#include "battle/Names.h"

#include <vector>

namespace battle {

struct BattleKeyData {
    int32_t CurHP = 0;
    int32_t CurSilver = 0;
    int32_t CurFloorIndex = 0;
    int32_t CurScore = 0;
    int32_t SkillCount = 0;
    int32_t BuffCount = 0;
    int32_t GetDamageCount = 0;
    float CurPower = 0;
    float CurAnger = 0;
    std::vector<int32_t> PresentedHerosID;

    // Compares every field with its default, so a single presented hero is enough to return false.
    bool IsInitStatus() const { return *this == BattleKeyData(); }
    // A new field joins this comparison by itself, but must be added by hand to the list below.
    bool operator==(const BattleKeyData&) const = default;
    BASE_RECORD(BattleKeyData, CurHP, CurSilver, CurFloorIndex, CurScore, SkillCount, BuffCount, GetDamageCount,
                CurPower, CurAnger, PresentedHerosID)
};

} // namespace battle
