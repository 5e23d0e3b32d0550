// How a skill is launched, beside what holds for every spark.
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
    Ref<Skill> skillParentData; // that launches this one, or none
    std::optional<SkillSlot> overrideBindSlot;
    std::optional<FP> damageFactorMultiple;
    std::vector<BattleAdditionItem> extendedCorrections; // those of the parent
    std::vector<int32_t> extendedAlters;
    std::optional<AlterParam> customParam; // one more alteration of the skill
    bool byTrigger = false;
    bool overrideTraceByLinear = false;        // what would chase or curve flies straight
    bool forbidPlayersBehaviorControl = false; // the player's tree goes on meanwhile
    bool destroyWhenParentGone = false;

    SkillArgument();
    ~SkillArgument() override;
};

} // namespace battle
