// What hurt a creature, or killed it.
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
    Maybe<Skill> skill; // the one that hit
    Maybe<Buff> buff;   // the one that does damage over time
    FP distanceToTarget;

    HurtingReason() = default;
    HurtingReason(Skill* skill, FP distanceToTarget);
    explicit HurtingReason(Buff* buff);

    ISkillInfo* SkillInfo() const;
    IBuffInfo* BuffInfo() const;
    // An effect counts as the skill that it comes from.
    battle::SourceType SourceType() const;
    int32_t SourceID() const;
    Maybe<BattleCreature> SourceCreature() const;
    SourceInfo GetSourceInfo() const;
};

} // namespace battle
