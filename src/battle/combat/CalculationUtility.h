// What numbers come to in combat: damage, healing, prices, and the properties of creatures.
//
//   const CombatComputedResult hit = CalculationUtility::ComputeDamage({.attacker = hero, .defender = monster, ...});
//   monster->GetHeal(CalculationUtility::ComputeTreating(*monster, 0.1, TreatingType::Default), false);
//
// Fixed-point numbers round at every step: the order in which the formulas are written is part of the result.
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

// What a treatment is a share of: all life, or what is missing of it.
enum class TreatingType : int32_t { Default, LostLife };
BASE_ENUM(TreatingType, Default, LostLife)

struct CorrectionParam {
    config::Correction correction{};
    FP value;
};

class CalculationUtility {
public:
    // Combat (CombatCalculation.cpp). The defender's debuffs are looked up.
    static CombatComputedResult ComputeDamage(CombatDesc desc);
    // The same without what electrified buffs add; also between creatures with these properties.
    static void ComputeBaseDamage(const CombatDesc& desc, CombatComputedResult& result);
    static void ComputeBaseDamage(const GeneralProperty& attackerProp, const GeneralProperty& defenderProp,
                                  const CombatDesc& desc, CombatComputedResult& result);

    // The factors of a hit.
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

    // A number with those of the corrections that are for it. `get(item, param)` tells whether one is, and what it
    // does.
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

    // The life that a treatment gives. Below 0 it takes some.
    static FP ComputeTreating(const BattleCreature& healTarget, FP treatFactor, TreatingType treatingType);
    static FP ComputeTreatingRate(const BattleCreature& healTarget, FP treatFactor);
    static int32_t ComputePrice(const ICreatureInfo& buyer, FP price);

    // Properties (PropertyCalculation.cpp). Writes what the effects make of a set into another one.
    static void ComputePropertyChanges(const GeneralProperty& prop, std::span<const PropertyEffect> changes,
                                       GeneralProperty& gProp);

    // The base sets of creatures. The floor's record, or none, makes monsters stronger.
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
    // That of a player's hero, with what changes it and the affixes that it brings into the run. None for a hero that
    // the tables don't have.
    static Ref<GeneralProperty> GenInitProperty(const RGPlayer& client, std::vector<PropertyEffect>& additions,
                                                std::vector<int32_t>& affixes);
};

} // namespace battle
