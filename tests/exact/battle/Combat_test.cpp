// A thousand hits between creatures with random properties, with a checksum of all results.
#include "battle/combat/CalculationUtility.h"
#include "battle/config/PropertyEffect.h"
#include "config/enums/Attribute.h"
#include "config/enums/ElementType.h"
#include "config/enums/MonsterRank.h"
#include "exact/Repeatable.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

// Rolls a thousand pairs of creatures from one Dice and lets each attacker hit its defender once.
// The creature lambda rolls base values and effects, from which ComputePropertyChanges fills the
// final property. ComputeBaseDamage then produces the hit that goes into the Checksum. Since all
// rolls share one sequence, adding, removing or moving a roll shifts the later ones and both
// expected numbers.
TEST(Hits, ComeToTheSameEverywhere) {
    exact::Dice dice;
    exact::Checksum sum;
    const auto creature = [&] {
        const Ref<GeneralProperty> base = Make<GeneralProperty>();
        for (int32_t i = 0; i < static_cast<int32_t>(GeneralProperty::AttributeCount); i++)
            base->Set(i, FP(1 + dice(300)) / 100);
        base->SetRealMaxHP(10 + dice(90));
        // From 0 to 99 percent of the maximum, so a creature may start with no life.
        base->SetCurHP(base->RealMaxHP() * dice(100) / 100);
        std::vector<PropertyEffect> effects;
        for (int32_t i = dice(9); i > 0; i--) {
            const auto attribute = static_cast<Attribute>(dice(92));
            effects.push_back({attribute, static_cast<BuffPropertyFormulaPos>(dice(4)), FP(dice(200)) / 77});
        }
        const Ref<GeneralProperty> property = Make<GeneralProperty>();
        CalculationUtility::ComputePropertyChanges(*base, effects, *property);
        property->SetCoinNum(dice(500));
        property->IsNPC = dice(2) == 1;
        property->MonsterRank = static_cast<MonsterRank>(dice(5));
        return property;
    };
    int32_t kills = 0;
    for (int32_t i = 0; i < 1000; i++) {
        const Ref<GeneralProperty> attacker = creature();
        const Ref<GeneralProperty> defender = creature();
        // Braces evaluate the rolls in the written order. The second roll for crit happens only if
        // the first gives 0.
        CombatDesc desc{.elementType = static_cast<ElementType>(dice(6)),
                        .damageFactor = FP(1 + dice(90)) / 30,
                        .crit = dice(3) == 0 ? FP(dice(9)) / 7 : FP(),
                        .damageAngle = static_cast<DamageAngle>(dice(4))};
        if (dice(2) == 0) desc.defenderDebuffs.Add(static_cast<DebuffType>(1 + dice(4)));
        CombatComputedResult hit;
        CalculationUtility::ComputeBaseDamage(*attacker, *defender, desc, hit);
        sum.Add(hit.baseDamage.raw);
        // Packs both flags into one number from 0 to 3.
        sum.Add(hit.isProtectingTriggerred + 2 * hit.fullLifeKilled);
        // Damage equal to the remaining life counts as a kill.
        kills += hit.baseDamage >= defender->CurHP();
    }
    EXPECT_EQ(kills, 676);
    EXPECT_EQ(sum.Value(), 14307238678204716055u);
}

} // namespace
} // namespace battle
