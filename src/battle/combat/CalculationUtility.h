// What numbers come to in combat: damage, healing, prices, and the properties of creatures.
//
//   const CombatComputedResult hit = CalculationUtility::ComputeDamage({.attacker = hero, .defender = monster, ...});
//   monster->GetHeal(CalculationUtility::ComputeTreating(*monster, 0.1, TreatingType::Default), false);
//
// Fixed-point numbers round at every step: the order in which the formulas are written is part of the result.
#pragma once

#include "battle/combat/CombatDesc.h"
#include "battle/combat/GeneralProperty.h"
#include "config/AttributeColumns.h"

#include <span>
#include <vector>

namespace battle {

struct PropertyEffect;
struct RetinueProto;

// What a treatment is a share of: all life, or what is missing of it.
enum class TreatingType : int32_t { Default, LostLife };
BASE_ENUM(TreatingType, Default, LostLife)

class CalculationUtility {
public:
    // Combat (CombatCalculation.cpp). The defender's debuffs are looked up.
    static CombatComputedResult ComputeDamage(CombatDesc desc);
    // A hit between creatures with these properties, without what electrified buffs add.
    static void ComputeBaseDamage(const GeneralProperty& attackerProp, const GeneralProperty& defenderProp,
                                  const CombatDesc& desc, CombatComputedResult& result);

    // A number with those of the corrections that are for it.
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
