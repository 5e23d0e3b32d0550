// The input and the result of a damage calculation (CalculationUtility::ComputeDamage).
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

// The side on which the defender was hit.
enum class DamageAngle : int32_t { Invalid, Front, Back, Flank };
BASE_ENUM(DamageAngle, Invalid, Front, Back, Flank)

// A correction of a skill's number.
struct BattleAdditionItem {
    FieldType skillParamType{}; // the corrected field
    config::Correction correction{};
    FP param;
    FieldOption option{};
};

struct CombatDesc {
    BattleCreature* attacker = nullptr;
    BattleCreature* defender = nullptr;
    DebuffSet defenderDebuffs = {};
    std::span<const BattleAdditionItem> skillCorrections = {};
    const SkillProto* weapon = nullptr; // the weapon used, or null
    const Skill* skill = nullptr;       // the skill that hit, or null
    config::ElementType elementType{};
    FP damageFactor = 0; // power of the hit
    FP crit = 0;         // added to the power of a critical hit; 0 for a normal one
    DamageAngle damageAngle = DamageAngle::Invalid;
    DamageSouceType sourceType{};

    // Returns the slot of the weapon, or else of the root skill.
    config::SkillSlot SkillSlot() const;
};

struct CombatComputedResult {
    FP baseDamage;
    FP electrificationDamage;
    bool crit = false;
    bool isProtectingTriggerred = false; // a fatal hit that leaves one point of life
    bool fullLifeKilled = false;         // a fatal hit that would also kill at full life
};

} // namespace battle
