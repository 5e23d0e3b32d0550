// The calculation of damage, prices and equipment effects.
#include "battle/TestRoom.h"

#include "battle/combat/CalculationUtility.h"
#include "battle/combat/HeroExternelSystemCalc.h"
#include "battle/config/PropertyEffect.h"
#include "battle/creatures/HeroSkill.h"
#include "config/enums/Attribute.h"
#include "config/enums/ElementType.h"
#include "config/enums/MonsterRank.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

// With these properties, a hit of power 1 deals the attacker's 100 damage.
Ref<GeneralProperty> Neutral() {
    // Rates and scales are mostly factors, so 1 leaves the damage as it is. The additive ones go
    // back to 0 afterwards, since 1 would add another 100%; the second loop therefore has to
    // follow the first.
    const Ref<GeneralProperty> property = Make<GeneralProperty>();
    for (const EnumValue& attribute : ValuesOf<Attribute>())
        if (attribute.name.ends_with("Rate") || attribute.name.ends_with("Scale"))
            property->Set(static_cast<Attribute>(attribute.value), 1);
    for (const Attribute attribute :
         {Attribute::PhysicsDmgRate, Attribute::FireDmgRate, Attribute::DaggerDmgRate, Attribute::SummonAttackDmgRate})
        property->Set(attribute, 0); // additive rates
    property->Set(Attribute::Attack, 100);
    // The two parameters set how quickly armor and resistance take effect. The cases below fit
    // param / (param + value): armor 100 leaves 100 / 200, or half, and resistance 300 leaves 100
    // / 400, or a quarter.
    property->Set(Attribute::ArmorParam, 100);
    property->Set(Attribute::RankResistanceParam, 100);
    property->Set(Attribute::SlayedRate, 0.9);
    // Both sides start with full life, which is why the bonuses for high life apply in the cases
    // below without further setup.
    property->SetRealMaxHP(1000);
    property->SetCurHP(1000);
    return property;
}

