// The effects of a hero's equipment on a run.
#include "battle/Sample.h"

#include "battle/combat/HeroExternelSystemCalc.h"
#include "battle/config/PropertyEffect.h"
#include "battle/rundata/RGPlayer.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

using Calc = HeroExternelSystemCalc;

// Checks how equipment, talents and skins turn into property effects and affix IDs, with tables so
// small that each result can be worked out by hand. The calculations append to the two lists of
// the fixture, which start empty in each test; where a test calls them again, it clears a list or
// counts on what is already there.
class HeroAdditions : public testing::Test {
protected:
    static void SetUpTestSuite() {
        // Enumerations are stored as numbers: 0 MaxHP, 2 Attack.
        config::UseTables({
            {"Weapon", R"([{"ID": 1, "Attack": 2, "AttackScale": 0, "MorphID": 1, "BasicsAffixesID": [11],
                            "AffixesID": [12, 13, 14]}])"},
            {"WeaponAscend", R"([{"ID": 1, "AffixesNum": 2, "Mul_Attack": 1.5, "Add_Attack": 5}])"},
            {"WeaponGrow", R"([{"Level": 3, "Attack": 10}, {"Level": 5, "Attack": 20}])"},
            {"Morph", R"([{"ID": 1, "BasicsAffixesID": [21], "AffixesID": [22, 23, 24]}])"},
            {"SkillStone", R"([{"ID": 1, "Attack": 2, "MaxHP": 0.5, "MorphID": 1}])"},
            {"SkillStoneAscend", R"([{"ID": 1, "AdditionalAffixes": true, "CoreAffixes": true, "LegendAffixes": true,
                                      "Mul_Attack": 2, "Add_Attack": 1, "Mul_MaxHP": 1}])"},
            {"SkillStoneGrow", R"([{"Level": 4, "Attack": 10, "MaxHP": 8}])"},
            {"EquipSuit", R"([{"ID": 7, "SuitActivationNum": [2, 4], "AffixesID": [31, 32]}])"},
            {"EquipLvData", R"([{"Lv": 1, "GrowingCurve": [0, 0.5], "StrengthenLvMax": 3,
                                 "MainInitialStrengthenCoeff": [1, 2, 4]}])"},
            {"EquipAttrAddVal", R"([{"Attribute": 2, "MainInitial": 10, "MainInitialGrowingID": 1,
                                     "MainInitialStrengthen": [1, 3, 6]}])"},
            {"Talent", R"([{"ID": 1, "AffixesID": 41}, {"ID": 2, "AffixesID": 42, "AllHeroEffect": true}])"},
            {"Hero", R"([{"ID": 1, "CanUseSkin": [3, 1, 2]}])"},
            {"HeroSkin",
             R"([{"ID": 1, "AffixesID": [51]}, {"ID": 2, "AffixesID": [52]}, {"ID": 3, "AffixesID": [53]}])"},
        });
    }
    // The tables are global, so other suites need the usual sample back.
    static void TearDownTestSuite() { config::UseSample(); }

    // Reduces the effects to their numbers, in order, so that a test can compare them with plain
    // values.
    static std::vector<float> Numbers(const std::vector<PropertyEffect>& effects) {
        std::vector<float> numbers;
        for (const PropertyEffect& effect : effects) numbers.push_back(effect.FormulaParam.ToFloat());
        return numbers;
    }
    std::vector<PropertyEffect> effects;
    std::vector<int32_t> affixes;
};

TEST_F(HeroAdditions, OfWeapons) {
    WeaponProto weapon{.WeaponID = 1, .StrengthenLv = 3, .AscendLv = 1};
    Calc::GetWeaponAdditions(5, weapon, &effects, &affixes); // the slot's level is higher than the weapon's
    // Level 5 of the slot wins over level 3 of the weapon, so Attack grows by 20 and not by 10.
    // The ascension makes it 20 * 1.5 + 5 = 35, and the weapon's own factor of 2 makes it 70.
    EXPECT_EQ(Numbers(effects), std::vector{(20 * 1.5f + 5) * 2});
    // The basic affix comes first, then the first two of 12, 13 and 14, because AffixesNum is 2.
    EXPECT_EQ(affixes, (std::vector{11, 12, 13}));
    weapon.MorphLv = 1;
    affixes.clear();
    Calc::GetWeaponAdditions(0, weapon, nullptr, &affixes);
    // A morph replaces the basic affix 11 by 21 and adds one affix per morph level, here 22. Null
    // for the effects leaves them out.
    EXPECT_EQ(affixes, (std::vector{21, 12, 13, 22}));
    weapon.AscendLv = 9;
    Calc::GetWeaponAdditions(0, weapon, &effects, &affixes);
    // There is no row for ascension 9, so nothing is added: one effect from the first call and
    // four affixes from the second remain.
    EXPECT_EQ(effects.size() + affixes.size(), 5u);
}

