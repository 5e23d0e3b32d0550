// Affixes: their effects on a creature and on the numbers of its buffs.
#include "battle/TestRoom.h"

#include "battle/buffs/Buff.h"
#include "battle/combat/AffixeTable.h"
#include "battle/combat/AlterContext.h"
#include "battle/combat/CalculationUtility.h"
#include "config/enums/Attribute.h"
#include "config/records/AffixesDefine.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

// Attaches affixes to a hero and looks for their traces in its properties, in the buffs it gives
// and in the corrections that AffixeTable computes. Before the first test the suite adds its own
// alters and affixes to the sample configuration, and after the last it restores the sample,
// because other suites read the same configuration. A new room with a monster and a hero is made
// for each test. Attack and Duration measure the effect of attached affixes from outside, whereas
// Corrected hands a single alter to the table's computation without attaching anything.
class Affixes : public testing::Test {
protected:
    static void SetUpTestSuite() {
        UseBattleSample();
        // Affixes and alters are numbered separately: affix 903 uses alter 902, and affix 907 uses
        // none. Alters 903, 904, 905 and 907 belong to no affix here and are only computed
        // directly.
        config::UseSampleWith({
            {"SkillAlter", R"(
                {"ID": 901, "Params": [{"Type": "B_N_Duration", "Correction": "ParamC", "Value": 1.5},
                                       {"Type": "B_N_DOTFactor", "Correction": "ParamA", "Value": 0.25}]},
                {"ID": 902, "Params": [{"Type": "B_N_Duration", "Correction": "ParamC", "Value": 2}]},
                {"ID": 903, "Params": [{"Type": "B_N_Speed", "Correction": "ParamO", "Value": 0.25,
                                        "EffectSourceType": "TargetBuff", "EffectSourceValue": {"Value": 14}, "UpperMaxTime": 3}]},
                {"ID": 904, "Params": [{"Type": "B_N_Speed", "Correction": "ParamO", "Value": 1,
                                        "EffectSourceType": "SelfLostLife", "EffectSourceValue": {"Value": 0.5}, "UpperMaxTime": 9}]},
                {"ID": 905, "Params": [{"Type": "B_N_Speed", "Correction": "ParamO", "Value": 2, "ID": [7]},
                                       {"Type": "B_N_Speed", "Correction": "ParamO", "Value": 4, "Attribute": ["Armor"]},
                                       {"Type": "B_N_Speed", "Correction": "ParamB", "Value": 8}]},
                {"ID": 906, "Params": [{"Type": "S_T_MoveCross", "Option": "Wall", "Switch": "On"}]},
                {"ID": 907, "Params": [{"Type": "B_N_Speed", "Correction": "ParamO", "Value": 1, "UpperMaxTime": 99,
                                        "EffectSourceType": "SelfAttribute", "EffectSourceValue": {"EnumType": "Attribute", "Value": 47}},
                                       {"Type": "B_N_Speed", "Correction": "ParamC", "Value": 1, "UpperMaxTime": 99,
                                        "EffectSourceType": "SelfAttribute", "EffectSourceValue": {"Value": 47}},
                                       {"Type": "B_N_Speed", "Correction": "ParamC", "Value": 1, "UpperMaxTime": 99,
                                        "EffectSourceType": "SelfAttribute", "EffectSourceValue": {"EnumType": "Attribute", "Value": 100}}]})"},
            {"Affixes", R"(
                {"ID": 901, "BindSkillAttribute": ["Smash"], "Attribute": ["Attack"], "Correction": ["ParamA"],
                 "CorrectionValue": [1], "Alter": [901]},
                {"ID": 902, "BindSkillAlterSkill": ["Attack"], "AlterBuff": [11], "Alter": [902]},
                {"ID": 903, "AlterBuff": [14], "Alter": [902]},
                {"ID": 906, "Alter": [906]},
                {"ID": 907, "Attribute": [100, -1, "Armor"], "Correction": ["ParamB", "ParamB", "ParamB"],
                 "CorrectionValue": [1, 2, 4]})"},
        });
    }
    static void TearDownTestSuite() { config::UseSample(); }

    FP Attack(SkillSlot slot) const { return hero.AffectedProperty(slot).Get(Attribute::Attack); }
    // Returns the duration of a buff that the hero applies for ten seconds.
    FP Duration(int32_t buffID) const { return buffs->CreateBuff(&monster, &hero, nullptr, buffID, 10)->Duration(); }
    // The addition starts empty and is applied to 0, so the result is just what the alter
    // contributes under the given context.
    static FP Corrected(int32_t alterID, const AlterContext& context) {
        BattleNumbericAddition addition;
        AffixeTable::ComputeAddition(addition, std::vector{alterID}, FieldType::B_N_Speed, 0, context);
        return addition.Apply(0);
    }

    // Members are initialized in the order of declaration. The room has to come first, since the
    // buff system and both creatures are taken from it, and the table comes after the hero that it
    // belongs to.
    TestRoom room;
    const Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>();
    MonsterCreature& monster = room.Monster(211, {6, 10});
    PlayerCreature& hero = room.Hero(1, {6, 4});
    AffixeTable& table = *hero.affixeTable;
};

