// An affix or buff that alters the skills and buffs of its creature.
#pragma once

#include "battle/Names.h"

#include <cstdint>
#include <span>

namespace config {
enum class SkillSlot : int32_t;
}

namespace battle {

class IAlterable {
public:
    virtual ~IAlterable() = default;

    virtual std::span<const int32_t> AlterSkill() const = 0;     // only these skills; empty for all
    virtual std::span<const int32_t> AlterEffect() const = 0;    // only these effects
    virtual std::span<const int32_t> NotAlterEffect() const = 0; // never these effects
    virtual std::span<const int32_t> Alter() const = 0;          // the alterations: SkillAlterDefine
    bool HasAlter() const { return !Alter().empty(); }
    virtual bool IsBindSkillAlterMatched(SkillSlot slot) const = 0;
    virtual bool IsBuffMatched(int32_t buffID) const = 0;
};

} // namespace battle