TEST(Combat, ComputesHits) {
    // Holds references, so that a case changes the very objects that the loop then passes to the
    // calculation.
    struct Hit {
        GeneralProperty& attacker;
        GeneralProperty& defender;
        CombatDesc& desc;
    };
    // Static, so that the lambdas below can use it without a capture and still convert to plain
    // function pointers. The first entry raises the power by half, from 100 to 150; the second
    // concerns another parameter and must not change the damage.
    static const BattleAdditionItem corrections[] = {
        {.skillParamType = FieldType::S_N_Power, .correction = Correction::ParamA, .param = 0.5},
        {.skillParamType = FieldType::S_N_Bloodsucking, .correction = Correction::ParamA, .param = 9},
    };
    // Each case names the expected damage and what differs from the neutral properties. A
    // conspicuous value such as 9 marks a property that must have no effect in that case.
    const struct {
        double damage;
        void (*change)(Hit hit);
    } cases[] = {
        {100, [](Hit) {}},
        {200, [](Hit hit) { hit.desc.damageFactor = 2; }},
        {150, [](Hit hit) { hit.attacker.Set(Attribute::AttackScale, 1.5); }},
        {125, [](Hit hit) { hit.attacker.Set(Attribute::DmgRate, 1.25); }},
        {100, [](Hit hit) { hit.attacker.Set(Attribute::CriDmgRate, 9); }},
        {125, [](Hit hit) { hit.attacker.Set(Attribute::PhysicsDmgRate, 0.25); }},
        {200, [](Hit hit) { hit.attacker.Set(Attribute::HighHPDmgRate, 2); }},
        {200, [](Hit hit) { hit.attacker.Set(Attribute::CounterHighHPDmgRate, 2); }},
        {100, [](Hit hit) { hit.attacker.Set(Attribute::CounterNonBossDmgRate, 9); }}, // players have no rank
        {25, [](Hit hit) { hit.defender.Set(Attribute::GetHurtRate, 0.25); }},
        {75, [](Hit hit) { hit.defender.Set(Attribute::PhysicsInjuredRate, 0.75); }},
        {25, [](Hit hit) { hit.defender.Set(Attribute::CounterNonResistance, 300); }},
        {150, [](Hit hit) { hit.desc.skillCorrections = corrections; }},
        {50, [](Hit hit) { hit.defender.Set(Attribute::Armor, 100); }},
        {70, [](Hit hit) { hit.defender.Set(Attribute::ReduceGetHurt, 30); }},
        {0, [](Hit hit) { hit.defender.Set(Attribute::ReduceGetHurt, 300); }},
        {300,
         [](Hit hit) {
             // 100 * (1 + 0.5) * 2 = 300. An earlier case sets the critical rate without a
             // critical hit, and the damage stays at 100.
             hit.desc.crit = 0.5;
             hit.attacker.Set(Attribute::CriDmgRate, 2);
         }},
        {110,
         [](Hit hit) {
             // Strength adds 10 * 0.01 = 0.1. The negative constitution would subtract 10 * 1, but
             // it is ignored, so 110 remains.
             hit.attacker.Set(Attribute::Strength, 10);
             hit.attacker.Set(Attribute::StrengthDmg, 0.01);
             hit.attacker.Set(Attribute::Constitution, -10);
             hit.attacker.Set(Attribute::ConstitutionDmg, 1);
         }},
        {120,
         [](Hit hit) {
             // 100 coins at 0.002 each add 0.2, which makes 120.
             hit.attacker.SetCoinNum(100);
             hit.attacker.Set(Attribute::CoinDmg, 0.002);
         }},
        {300,
         [](Hit hit) {
             // The rate of the attacker is added and that of the defender multiplied: 100 * (1 +
             // 0.5) * 2 = 300.
             hit.desc.elementType = ElementType::Fire;
             hit.attacker.Set(Attribute::FireDmgRate, 0.5);
             hit.defender.Set(Attribute::FireInjuredRate, 2);
         }},
        {200,
         [](Hit hit) {
             // 200 of 1000 counts as low life, so the factor 2 applies and the 9 for high life
             // doesn't.
             hit.attacker.SetCurHP(200);
             hit.attacker.Set(Attribute::LowHPDmgRate, 2);
             hit.attacker.Set(Attribute::HighHPDmgRate, 9);
         }},
        {100, // 75% counts neither as high nor as low
         [](Hit hit) {
             hit.defender.SetCurHP(750);
             hit.attacker.Set(Attribute::CounterHighHPDmgRate, 9);
         }},
        {150, // a boss with resistance to minions, hit by an attacker with a bonus against bosses
         [](Hit hit) {
             // The bonus triples the damage and the resistance to attackers who aren't bosses
             // halves it: 100 * 3 * 100 / (100 + 100) = 150. The 900 against bosses must not
             // count, as the attacker isn't one.
             hit.defender.IsNPC = true;
             hit.defender.MonsterRank = MonsterRank::Boss;
             hit.attacker.Set(Attribute::CounterBossDmgRate, 3);
             hit.defender.Set(Attribute::CounterNonResistance, 100);
             hit.defender.Set(Attribute::CounterBossResistance, 900);
         }},
        {300,
         [](Hit hit) {
             // The bonuses for several debuffs multiply: 100 * 1.5 * 2 = 300. The defender has no
             // electric debuff, so the 9 is ignored.
             hit.desc.defenderDebuffs.Add(DebuffType::Burn);
             hit.desc.defenderDebuffs.Add(DebuffType::Toxicosis);
             hit.attacker.Set(Attribute::CounterBurnDmgRate, 1.5);
             hit.attacker.Set(Attribute::CounterToxicosisDmgRate, 2);
             hit.attacker.Set(Attribute::CounterElectricDmgRate, 9);
         }},
        {300,
         [](Hit hit) {
             // The rates of both sides multiply: 100 * 2 * 1.5 = 300.
             hit.desc.damageAngle = DamageAngle::Back;
             hit.attacker.Set(Attribute::BackDmgRate, 2);
             hit.defender.Set(Attribute::BackDmgTakenRate, 1.5);
         }},
    };
    for (size_t i = 0; i < std::size(cases); i++) {
        // New properties for each case, so that no change reaches the next one.
        const Ref<GeneralProperty> attacker = Neutral();
        const Ref<GeneralProperty> defender = Neutral();
        CombatDesc desc{.damageFactor = 1};
        cases[i].change({*attacker, *defender, desc});
        CombatComputedResult result;
        CalculationUtility::ComputeBaseDamage(*attacker, *defender, desc, result);
        EXPECT_NEAR(result.baseDamage.ToDouble(), cases[i].damage, 1e-5) << "case " << i;
    }
}

TEST(Combat, ProtectsFromOneBlow) {
    // The neutral attacker deals 100 times the power. From full life, a blow of 2000 is cut to 999
    // and leaves 1. At 900 of 1000, the share in SlayedRate, it lands in full. Blows of 900 aren't
    // cut at any of these life values and set neither flag, even when they take exactly what is
    // left.
    const struct {
        int32_t life;
        FP power;
        double damage;
        bool isProtected, isKilledFromFullLife;
    } cases[] = {
        {1000, 20, 999, true, false}, {900, 20, 2000, false, true}, {900, 9, 900, false, false},
        {901, 9, 900, false, false},  {1000, 9, 900, false, false},
    };
    for (const auto& one : cases) {
        const Ref<GeneralProperty> defender = Neutral();
        defender->SetCurHP(one.life);
        CombatComputedResult result;
        // The temporary attacker lives until the end of this statement, which is long enough for
        // the call.
        CalculationUtility::ComputeBaseDamage(*Neutral(), *defender, {.damageFactor = one.power}, result);
        EXPECT_NEAR(result.baseDamage.ToDouble(), one.damage, 1e-5);
        EXPECT_EQ(result.isProtectingTriggerred, one.isProtected);
        EXPECT_EQ(result.fullLifeKilled, one.isKilledFromFullLife);
    }
}

