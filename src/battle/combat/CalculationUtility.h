// The combat formulas: damage, healing, prices and creature properties.
//
//   const CombatComputedResult hit = CalculationUtility::ComputeDamage({.attacker = hero, .defender = monster, ...});
//   monster->GetHeal(CalculationUtility::ComputeTreating(*monster, 0.1, TreatingType::Default), false);
//
// Fixed-point numbers are rounded at every step, so the order of operations is part of the result.
#pragma once

#include "battle/combat/BattleNumbericAddition.h"
#include "battle/combat/CombatDesc.h"
#include "battle/combat/GeneralProperty.h"
#include "config/AttributeColumns.h"

#include <concepts>
#include <span>
#include <vector>

namespace battle {

struct PropertyEffect;
struct RetinueProto;

// The amount that a heal factor refers to: maximum life or missing life.
enum class TreatingType : int32_t { Default, LostLife };
BASE_ENUM(TreatingType, Default, LostLife)

struct CorrectionParam {
    config::Correction correction{};
    FP value;
};

class CalculationUtility {
public:
    // Combat (CombatCalculation.cpp). Looks up the defender's debuffs.
    static CombatComputedResult ComputeDamage(CombatDesc desc);
    // The same without the damage of electrification buffs. The second overload takes the properties explicitly.
    static void ComputeBaseDamage(const CombatDesc& desc, CombatComputedResult& result);
    static void ComputeBaseDamage(const GeneralProperty& attackerProp, const GeneralProperty& defenderProp,
                                  const CombatDesc& desc, CombatComputedResult& result);

    // The factors of a hit's damage.
    static FP GetWeaponStoneElementDmg(const GeneralProperty& attackerProp, ElementType elementType,
                                       const BattleCreature* attacker, SkillSlot skillSlot);
    static FP GetWeaponSlotDmg(const GeneralProperty& attackerProp, const SkillProto* weaponProto, const Skill* skill);
    static FP GetSelfHealthyDmg(const GeneralProperty& attackerProp);
    static FP GetTargetRankDmg(const GeneralProperty& attackerProp, const GeneralProperty& defenderProp);
    static FP GetTargetHealthyDmg(const GeneralProperty& attackerProp, const GeneralProperty& defenderProp);
    static FP GetTargetRankResistance(const GeneralProperty& attackerProp, const GeneralProperty& defenderProp);
    static FP GetBuffDmg(const GeneralProperty& attackerProp, DebuffSet defenderDebuffs);
    static void GetSkillDmg(const GeneralProperty& attackerProp, FP damageFactor, FP critAddition, FP& skillBuffDmg,
                            FP& skillDmg);
    static FP GetTowardsHurtDmg(const GeneralProperty& attackerProp, DamageAngle damageAngle);
    static FP GetTargetTowardsTokenHurtDmg(const GeneralProperty& defenderProp, DamageAngle damageAngle);
    static FP GetElementInjuredRate(const GeneralProperty& defenderProp, ElementType elementType);

    // Applies the matching corrections to a number. `get(item, param)` returns whether an item matches, and fills in
    // `param`.
    static FP ComputeFactor(FP baseFactor, const BattleNumbericAddition& addition) {
        return addition.Apply(baseFactor);
    }
    template <class T, std::predicate<const T&, CorrectionParam&> Get>
    static FP ComputeFactor(FP baseFactor, std::span<const T> corrections, Get get) {
        BattleNumbericAddition addition;
        for (const T& item : corrections)
            if (CorrectionParam param; get(item, param)) addition.Correct(param.correction, param.value);
        return ComputeFactor(baseFactor, addition);
    }
    static FP ComputeFactor(FP baseFactor, std::span<const PropertyEffect> corrections, Attribute attribute);
    static FP GetSkillFactor(FP baseFactor, std::span<const BattleAdditionItem> corrections, FieldType skillParamType);

    // Returns the amount of life to heal; negative if it is lost.
    static FP ComputeTreating(const BattleCreature& healTarget, FP treatFactor, TreatingType treatingType);
    static FP ComputeTreatingRate(const BattleCreature& healTarget, FP treatFactor);
    static int32_t ComputePrice(const ICreatureInfo& buyer, FP price);

    // Properties (PropertyCalculation.cpp). Applies the changes to `prop` and writes the result to `gProp`.
    static void ComputePropertyChanges(const GeneralProperty& prop, std::span<const PropertyEffect> changes,
                                       GeneralProperty& gProp);

    // Create the base properties of creatures. A floor record makes monsters stronger; it may be null.
    static Ref<GeneralProperty> CreatePlayerProperty(int32_t heroID, int32_t trialID, int32_t roleID,
                                                     int32_t playerLevel);
    static Ref<GeneralProperty> CreateNPCProperty(const RoleDefine* monsterDef, const AttributeRecord& floorDefine,
                                                  int32_t level);
    static Ref<GeneralProperty> CreateTokenProperty(const RoleDefine* monsterDef, int32_t level,
                                                    const BattleCreature* sommoner, SkillSlot sommonerPropSlot);
    static Ref<GeneralProperty> CreateRetinueProperty(const RetinueProto* retinueProto,
                                                      const std::vector<Ref<RetinueProto>>& helpRetinues,
                                                      const RoleDefine* monsterDef, int32_t level,
                                                      const BattleCreature* sommoner);
    // Returns the properties of a player's hero, with the changes and affixes that it brings into the run. Returns null
    // if the tables don't contain the hero.
    static Ref<GeneralProperty> GenInitProperty(const RGPlayer& client, std::vector<PropertyEffect>& additions,
                                                std::vector<int32_t>& affixes);
};

} // namespace battle
