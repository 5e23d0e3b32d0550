/*
 * Defines constructor and destructor here, where Skill.h has been included for the Ref<Skill>
 * member.
 */
#include "battle/skills/SkillArgument.h"

#include "battle/skills/Skill.h"

namespace battle {

SkillArgument::SkillArgument() = default;
SkillArgument::~SkillArgument() = default;

} // namespace battle
