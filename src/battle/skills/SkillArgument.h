// Additional launch parameters for skills.
//
//   const Ref<SkillArgument> argument = Make<SkillArgument>();
//   argument->target = SparkTarget(monster, body, body->transform->Position());
//   skills->UseSkill(skillID, SkillGroupType::Skill, hero, argument);
#pragma once

#include "battle/combat/CombatDesc.h"
#include "battle/sparks/SparkArgument.h"
#include "config/records/AlterParam.h"

#include <vector>

namespace config {
enum class SkillSlot : int32_t;
}

namespace battle {

class SkillArgument final : public SparkArgument {
public:
    Ref<Skill> skillParentData; // the skill that launches this one, or null
    std::optional<SkillSlot> overrideBindSlot;
    std::optional<FP> damageFactorMultiple;
    std::vector<BattleAdditionItem> extendedCorrections; // inherited from the parent
    std::vector<int32_t> extendedAlters;
    std::optional<AlterParam> customParam; // an additional alteration
    bool byTrigger = false;
    bool overrideTraceByLinear = false;        // homing and curved effects fly straight
    bool forbidPlayersBehaviorControl = false; // the player's behaviour tree continues in the meantime
    bool destroyWhenParentGone = false;

    SkillArgument();
    ~SkillArgument() override;
};

} // namespace battle
