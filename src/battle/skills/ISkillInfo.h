// A running skill or effect, for the client.
#pragma once

#include "battle/config/SkillTypes.h"
#include "battle/sparks/Spark.h"

namespace config {
enum class SkillSlot : int32_t;
}

namespace battle {

class ISkillInfo : public Spark {
public:
    virtual bool IsMoves() const = 0; // a creature's own skill, not an effect
    virtual SkillType Type() const = 0;
    virtual SkillSlot BindSlot() const = 0;              // of the root skill
    virtual const ISkillInfo* RootSkillInfo() const = 0; // the skill that started the chain
};

} // namespace battle