// The configuration is shared by the whole process. Tables that a test defines stay in place for
// the tests after it, and the sample is put back once the suite ends.
class CombatInRoom : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }
    static void TearDownTestSuite() { UseBattleSample(); }
    // Adds the buffs to a new copy of the sample, so those from an earlier call are gone. It
    // replaces the tables, so call it before creating a buff that it defines.
    static void Define(const std::string& buffs) {
        BattleTables tables = SampleTables();
        for (BuffData& buff : FromJson<std::vector<BuffData>>(buffs)) tables.buffs.push_back(std::move(buff));
        ConfigManager::Instance().SetConfigs(std::move(tables));
    }

    // Members are initialized in this order: the room has to exist before the creatures are placed
    // in it.
    TestRoom room;
    const Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>();
    MonsterCreature& monster = room.Monster(211, {6, 10});
    PlayerCreature& hero = room.Hero(1, {6, 4});
};

TEST_F(CombatInRoom, ElectrifiedCreaturesSufferMore) {
    CombatDesc desc{.attacker = &hero, .defender = &monster, .damageFactor = 0.1, .sourceType = DamageSouceType::Skill};
    const CombatComputedResult before = CalculationUtility::ComputeDamage(desc);
    EXPECT_GT(before.baseDamage, 0);
    EXPECT_EQ(before.electrificationDamage, 0);
    buffs->CreateBuff(&monster, &hero, nullptr, 13, 9); // 20% for skills and effects
    const CombatComputedResult after = CalculationUtility::ComputeDamage(desc);
    // The extra damage is reported separately and isn't part of the base damage.
    EXPECT_NEAR(after.electrificationDamage.ToDouble(), after.baseDamage.ToDouble() * 0.2, 1e-5);
    // The buff is still there, but damage over time gets no extra.
    desc.sourceType = DamageSouceType::Dot;
    EXPECT_EQ(CalculationUtility::ComputeDamage(desc).electrificationDamage, 0);
}

TEST_F(CombatInRoom, RatesOfAWeaponCountForItsOwnHitsAlone) {
    // Returns the damage of the normal attack and then of the smash, each computed with the weapon
    // from its slot. The tests compare ratios, so the hero's other properties cancel out.
    const auto damages = [&] {
        std::vector<double> bySlot;
        for (const SkillSlot slot : {SkillSlot::Attack, SkillSlot::Smash}) {
            const CombatDesc desc{.attacker = &hero,
                                  .defender = &monster,
                                  .weapon = hero.GetAttachedSkill(slot)->proto,
                                  .damageFactor = 0.01};
            bySlot.push_back(CalculationUtility::ComputeDamage(desc).baseDamage.ToDouble());
        }
        return bySlot;
    };
    // Only the dagger rate applies to the attack, 1 + 0.5 = 1.5, and only the smash rate to the
    // smash, 2. The bow rate of 9 would show in either ratio if it leaked into the wrong weapon.
    Define(R"([{"id": 901, "propertyEffects": [{"Type": "DaggerDmgRate", "Pos": "BaseAdd", "FormulaParam": 0.5},
                                               {"Type": "BowDmgRate", "Pos": "BaseAdd", "FormulaParam": 9},
                                               {"Type": "SmashDmgRate", "Pos": "LastMultiply", "FormulaParam": 2}]}])");
    const std::vector<double> before = damages();
    buffs->CreateBuff(&hero, &hero, nullptr, 901, 9);
    const std::vector<double> after = damages();
    EXPECT_NEAR(after[0] / before[0], 1.5, 1e-5);
    EXPECT_NEAR(after[1] / before[1], 2, 1e-5);
}

TEST_F(CombatInRoom, ShopsAskLessOfThePerceptive) {
    // Buff 901 may stack, so that creating it twice gives 200 perception. Buff 903 multiplies
    // PerceptionDrop by 0 before adding 100, which makes it 100 whatever the tables say.
    Define(R"([{"id": 901, "maxAdditionCount": 9,
                "propertyEffects": [{"Type": "Perception", "Pos": "BaseAdd", "FormulaParam": 100}]},
               {"id": 902, "propertyEffects": [{"Type": "Perception", "Pos": "BaseAdd", "FormulaParam": -9999}]},
               {"id": 903, "propertyEffects": [{"Type": "PerceptionDrop", "Pos": "LastMultiply", "FormulaParam": 0},
                                               {"Type": "PerceptionDrop", "Pos": "PlusAfterMultiply", "FormulaParam": 100}]}])");
    const auto price = [&] { return CalculationUtility::ComputePrice(hero, 90); };
    buffs->CreateBuff(&hero, &hero, nullptr, 903, 9);
    EXPECT_EQ(price(), 90);
    buffs->CreateBuff(&hero, &hero, nullptr, 901, 9);
    // The price follows 90 * 100 / (100 + perception): 45 at 100 and 30 at 200.
    EXPECT_EQ(price(), 45);
    buffs->CreateBuff(&hero, &hero, nullptr, 901, 9);
    EXPECT_EQ(price(), 30);
    // Brings the perception to 200 - 9999, far below zero, where the price stays at the full 90.
    buffs->CreateBuff(&hero, &hero, nullptr, 902, 9);
    EXPECT_EQ(price(), 90); // never negative
}

} // namespace
} // namespace battle