// Affix 901 is bound to Smash, so the three copies raise the attack in that slot and leave
// SkillSlot::None alone.
TEST_F(Affixes, BringPropertiesForAsLongAsTheyAreAttached) {
    const FP attack = Attack(SkillSlot::Smash);
    table.AttachAffixe(TriggerSourceType::Weapon, 1, 901, true);
    table.AttachAffixe(TriggerSourceType::Relic, 1, 901, true);
    table.AttachAffixe(TriggerSourceType::Relic, 1, 901, true);
    EXPECT_GT(Attack(SkillSlot::Smash), attack * 3);
    EXPECT_EQ(Attack(SkillSlot::None), attack);
    // The second argument differs from the 1 used for attaching, so nothing is detached and all
    // three copies remain.
    table.DetachAffixe(TriggerSourceType::Relic, 2, 901);
    const auto sources = [&] {
        std::vector<TriggerSourceType> sources;
        for (const Ref<Affixe>& affixe : table.affixes)
            if (affixe->config->ID == 901) sources.push_back(affixe->sourceType);
        return sources;
    };
    EXPECT_EQ(sources().size(), 3u);
    // Takes away one of two identical copies, not both, and leaves the one from the weapon because
    // the source type differs.
    table.DetachAffixe(TriggerSourceType::Relic, 1, 901);
    EXPECT_EQ(sources(), (std::vector{TriggerSourceType::Weapon, TriggerSourceType::Relic}));
    table.DetachAffixe(TriggerSourceType::Relic, 1, 901);
    table.DetachAffixe(TriggerSourceType::Weapon, 1, 901);
    EXPECT_EQ(Attack(SkillSlot::Smash), attack);
}

// Factors of several affixes multiply. For buff 14 the ten seconds become 10 * 1.5 * 2 = 30, and
// 20 once affix 901 is detached. Buff 11 stays at 15, because affix 903 names only buff 14.
TEST_F(Affixes, CorrectTheBuffsThatTheirCreatureGives) {
    EXPECT_EQ(Duration(11), 10);
    table.AttachAffixe(TriggerSourceType::Relic, 1, 901, false);
    EXPECT_EQ(Duration(11), 15);
    table.AttachAffixe(TriggerSourceType::Relic, 1, 902, false); // only for buffs from attacks
    EXPECT_EQ(Duration(11), 15);
    table.AttachAffixe(TriggerSourceType::Relic, 1, 903, false);
    EXPECT_EQ(Duration(14), 30);
    EXPECT_EQ(Duration(11), 15);
    table.DetachAffixe(TriggerSourceType::Relic, 1, 901);
    EXPECT_EQ(Duration(14), 20);

    // Affix 901 is detached by now, so the factor of 1.25 below can only come from the alter added
    // to the buff itself.
    const Maybe<Buff> buff = buffs->CreateBuff(&monster, &hero, nullptr, 11, 10);
    const FP power = buff->data.DamageFactor();
    buff->AddAlter(901);
    EXPECT_EQ(buff->data.DamageFactor(), power * 1.25);
    EXPECT_FALSE(buff->data.Cross(MoveCrossType::Wall));
    // Attached after the buff was created, and still effective: the buff's crossings follow the
    // current affixes of its giver. Only the option named in the alter, Wall, is switched on.
    table.AttachAffixe(TriggerSourceType::Relic, 1, 906, false);
    EXPECT_TRUE(buff->data.Cross(MoveCrossType::Wall));
    EXPECT_FALSE(buff->data.Cross(MoveCrossType::Pit));
}

TEST_F(Affixes, GrowWithWhatCreaturesHave) {
    for (int32_t i = 0; i < 5; i++) buffs->CreateBuff(&monster, &hero, nullptr, 14, 10);
    // Five buffs were given, but UpperMaxTime counts at most 3 of them: 3 * 0.25 = 0.75. With the
    // monster passed as self there is no target whose buffs could be counted.
    EXPECT_EQ(Corrected(903, {.targetCreature = &monster}), 0.75);
    EXPECT_EQ(Corrected(903, {.self = &monster}), 0);
    // The effect grows with the lost share of life until that reaches 0.5. A quarter lost gives
    // 0.25 / 0.5 = 0.5, and three quarters give 1 rather than 1.5, even though UpperMaxTime is 9.
    for (const auto& [life, count] : {std::pair(1.0, 0.0), {0.75, 0.5}, {0.25, 1.0}}) {
        monster.SetCurHP(monster.BaseProperty()->RealMaxHP() * life, true);
        EXPECT_NEAR(Corrected(904, {.self = &monster}).ToDouble(), count, 1e-6);
    }
    // Only the entry without a condition applies to an empty context. A matching id adds 2 to its
    // 8, and a matching attribute adds 4.
    EXPECT_EQ(Corrected(905, {}), 8);
    EXPECT_EQ(Corrected(905, {.id = 7}), 10);
    EXPECT_EQ(Corrected(905, {.attribute = Attribute::Armor}), 12);
}

TEST_F(Affixes, LeaveOutAttributesThatDontExist) {
    const FP armor = hero.AffectedProperty().Get(Attribute::Armor);
    // Of the three corrections 1, 2 and 4, those for attributes 100 and -1 are dropped, and the
    // third must still arrive.
    table.AttachAffixe(TriggerSourceType::Relic, 1, 907, true);
    EXPECT_EQ(hero.AffectedProperty().Get(Attribute::Armor), armor + 4);
    // The result has to be exactly this attribute, so the two ParamC entries, one without an
    // EnumType and one for attribute 100, contribute nothing. The hero is passed as the target
    // although the source is called SelfAttribute.
    EXPECT_EQ(Corrected(907, {.targetCreature = &hero}), hero.AffectedProperty().Get(Attribute::BeatBackRate));

    // Equipment may also contain unknown attributes.
    const PropertyEffect strange{static_cast<Attribute>(100), BuffPropertyFormulaPos::BaseAdd, 1};
    const Ref<GeneralProperty> changed = Make<GeneralProperty>();
    CalculationUtility::ComputePropertyChanges(*hero.BaseProperty(), {&strange, 1}, *changed);
    // The unknown attribute must not appear as a new entry in the result.
    EXPECT_EQ(changed->Attributes(), hero.BaseProperty()->Attributes());
}

} // namespace
} // namespace battle
