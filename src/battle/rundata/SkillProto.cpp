/*
 * Turns a skill into one line of text, with 0 as the ID if Cfg is null. Affixes 3 and 5 become "3
 * 5 ", trailing space included.
 */
#include "battle/rundata/SkillProto.h"

#include "base/Text.h"
#include "config/records/SkillCollectionDefine.h"

namespace battle {

std::string ToText(const SkillProto& skill) {
    std::string affixes;
    for (const int32_t affixe : skill.Affixs) affixes += std::to_string(affixe) + " ";
    return Format("SkillProto:: ID:{0} Slot:{1} ResetTimes:{2} EnchantTimes:{3} Affixes:{4}",
                  skill.Cfg ? skill.Cfg->ID : 0, skill.Slot, skill.ResetTimes, skill.EnchantTimes, affixes);
}

} // namespace battle
