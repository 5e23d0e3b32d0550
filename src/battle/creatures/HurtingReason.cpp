/*
 * Traces damage back to its source. The constructors set reason together with the matching
 * pointer, and GetSourceInfo relies on that pair when it dereferences skill or buff. SourceType
 * and SourceID each pick one field from its result, while SourceCreature goes by the pointers
 * alone.
 */
#include "battle/creatures/HurtingReason.h"

#include "battle/buffs/Buff.h"
#include "battle/config/BuffData.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/shell/GameEvents.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillDataWrapper.h"
#include "battle/util/GameUtils.h"

namespace battle {

HurtingReason::HurtingReason(battle::Skill* hitting, FP distance)
    : reason(HurtingReasonType::Skill), skill(hitting), distanceToTarget(distance) {}
HurtingReason::HurtingReason(battle::Buff* dot) : reason(HurtingReasonType::Dot), buff(dot) {}

ISkillInfo* HurtingReason::SkillInfo() const {
    return skill.Get();
}

SourceInfo HurtingReason::GetSourceInfo() const {
    const auto typeOf = [](const battle::Skill* source) {
        // Null is allowed because a buff may have no source skill.
        return source ? source->RootSkill()->Type() : SkillType::None;
    };
    switch (reason) {
    case HurtingReasonType::Skill:
        return {.sourceType = GameUtils::GetSourceType(typeOf(skill)),
                .sourceCfgID = skill->RootSkill()->DataID(),
                .elementType = skill->data->ElementType(),
                .rootSkillType = typeOf(skill)};
    case HurtingReasonType::Dot:
        // Type and id describe the buff itself; only rootSkillType leads back to the skill behind
        // it. The enum is qualified because the method SourceType hides its name here.
        return {.sourceType = battle::SourceType::Buff,
                .sourceCfgID = buff->DataID(),
                .elementType = buff->BuffConfig().elementType,
                .rootSkillType = typeOf(buff->sourceSkill)};
    default: return {};
    }
}

SourceType HurtingReason::SourceType() const {
    return GetSourceInfo().sourceType;
}
int32_t HurtingReason::SourceID() const {
    return GetSourceInfo().sourceCfgID;
}
Maybe<BattleCreature> HurtingReason::SourceCreature() const {
    if (skill) return skill->owner;
    // A dot is credited to the buff's source.
    return buff ? buff->source.Get() : nullptr;
}

} // namespace battle
