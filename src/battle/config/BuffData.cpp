/*
 * Answers questions about a buff from its bit masks and lists. An unset filter doesn't mean the
 * same everywhere: an empty `alterBuff` or a `bindAlterFlag` below 1 matches everything, while a
 * `bindTriggerFlag` below 1 yields no skill types at all.
 */
#include "battle/config/BuffData.h"

#include "base/Text.h"
#include "battle/shell/CommonDef.h"
#include "battle/util/CoreExtension.h"

#include <algorithm>

namespace battle {

bool BuffData::EffectTolife() const {
    return std::ranges::any_of(propertyEffects, [](const Config::PropertyEffect& effect) {
        return effect.Type == Attribute::MaxHP || effect.Type == Attribute::Constitution ||
               effect.Type == Attribute::ConstitutionHP || effect.Type == Attribute::MaxHPScale;
    });
}

bool BuffData::HasControlFlag(BuffControlFlag flag) const {
    return HasFlag(buffControlFlag, flag);
}
bool BuffData::HasImmuneFlag(BuffImmuneFlag flag) const {
    return HasFlag(buffImmuneFlag, flag);
}
bool BuffData::HasElectrificationSourceFlag(DamageSouceType flag) const {
    return HasFlag(damageSouceFlag, flag);
}

// A flag of 0 is no control, so there is nothing to resist. For -1, immunity to any one control is
// enough. The level must be covered too: an immune level of 2 resists levels 1 and 2 but not 3.
bool BuffData::ImmuneControlTo(int32_t controlFlag, int32_t level) const {
    if (controlFlag == 0) return false;
    const bool isControlCovered =
        HasFlag(buffImmuneControlFlag, controlFlag) || (controlFlag == -1 && buffImmuneControlFlag != 0);
    return isControlCovered && immuneControlLevel >= level;
}

bool BuffData::HasIgnoreCollisionFlag() const {
    return (ignoreSkillFlag & CommonDef::SKILL_MASK_ALL) != 0;
}

std::vector<SkillType> BuffData::GetBindTriggerSkillTypes() const {
    std::vector<SkillType> types;
    if (bindTriggerFlag < 1) return types;
    // Type n is tested with bit n - 1, so type 3 needs the bit with value 4. The result is in
    // ascending order of type.
    for (int32_t type = static_cast<int32_t>(SkillType::Effect); type <= static_cast<int32_t>(SkillType::Amulet);
         type++)
        if (bindTriggerFlag & 1 << (type - 1)) types.push_back(static_cast<SkillType>(type));
    return types;
}

// A flag of 4 matches only slot 3. For slot 0 the shift wraps to 31 and reads the sign bit, which
// is clear in a positive flag, so slot 0 matches only when the flag is below 1.
bool BuffData::IsBindSkillAlterMatched(SkillSlot slot) const {
    return bindAlterFlag < 1 || (bindAlterFlag >> ((static_cast<int32_t>(slot) - 1) & 31) & 1) != 0;
}

bool BuffData::IsBuffMatched(int32_t buffID) const {
    return alterBuff.empty() || std::ranges::find(alterBuff, buffID) != alterBuff.end();
}

bool BuffData::Cross(MoveCrossType type) const {
    return HasFlag(moveCross, type);
}

std::string ToText(const BuffData& buff) {
    return Format("{0}\t{1}", buff.id, buff.name);
}

} // namespace battle
