/*
 * Tests the flag fields of a skill or effect record through HasFlag, with one method for each
 * enumeration that a field can hold.
 */
#include "battle/config/SkillData.h"

#include "base/Text.h"
#include "battle/util/CoreExtension.h"

namespace battle {

bool SkillData::HasCritCondition(CritCondition condition) const {
    return HasFlag(critCondition, condition);
}

bool SkillData::HasCritParam(MonsterRank rank) const {
    // Keeps the shift within the known ranks: any other rank, a negative one included, gives the
    // mask 0. A rank with the value 2 tests the bit 1 << 2 = 4.
    const bool hasBit = rank >= MonsterRank::Minion && rank <= MonsterRank::Boss;
    return HasFlag(con_targetMonsterRankFlag, hasBit ? 1 << static_cast<int32_t>(rank) : 0);
}

bool SkillData::HasTriggerOccasion(SkillTriggerOcasion occasion) const {
    return HasFlag(triggerOcasionMask, occasion);
}

// Reads the same field as EffectCross, but with other bit values: 4 is Parapet here and Wall
// there. The caller has to choose by the record's type (IsMoves).
bool SkillData::SkillCross(MoveCrossType type) const {
    return HasFlag(moveCross, type);
}

bool SkillData::EffectCross(EffectMoveCrossType type) const {
    return HasFlag(moveCross, type);
}

std::string ToText(const SkillData& skill) {
    return Format("{0}\t{1}", skill.id, skill.name);
}

} // namespace battle
