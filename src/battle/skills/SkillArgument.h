// How a skill is launched.
#pragma once

#include "battle/sparks/SparkArgument.h"
#include "config/records/AlterParam.h"

namespace config {
enum class SkillSlot : int32_t;
}

namespace battle {

class SkillArgument final : public SparkArgument {
public:
    std::optional<SkillSlot> overrideBindSlot;
    std::optional<AlterParam> customParam; // one more alteration of the skill
    bool byTrigger = false;
};

} // namespace battle