TEST_F(HeroAdditions, OfStones) {
    const StoneProto stone{
        .StoneID = 1,
        .StrengthenLv = 4,
        .AscendLv = 1,
        .MorphLv = 2,
        .AffixeList = {{StoneAffixeType::Core, 1}, {StoneAffixeType::Ancient, 2}, {StoneAffixeType::Legend, 3}}};
    Calc::GetStoneAdditions(0, stone, &effects, &affixes);
    // Attack is (10 * 2 + 1) * 2 = 42 and MaxHP is 8 * 1 * 0.5 = 4.
    EXPECT_EQ(Numbers(effects), (std::vector<float>{42, 4, 0, 0, 0, 0})); // one per column, in order
    // The row unlocks Core and Legend affixes but says nothing of Ancient ones, so 2 is missing.
    // Morph level 2 adds 22 and 23, without the basic 21.
    EXPECT_EQ(affixes, (std::vector{1, 3, 22, 23}));
    EXPECT_TRUE(Calc::GetPropertyEffects(1, 99, 1).empty());
}

TEST_F(HeroAdditions, OfEquipment) {
    const auto piece = [](int32_t strengthenLv) {
        return EquipmentProto{.Part = 1,
                              .SuitID = 7,
                              .Level = 1,
                              .StrengthenLv = strengthenLv,
                              .Attributes = {{.Type = 2, .IsBasic = true, .FpRawValue = FP(100).raw}}};
    };
    const std::vector pieces = {piece(2), piece(0), piece(0)};
    Calc::GetEquipAdditions({{1, 2}}, pieces, effects, affixes);
    // The first piece already has the slot's level 2 and keeps its 100; the others are raised from
    // 0 to 2.
    EXPECT_EQ(Numbers(effects), (std::vector<float>{100, 130, 130})); // 100 + 10 * 0.5 * 3 * 2
    // Three pieces of the suit reach the threshold of 2 but not that of 4, so only the first affix
    // is active.
    EXPECT_EQ(affixes, std::vector{31});
    const struct {
        int32_t from, to;
        float number;
    } cases[] = {{1, 2, 125}, {2, 3, 190}, {0, 9, 220}, {3, 9, 100}, {0, 1, 105}};
    // Levels 1, 2 and 3 are worth 5 * 1 * 1 = 5, 5 * 3 * 2 = 30 and 5 * 6 * 4 = 120. The stored
    // 100 already includes the level it comes from, so only the difference is added: 1 to 2 gives
    // 100 + 30 - 5 = 125. Targets above 3 count as 3, so 0 to 9 gives 220 and 3 to 9 changes
    // nothing.
    for (const auto& [from, to, number] : cases)
        EXPECT_EQ(Calc::CalculateStrengthenBaseAttributeDataByLevel(piece(from), to), number) << from << " to " << to;
}

TEST_F(HeroAdditions, OfTalentsAndSkins) {
    const Ref<HeroProto> current = Make<HeroProto>();
    const Ref<HeroProto> other = Make<HeroProto>();
    current->TalentID = other->TalentID = {1, 2, 99};
    RGPlayer player;
    player.GlobalTalent = {1};
    Calc::GetTalentAdditions(player, std::vector{current, other}, *current, affixes);
    // The current hero gives 41 and 42, the other one only 42, which holds for all heroes, and the
    // global talent gives 41 once more. Talent 99 has no row and is passed over.
    EXPECT_EQ(affixes, (std::vector{41, 42, 42, 41}));
    affixes.clear();
    Calc::GetSkinAdditions(std::vector{1, 3, 4}, 1, affixes);
    // The order is that of the hero's CanUseSkin, 3 before 1, not that of the owned skins. Skin 2
    // isn't owned, and 4 isn't one of this hero's.
    EXPECT_EQ(affixes, (std::vector{53, 51}));
}

} // namespace
} // namespace battle
