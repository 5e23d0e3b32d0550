// One hit, and what it comes to (CalculationUtility::ComputeDamage).
#pragma once

#include "base/Enum.h"
#include "base/math/FP.h"
#include "battle/Names.h"
#include "battle/combat/DebuffSet.h"
#include "config/enums/Correction.h"
#include "config/enums/FieldOption.h"
#include "config/enums/FieldType.h"

#include <span>

namespace config {
enum class ElementType : int32_t;
enum class SkillSlot : int32_t;
} // namespace config

namespace battle {

enum class DamageSouceType : int32_t;

// From where the defender was hit.
enum class DamageAngle : int32_t { Invalid, Front, Back, Flank };
BASE_ENUM(DamageAngle, Invalid, Front, Back, Flank)

// One correction of a skill's number.
struct BattleAdditionItem {
    FieldType skillParamType{}; // that it corrects
    config::Correction correction{};
    FP param;
    FieldOption option{};
};

struct CombatDesc {
    BattleCreature* attacker = nullptr;
    BattleCreature* defender = nullptr;
    DebuffSet defenderDebuffs = {};
    std::span<const BattleAdditionItem> skillCorrections = {};
    const SkillProto* weapon = nullptr; // behind the hit, or none
    const Skill* skill = nullptr;       // that hit, or none
    config::ElementType elementType{};
    FP damageFactor = 0; // the power of the hit
    FP crit = 0;         // above 0 for a critical hit: what it adds to the power
    DamageAngle damageAngle = DamageAngle::Invalid;
    DamageSouceType sourceType{};

    // Of the weapon, or else of the skill that all began with.
    config::SkillSlot SkillSlot() const;
};

struct CombatComputedResult {
    FP baseDamage;
    FP electrificationDamage;
    bool crit = false;
    bool isProtectingTriggerred = false; // it would have killed, and leaves one point of life
    bool fullLifeKilled = false;         // it kills, and would have from full life
};

} // namespace battle
