// Damage, healing and prices.
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/CalculationUtility.h"
#include "battle/config/BuffData.h"
#include "battle/config/PropertyEffect.h"
#include "battle/creatures/NPCCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/skills/Skill.h"
#include "config/enums/Attribute.h"
#include "config/enums/ElementType.h"
#include "config/enums/MonsterRank.h"
#include "config/enums/RangeType.h"
#include "config/enums/Token.h"
#include "config/enums/WeaponType.h"
#include "config/records/RoleDefine.h"
#include "engine/shell/Settings.h"

namespace battle {

// A weapon decides alone, even if its slot is None; the skill is read only without a weapon. The
// slot chooses both the attacker's properties and the slot rate of the damage formula.
SkillSlot CombatDesc::SkillSlot() const {
    if (weapon) return weapon->Slot;
    return skill ? skill->RootSkill()->data->bindSlot : SkillSlot::None;
}

namespace {

using Property = GeneralProperty;

// Both limits are exclusive in LifeDmg: a life rate of exactly 0.75 or 0.3 counts as neither high
// nor low.
constexpr FP HighLife = 0.75;
constexpr FP LowLife = 0.3;

// Also stores values other than attributes that the combat formulas need.
const Property& CombatProperty(const BattleCreature& creature, SkillSlot slot) {
    // Must stay a reference: the values set below have to land in the object that the caller
    // receives. The coins feed the CoinDmg bonus, while IsNPC and MonsterRank select the rank
    // factors and tell PlayerNoHurt whom to spare.
    Property& property = creature.AffectedProperty(slot);
    if (creature.GetCreatureType() == CreatureType::Player) {
        const auto& player = static_cast<const PlayerCreature&>(creature);
        if (player.client) property.SetCoinNum(player.client->Inventory.GetToken(Token::Silver));
    } else {
        property.IsNPC = true;
        // Without a config the rank keeps the value it already had.
        if (creature.externalCfg) property.MonsterRank = creature.externalCfg->Rank;
    }
    return property;
}

// Types without a rate give 0 rather than 1, because the result is a summand in
// GetWeaponStoneElementDmg, not a factor.
FP WeaponTypeRate(const Property& attacker, WeaponType type) {
    switch (type) {
    case WeaponType::Dagger: return attacker.Get(Attribute::DaggerDmgRate);
    case WeaponType::Heavy: return attacker.Get(Attribute::HeavyDmgRate);
    case WeaponType::bow: return attacker.Get(Attribute::BowDmgRate);
    case WeaponType::Crossbow: return attacker.Get(Attribute::CrossbowDmgRate);
    default: return 0;
    }
}

// Returns the damage rate of the player's weapon or stone, or that for the way in which the attacker was summoned.
FP SlotRate(const Property& attacker, const BattleCreature& creature, SkillSlot slot) {
    if (creature.GetCreatureType() != CreatureType::Player) {
        // Whatever isn't a player is treated as an NPCCreature here. One without a summoner gets
        // no slot rate, so its damage depends on the element rate alone at this step.
        if (!static_cast<const NPCCreature&>(creature).summoner) return 0;
        switch (slot) {
        case SkillSlot::Attack: return attacker.Get(Attribute::SummonAttackDmgRate);
        case SkillSlot::Smash: return attacker.Get(Attribute::SummonSmashDmgRate);
        case SkillSlot::Special: return attacker.Get(Attribute::SummonSpecialDmgRate);
        default: return 0;
        }
    }
    const auto& player = static_cast<const PlayerCreature&>(creature);
    // The attack slot is rated by the type of the main weapon, the other two by the range of the
    // stone in them. A player without a main weapon gets 0.
    if (slot == SkillSlot::Attack) {
        WeaponType type{};
        return player.GetMainWeaponType(type) ? WeaponTypeRate(attacker, type) : 0;
    }
    RangeType range{};
    // The slot is tested first, so that the stone is looked up only for Smash and Special. `range`
    // may be read only after the lookup succeeded; without a stone the rate is 0.
    if ((slot != SkillSlot::Smash && slot != SkillSlot::Special) || !player.GetStoneRangeType(slot, range)) return 0;
    const bool isShort = range == RangeType::ShortRange;
    if (slot == SkillSlot::Smash)
        return attacker.Get(isShort ? Attribute::ShortRangeSmashDmgRate : Attribute::LongRangeSmashDmgRate);
    return attacker.Get(isShort ? Attribute::ShortRangeSpecialDmgRate : Attribute::LongRangeSpecialDmgRate);
}

// Gives 0 for an unlisted element since the rate is added to 1. The defender's counterpart,
// GetElementInjuredRate, is multiplied and therefore gives 1.
FP ElementRate(const Property& attacker, ElementType element) {
    switch (element) {
    case ElementType::None: return attacker.Get(Attribute::PhysicsDmgRate);
    case ElementType::Fire: return attacker.Get(Attribute::FireDmgRate);
    case ElementType::Ice: return attacker.Get(Attribute::IceDmgRate);
    case ElementType::Lightning: return attacker.Get(Attribute::LightningDmgRate);
    case ElementType::Poison: return attacker.Get(Attribute::PoisonDmgRate);
    default: return 0;
    }
}

// Returns the attacker's rate for a high or low life rate.
FP LifeDmg(const Property& attacker, FP lifeRate, Attribute high, Attribute low) {
    if (lifeRate > HighLife) return attacker.Get(high);
    return lifeRate < LowLife ? attacker.Get(low) : 1;
}

// An angle of Invalid yields the neutral factor 1, so hits without a direction are neither raised
// nor lowered.
FP ByAngle(const Property& property, DamageAngle angle, Attribute front, Attribute back, Attribute flank) {
    switch (angle) {
    case DamageAngle::Front: return property.Get(front);
    case DamageAngle::Back: return property.Get(back);
    case DamageAngle::Flank: return property.Get(flank);
    default: return 1;
    }
}

} // namespace

// ------------------------------------------------------------------------------------------------ the factors of a hit

FP CalculationUtility::GetWeaponStoneElementDmg(const GeneralProperty& attackerProp, ElementType elementType,
                                                const BattleCreature* attacker, SkillSlot skillSlot) {
    // The two rates are added before they multiply the damage: 0.2 for the slot and 0.1 for the
    // element give 1.3, not 1.2 * 1.1 = 1.32. A null attacker is allowed and only drops the slot
    // rate.
    const FP slotRate = attacker ? SlotRate(attackerProp, *attacker, skillSlot) : 0;
    return 1 + slotRate + ElementRate(attackerProp, elementType);
}

FP CalculationUtility::GetWeaponSlotDmg(const GeneralProperty& attackerProp, const SkillProto* weaponProto,
                                        const Skill* skill) {
    // An empty result means that the slot has no rate, which differs from a rate of 0: the former
    // moves on to the next source, the latter is used and makes the damage 0.
    const auto rateOf = [&](SkillSlot slot) -> std::optional<FP> {
        switch (slot) {
        case SkillSlot::Attack: return attackerProp.Get(Attribute::AttackDmgRate);
        case SkillSlot::Smash: return attackerProp.Get(Attribute::SmashDmgRate);
        case SkillSlot::Special: return attackerProp.Get(Attribute::SpecialDmgRate);
        default: return std::nullopt;
        }
    };
    // Unlike CombatDesc::SkillSlot, a weapon in a slot without a rate doesn't end the search: the
    // root skill's slot is tried next, and 1 is used if that has no rate either.
    if (weaponProto)
        if (const std::optional<FP> rate = rateOf(weaponProto->Slot)) return *rate;
    return skill ? rateOf(skill->RootSkill()->data->bindSlot).value_or(1) : 1;
}

FP CalculationUtility::GetSelfHealthyDmg(const GeneralProperty& attackerProp) {
    return LifeDmg(attackerProp, attackerProp.LifeRate(), Attribute::HighHPDmgRate, Attribute::LowHPDmgRate);
}
FP CalculationUtility::GetTargetHealthyDmg(const GeneralProperty& attackerProp, const GeneralProperty& defenderProp) {
    // The defender's life chooses the case, but the rate comes from the attacker. With a defender
    // at 20% life, the attacker's CounterLowHPDmgRate applies; at 50% the factor is 1.
    return LifeDmg(attackerProp, defenderProp.LifeRate(), Attribute::CounterHighHPDmgRate,
                   Attribute::CounterLowHPDmgRate);
}

FP CalculationUtility::GetTargetRankDmg(const GeneralProperty& attackerProp, const GeneralProperty& defenderProp) {
    // Relies on IsNPC and MonsterRank, which CombatProperty fills in; callers that pass their own
    // properties must have set them. Players and traps take the neutral factor.
    if (!defenderProp.IsNPC || defenderProp.MonsterRank == MonsterRank::Trap) return 1;
    return attackerProp.Get(defenderProp.MonsterRank == MonsterRank::Boss ? Attribute::CounterBossDmgRate
                                                                          : Attribute::CounterNonBossDmgRate);
}

// Players count as minions.
FP CalculationUtility::GetTargetRankResistance(const GeneralProperty& attackerProp,
                                               const GeneralProperty& defenderProp) {
    // A trap as attacker skips the lookup and keeps a counter of 1, which still lowers the damage
    // through the formula below.
    FP counter = 1;
    if (attackerProp.MonsterRank != MonsterRank::Trap)
        counter = defenderProp.Get(attackerProp.MonsterRank == MonsterRank::Boss ? Attribute::CounterBossResistance
                                                                                 : Attribute::CounterNonResistance);
    const FP param = defenderProp.Get(Attribute::RankResistanceParam);
    // A higher counter means less damage, but the factor stays above 0 while both values are
    // positive. With a param of 3, a counter of 1 gives 3 / 4 = 0.75 and a counter of 3 gives 0.5.
    return param / (counter + param);
}

FP CalculationUtility::GetBuffDmg(const GeneralProperty& attackerProp, DebuffSet defenderDebuffs) {
    // Rates of simultaneous debuffs multiply: 1.2 for Burn and 1.5 for Frostbite make 1.8. Without
    // one of these debuffs the factor is 1.
    FP rate = 1;
    if (defenderDebuffs.Contains(DebuffType::Burn)) rate *= attackerProp.Get(Attribute::CounterBurnDmgRate);
    if (defenderDebuffs.Contains(DebuffType::Frostbite)) rate *= attackerProp.Get(Attribute::CounterFrostbiteDmgRate);
    if (defenderDebuffs.Contains(DebuffType::Electric)) rate *= attackerProp.Get(Attribute::CounterElectricDmgRate);
    if (defenderDebuffs.Contains(DebuffType::Toxicosis)) rate *= attackerProp.Get(Attribute::CounterToxicosisDmgRate);
    return rate;
}

void CalculationUtility::GetSkillDmg(const GeneralProperty& attackerProp, FP damageFactor, FP critAddition,
                                     FP& skillBuffDmg, FP& skillDmg) {
    // A critical hit changes both outputs: with a factor of 2 and an addition of 0.5, skillBuffDmg
    // is 2 * 1.5 = 3, and CriDmgRate takes the place of DmgRate instead of being multiplied with
    // it.
    const bool isCrit = critAddition > 0;
    skillBuffDmg = isCrit ? damageFactor * (1 + critAddition) : damageFactor;
    skillDmg = attackerProp.Get(isCrit ? Attribute::CriDmgRate : Attribute::DmgRate);
}

FP CalculationUtility::GetTowardsHurtDmg(const GeneralProperty& attackerProp, DamageAngle damageAngle) {
    return ByAngle(attackerProp, damageAngle, Attribute::FrontDmgRate, Attribute::BackDmgRate, Attribute::FlankDmgRate);
}
FP CalculationUtility::GetTargetTowardsTokenHurtDmg(const GeneralProperty& defenderProp, DamageAngle damageAngle) {
    return ByAngle(defenderProp, damageAngle, Attribute::FrontDmgTakenRate, Attribute::BackDmgTakenRate,
                   Attribute::FlankDmgTakenRate);
}

FP CalculationUtility::GetElementInjuredRate(const GeneralProperty& defenderProp, ElementType elementType) {
    switch (elementType) {
    case ElementType::None: return defenderProp.Get(Attribute::PhysicsInjuredRate);
    case ElementType::Fire: return defenderProp.Get(Attribute::FireInjuredRate);
    case ElementType::Ice: return defenderProp.Get(Attribute::IceInjuredRate);
    case ElementType::Lightning: return defenderProp.Get(Attribute::LightningInjuredRate);
    case ElementType::Poison: return defenderProp.Get(Attribute::PoisonInjuredRate);
    default: return 1;
    }
}

// ------------------------------------------------------------------------------------------------ damage

CombatComputedResult CalculationUtility::ComputeDamage(CombatDesc desc) {
    // `desc` is a copy, so the debuffs can be stored in it without changing the caller's. They
    // must be there before the base damage is computed, because GetBuffDmg reads them.
    const Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>();
    buffs->TryGetAllDebuffs(desc.defender, desc.defenderDebuffs);
    CombatComputedResult result;
    ComputeBaseDamage(desc, result);
    result.crit = desc.crit > 0;
    // Needs the finished base damage, after armor, reduction and the protection from a fatal hit,
    // so it can't move above ComputeBaseDamage.
    result.electrificationDamage =
        buffs->ComputeElectrificationDamage(desc.defender, desc.sourceType, result.baseDamage);
    return result;
}

void CalculationUtility::ComputeBaseDamage(const CombatDesc& desc, CombatComputedResult& result) {
    // Attacker and defender must not be null here. The attacker's properties are those for the
    // slot of this hit; the defender's are taken without a slot.
    const Property& attacker = CombatProperty(*desc.attacker, desc.SkillSlot());
    const Property& defender = CombatProperty(*desc.defender, SkillSlot::None);
    ComputeBaseDamage(attacker, defender, desc, result);
}

void CalculationUtility::ComputeBaseDamage(const GeneralProperty& attackerProp, const GeneralProperty& defenderProp,
                                           const CombatDesc& desc, CombatComputedResult& result) {
    const Settings& settings = Settings::Instance();
    // Leaves `result` as the caller passed it, so a fresh one reports no damage and neither of the
    // fatal flags.
    if (settings.NoHurt || (settings.PlayerNoHurt && !defenderProp.IsNPC)) return;

    const auto attacker = [&](Attribute attribute) { return attackerProp.Get(attribute); };
    const auto defender = [&](Attribute attribute) { return defenderProp.Get(attribute); };
    const FP factor = GetSkillFactor(desc.damageFactor, desc.skillCorrections, FieldType::S_N_Power);
    FP skillBuffDmg;
    FP skillDmg;
    GetSkillDmg(attackerProp, factor, desc.crit, skillBuffDmg, skillDmg);

    const FP attack = attacker(Attribute::Attack) * attacker(Attribute::AttackScale);
    // The bonuses are summed into one factor: Strength 10 at 0.02 and Perception 5 at 0.01 give 1
    // + 0.2 + 0.05 = 1.25. Negative attributes count as 0, so they don't reduce the damage below
    // the plain attack.
    FP bonus = 1 + Max(0, attacker(Attribute::Strength)) * attacker(Attribute::StrengthDmg);
    bonus += Max(0, attacker(Attribute::Constitution)) * attacker(Attribute::ConstitutionDmg);
    bonus += Max(0, attacker(Attribute::Perception)) * attacker(Attribute::PerceptionDmg);
    bonus += Max(0, attackerProp.CoinNum()) * attacker(Attribute::CoinDmg);

    FP damage = attack * bonus;
    damage *= GetWeaponStoneElementDmg(attackerProp, desc.elementType, desc.attacker, desc.SkillSlot());
    damage *= GetWeaponSlotDmg(attackerProp, desc.weapon, desc.skill);
    damage *= GetSelfHealthyDmg(attackerProp);
    damage *= GetTargetRankDmg(attackerProp, defenderProp);
    damage *= GetTargetHealthyDmg(attackerProp, defenderProp);
    damage *= GetBuffDmg(attackerProp, desc.defenderDebuffs);
    // Together with the division below, this is the share of damage that armor lets through: with
    // an ArmorParam of 300 and a scaled armor of 100 it is 300 / 400 = 0.75. Multiplying first is
    // part of the rounding order.
    damage *= defender(Attribute::ArmorParam);
    damage /= defender(Attribute::Armor) * defender(Attribute::ArmorScale) + defender(Attribute::ArmorParam);
    damage *= defender(Attribute::GetHurtRate);
    damage *= GetTargetRankResistance(attackerProp, defenderProp);
    damage *= skillBuffDmg;
    damage *= skillDmg;
    damage *= GetTowardsHurtDmg(attackerProp, desc.damageAngle);
    damage *= GetTargetTowardsTokenHurtDmg(defenderProp, desc.damageAngle);
    damage *= GetElementInjuredRate(defenderProp, desc.elementType);
    // The flat reduction comes after all factors, so it removes the same amount whatever the rates
    // are. The limit of 0 keeps a hit from healing.
    damage = Max(0, damage - defender(Attribute::ReduceGetHurt));

    // With 40 life left, a hit of 55 is cut to 39 if the defender is protected. Otherwise it stays
    // 55, more than the life left, and is compared with the maximum life. For a protected defender
    // with less than 1 life, the damage becomes 0.
    if (damage >= defenderProp.CurHP()) {
        // A creature with enough life survives a fatal hit with 1 life.
        result.isProtectingTriggerred = defenderProp.LifeRate() > defender(Attribute::SlayedRate);
        if (result.isProtectingTriggerred)
            damage = Max(0, defenderProp.CurHP() - 1);
        else
            result.fullLifeKilled = damage >= defenderProp.RealMaxHP();
    }
    result.baseDamage = damage;
}

// ------------------------------------------------------------------------------------------------ other formulas

FP CalculationUtility::ComputeFactor(FP baseFactor, std::span<const PropertyEffect> corrections, Attribute attribute) {
    // `param` is filled in for each effect, but the template reads it only when the attribute
    // matches. Several matching ParamC values multiply, while the other kinds add up.
    return ComputeFactor(baseFactor, corrections, [=](const PropertyEffect& effect, CorrectionParam& param) {
        param = {CorrectionOf(effect.Pos), effect.FormulaParam};
        return effect.Type == attribute;
    });
}
FP CalculationUtility::GetSkillFactor(FP baseFactor, std::span<const BattleAdditionItem> corrections,
                                      FieldType skillParamType) {
    // For a base of 2 with ParamO 1, ParamA 0.5 and ParamB 0.3, the result is (2 + 1) * 1.5 * 1 +
    // 0.3 = 4.8. With no matching item the base comes back unchanged.
    return ComputeFactor(baseFactor, corrections, [=](const BattleAdditionItem& item, CorrectionParam& param) {
        param = {item.correction, item.param};
        return item.skillParamType == skillParamType;
    });
}

FP CalculationUtility::ComputeTreating(const BattleCreature& healTarget, FP treatFactor, TreatingType treatingType) {
    // Life is read from the base property, while the treat rate in ComputeTreatingRate comes from
    // the affected one.
    const Maybe<GeneralProperty> property = healTarget.BaseProperty();
    FP amount = property->RealMaxHP();
    if (treatingType == TreatingType::LostLife) amount -= property->CurHP();
    const FP heal = amount * treatFactor;
    // GetTreatRate scales healing but not losses. With 150 of 200 life, LostLife and a factor of
    // 0.5 give 25, times a rate of 1.2 makes 30; Default with -0.1 gives -20 whatever the rate.
    return treatFactor < 0 ? heal : ComputeTreatingRate(healTarget, heal);
}
FP CalculationUtility::ComputeTreatingRate(const BattleCreature& healTarget, FP treatFactor) {
    return treatFactor * healTarget.AffectedProperty().Get(Attribute::GetTreatRate);
}

int32_t CalculationUtility::ComputePrice(const ICreatureInfo& buyer, FP price) {
    const Ref<ICreaturePropertyInfo> property = buyer.VarietyProperty();
    const FP drop = property->Get(Attribute::PerceptionDrop);
    // Perception lowers the price with diminishing effect: with a drop of 100 and a perception of
    // 25, a price of 50 becomes 5000 / 125 = 40. A negative perception raises it, and a divisor of
    // 0 or less leaves the price as it is.
    const FP divisor = drop + property->Get(Attribute::Perception);
    // Without any perception, the price is unchanged.
    return divisor > 0 ? Max(0, price * drop / divisor).ToInt() : price.ToInt();
}

} // namespace battle
