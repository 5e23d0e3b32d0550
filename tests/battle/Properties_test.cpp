// Creature properties: base values from the tables, and changes by effects.
#include "battle/TestBattle.h"
#include "config/Sample.h"

#include "battle/combat/BattleAlter.h"
#include "battle/combat/CalculationUtility.h"
#include "battle/combat/CreatureProperties.h"
#include "battle/config/ConfigData.h"
#include "battle/config/PropertyEffect.h"
#include "battle/creatures/CustomFloorProp.h"
#include "battle/creatures/DamageStatistics.h"
#include "battle/creatures/ReferenceCounteredFunction.h"
#include "battle/rundata/RetinueProto.h"
#include "battle/shell/RandomExtensions.h"
#include "config/records/AlterParam.h"
#include "config/records/FloorDefine.h"

#include <gmock/gmock.h>

namespace battle {
namespace {

using testing::ElementsAre;

// Builds property sets from a few small table rows and compares them with values worked out by
// hand, then checks changed sets, alterations, the damage meter and a counted switch. The tables
// are loaded once for the fixture, while each of its tests gets its own battle context and stays
// inside it. The last two tests do without the fixture.
class Properties : public testing::Test {
protected:
    static void SetUpTestSuite() {
        // The fractions are sums of powers of two, which binary numbers hold exactly, so the tests
        // can compare results for equality.
        config::UseTables({
            {"AttributeDefaultValue", R"([{"Type": "AttackScale", "Value": 1}, {"Type": "CriDmgRate", "Value": 1.5},
                                          {"Type": "MaxHP", "Value": 7}])"},
            {"Role", R"([{"ID": 1, "MaxHP": 100, "Attack": 10, "RunSpeed": 4, "BeatBackRate": 1, "SlayedRate": 1},
                         {"ID": 2, "MaxHP": 0.5, "Attack": 0.25, "RunSpeed": 3, "BeatBackRate": 0.5}])"},
            {"Hero", R"([{"ID": 1, "RoleID": 1, "AttackScale": 0.5, "CriDmgRate": 0.25}])"},
            {"HeroGrow", R"([{"Level": 3, "MaxHP": 2, "Attack": 1.5, "RunSpeed": 1, "AttackScale": 2}])"},
            {"HeroTrial", R"([{"ID": 9, "Attack": 77, "MaxHP": 500, "SlayedRate": 0.5}])"},
            {"MonsterGrow", R"([{"Level": 1, "MaxHP": 3, "Attack": 1, "RunSpeed": 1},
                                {"Level": 5, "MaxHP": 10, "Attack": 4, "RunSpeed": 2}])"},
            {"Floor", R"([{"ID": 1, "Attack": 2, "MaxHP": 0.5}])"},
            {"Retinue", R"([{"ID": 1, "Fight_MaxHP": 0.25, "Fight_Attack": 0.5, "Help_MaxHP": 0.125}])"},
            {"RetinueAscend", R"([{"ID": 1, "Mul_MaxHP": 1, "Mul_Attack": 1}, {"ID": 2, "Mul_MaxHP": 2}])"},
        });
    }
    static const RoleDefine* Role(int32_t id) { return ConfigData().GetRoleByID(id); }

    Context battle_;
    // Must stay below the context, since members are built in the order of their declaration and
    // destroyed in reverse.
    const Context::Scope scope_{battle_};
};

// Returns maximum life, attack, run speed, and two attributes that only heroes define.
std::vector<FP> Read(const GeneralProperty& set) {
    EXPECT_EQ(set.CurHP(), set.Get(Attribute::MaxHP));
    EXPECT_EQ(set.RealMaxHP(), set.Get(Attribute::MaxHP));
    return {set.Get(Attribute::MaxHP), set.Get(Attribute::Attack), set.Get(Attribute::RunSpeed),
            set.Get(Attribute::AttackScale), set.Get(Attribute::CriDmgRate)};
}

