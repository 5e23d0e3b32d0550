// The cause of a creature's damage or death.
//
//   creature->GetDamage(damage, 0, position, attributes, true, HurtingReason(skill, distance));
#pragma once

#include "base/Object.h"
#include "base/math/FP.h"
#include "battle/Names.h"

namespace battle {

enum class HurtingReasonType : int32_t;
enum class SourceType : int32_t;
struct SourceInfo;

struct HurtingReason {
    HurtingReasonType reason{};
    Maybe<Skill> skill; // the skill that hit, or null
    Maybe<Buff> buff;   // the buff with damage over time, or null
    FP distanceToTarget;

    HurtingReason() = default;
    HurtingReason(Skill* skill, FP distanceToTarget);
    explicit HurtingReason(Buff* buff);

    ISkillInfo* SkillInfo() const;
    // An effect counts as the skill that created it.
    battle::SourceType SourceType() const;
    int32_t SourceID() const;
    Maybe<BattleCreature> SourceCreature() const;
    SourceInfo GetSourceInfo() const;
};

} // namespace battle
