// A skill or an effect at work, as the client sees it.
#pragma once

#include "battle/config/SkillTypes.h"
#include "battle/sparks/Spark.h"

namespace config {
enum class SkillSlot : int32_t;
}

namespace battle {

class ISkillInfo : public Spark {
public:
    virtual bool IsMoves() const = 0; // what a creature does itself, not an effect
    virtual SkillType Type() const = 0;
    virtual SkillSlot BindSlot() const = 0;              // of the skill that all this began with
    virtual const ISkillInfo* RootSkillInfo() const = 0; // that one
};

} // namespace battle