// Growth scales the hero's own share before the default is added: AttackScale is 1 + 0.5 * 2 = 2.
// CriDmgRate stays at 1.5 because the growth row has no factor for it. The default MaxHP of 7
// doesn't show, as the role has its own.
TEST_F(Properties, OfEachKindComeFromTheirTables) {
    const auto create = CalculationUtility::CreateNPCProperty;
    const CustomFloorProp endless{.MaxHP = 3, .Attack = 1};
    const FloorDefine* floor = ConfigData().GetFloorByID(1);
    // Heroes: role times growth; attributes that only the hero has are added to the defaults.
    EXPECT_THAT(Read(*CalculationUtility::CreatePlayerProperty(1, 0, 1, 3)), ElementsAre(200, 15, 4, 2, 1.5));
    // Trial heroes: the trial's values, and the unchanged ones of the role.
    EXPECT_THAT(Read(*CalculationUtility::CreatePlayerProperty(1, 9, 1, 3)), ElementsAre(500, 77, 4, 1, 1.5));
    // Others: role times growth times floor. If there is no growth for the level, the first one is used.
    EXPECT_THAT(Read(*create(Role(1), nullptr, 5)), ElementsAre(1000, 40, 8, 1, 1.5));
    EXPECT_THAT(Read(*create(Role(1), floor, 5)), ElementsAre(500, 80, 8, 1, 1.5));
    EXPECT_THAT(Read(*create(Role(1), &endless, 77)), ElementsAre(900, 10, 4, 1, 1.5));
    // The set keeps the level that was asked for, not that of the row it was made from.
    EXPECT_EQ(create(Role(1), nullptr, 77)->Level(), 77);
}

TEST_F(Properties, OfSummonedCreaturesAreSharesOfTheirSummoners) {
    GeneralProperty summoner;
    summoner.Set(Attribute::MaxHP, 1000);
    summoner.Set(Attribute::Attack, 40);
    summoner.Set(Attribute::RunSpeed, 9);
    summoner.Set(Attribute::CriDmgRate, 3);
    // Life and attack are fractions of the summoner's, 0.5 * 1000 and 0.25 * 40, but the speed is
    // the role's own 3. AttackScale is 0 and not the default of 1, because the summoner has none.
    EXPECT_THAT(Read(TokenProperty(Role(2), summoner)), ElementsAre(500, 10, 3, 0, 3));

    // The fighting and the helping retinues both add to the fractions. A missing ascension adds nothing.
    const auto fighting = Make<RetinueProto>(), helping = Make<RetinueProto>(), unknown = Make<RetinueProto>();
    fighting->RetinueID = helping->RetinueID = 1;
    fighting->AscendLv = 1;
    fighting->IsFight = true;
    helping->AscendLv = 2;
    // Life is 1000 * (0.5 + 0.25 * 1 + 0.125 * 2), from the role, the fighting and the helping
    // retinue, with the factors of their ascensions. Attack is 40 * (0.25 + 0.5 * 1), as the
    // helping row has no attack.
    EXPECT_THAT(Read(RetinueProperty(fighting, {fighting, helping, unknown}, Role(2), summoner)),
                ElementsAre(1000, 30, 3, 0, 3));

    GameEnvironment::SetMode(GameMode::RolePreview);
    EXPECT_GT(TokenProperty(Role(2), summoner).CurHP(), 1000000000);
}

TEST_F(Properties, ChangeByTheFormulaOfEffects) {
    using Pos = BuffPropertyFormulaPos;
    GeneralProperty base, changed;
    base.Set(Attribute::Attack, 100);
    base.Set(Attribute::MaxHP, 50);
    base.Set(Attribute::SummonSpecialDmgRate, 1);
    // Current life, real maximum and MaxHP all differ here, so that a result can't pass by taking
    // one for another.
    base.SetCurHP(20);
    base.SetRealMaxHP(60);
    base.SetLevel(4);
    // Attack becomes (100 + 20) * (1 + 0.5 + 0.25) * 2 + 5 = 425: the rates are summed before they
    // multiply, and the last addition isn't multiplied.
    const PropertyEffect effects[] = {
        {Attribute::Attack, Pos::BaseAdd, 20},          {Attribute::Attack, Pos::AdditionRate, 0.5},
        {Attribute::Attack, Pos::AdditionRate, 0.25},   {Attribute::Attack, Pos::LastMultiply, 2},
        {Attribute::Attack, Pos::PlusAfterMultiply, 5}, {Attribute::SummonSpecialDmgRate, Pos::BaseAdd, 1},
    };
    // The second pass writes into the set that already holds the results. If it built on them
    // instead of on base, attack would be (425 + 20) * 1.75 * 2 + 5 = 1562.5.
    for (int twice = 0; twice < 2; twice++) {
        CalculationUtility::ComputePropertyChanges(base, effects, changed);
        EXPECT_EQ(changed.Get(Attribute::Attack), 425);
        EXPECT_EQ(changed.Get(Attribute::SummonSpecialDmgRate), 2);
        EXPECT_EQ(changed.Get(Attribute::MaxHP), 50);
        EXPECT_EQ(changed.CurHP(), 20);
        EXPECT_EQ(changed.RealMaxHP(), 60);
        EXPECT_EQ(changed.Level(), 4);
    }
}

