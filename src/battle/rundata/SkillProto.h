// A skill that a hero has in a run: the attack of a weapon, or the skill of a stone.
#pragma once

#include "base/Object.h"
#include "battle/Names.h"
#include "config/enums/SkillSlot.h"

#include <string>
#include <vector>

namespace battle {

// The base of everything that a run's shops trade.
struct GProto : CopyableObject {};

struct SkillProto final : GProto {
    std::vector<int32_t> Affixs;
    int32_t ShopWeaponLevel = 0;
    int32_t EnchantTimes = 0;
    int32_t ResetTimes = 0;
    SkillSlot Slot = SkillSlot::None;
    const SkillCollectionDefine* Cfg = nullptr;
};
std::string ToText(const SkillProto& skill);

} // namespace battle