TEST_F(Properties, OfARivalAreDrawnForEveryNumberThatIsThere) {
    GeneralProperty mine, own;
    RandomExtensions::SetSeed(1);
    own.RandomFrom(mine); // only the six values that are always drawn
    const FP next = RandomExtensions::Random({});
    // With the same seed, the seventh number equals next only if RandomFrom took six before it.
    RandomExtensions::SetSeed(1);
    for (int i = 0; i < 6; i++) RandomExtensions::Random({});
    EXPECT_EQ(RandomExtensions::Random({}), next);

    mine.Set(Attribute::MaxHP, 1000);
    own.RandomFrom(mine);
    EXPECT_GE(own.CurHP(), 950);
    EXPECT_LE(own.CurHP(), 1050);
    EXPECT_EQ(own.CurHP(), own.RealMaxHP());
}

TEST_F(Properties, AlterationsAddUpAndTheFirstOptionStays) {
    const auto item = [](int32_t type, Correction correction, float value, int32_t option) {
        AlterParam param;
        param.Type = static_cast<FieldType>(type);
        param.Correction = correction;
        param.Value = value;
        param.Option = static_cast<FieldOption>(option);
        return param;
    };
    BattleAlter alter;
    alter.Add(item(5, Correction::ParamO, 10, 0));
    alter.Add(item(5, Correction::ParamC, 1, 0));
    alter.Add(item(1001, Correction::ParamO, 0, 2));
    alter.Add(item(1001, Correction::ParamO, 0, 3));
    // ParamO adds to the value and ParamC is a rate on the sum, so 1 becomes (1 + 10) * (1 + 1) =
    // 22.
    EXPECT_EQ(alter.GetNumeric(static_cast<FieldType>(5)).Apply(1), 22);
    EXPECT_EQ(alter.GetOption(static_cast<FieldType>(1001)), static_cast<FieldOption>(2));
    alter.Remove(item(5, Correction::ParamC, 1, 0));
    // Clears the type's option, although the one in force was 2 and its alteration isn't removed.
    alter.Remove(item(1001, Correction::ParamO, 0, 3));
    EXPECT_EQ(alter.GetNumeric(static_cast<FieldType>(5)).Apply(1), 11);
    EXPECT_EQ(alter.GetOption(static_cast<FieldType>(1001)), std::nullopt);
}

TEST(DamageMeter, MeasuresBurstsOfFighting) {
    TestBattle battle;
    const auto runTo = [&](int32_t frame) { battle.Run(frame - GameTime::FrameCount()); };
    const auto read = [] {
        const DamageStatistics::Damage damage = DamageStatistics::GetDamage();
        return std::pair(damage.totalDamage, damage.dps.ToInt());
    };
    runTo(300);
    DamageStatistics::RecordDamage(100);
    EXPECT_EQ(read(), std::pair(FP(100), 100)) << "no time has passed yet";
    runTo(360);
    DamageStatistics::RecordDamage(50);
    // 60 frames are 2 seconds at 30 frames a second, so 150 damage gives 75 a second.
    EXPECT_EQ(read(), std::pair(FP(150), 75));
    runTo(600);
    EXPECT_EQ(read(), std::pair(FP(0), 0));
}

TEST(CountedSwitch, TurnsWithItsFirstAndLastHolder) {
    std::string trace;
    ReferenceCounteredFunction one([&] { trace += "+"; }, [&] { trace += "-"; });
    one.AddOne();
    one.AddOne();
    one.RemoveOne();
    EXPECT_EQ(trace, "+");
    one.RemoveOne();
    // One removal too many must not take the count below zero, or the next AddOne would not switch
    // on again.
    one.RemoveOne();
    EXPECT_EQ(trace, "+-");
    one.AddOne();
    // A holder is left here, yet neither call to Clear runs the second function.
    one.Clear(false);
    one.Clear(true);
    EXPECT_EQ(trace, "+-+");
}

} // namespace
} // namespace battle
