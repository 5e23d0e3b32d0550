// Triggers: when and how often they fire, and how they affect each other.
#include "battle/TestRoom.h"

#include "battle/buffs/Buff.h"
#include "battle/combat/AlterContext.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/Attendant.h"
#include "battle/creatures/BattleTrigger.h"
#include "battle/creatures/BattleTriggerInput.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/creatures/FriendCreature.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/rundata/RetinueProto.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillArgument.h"
#include "battle/skills/SkillDataWrapper.h"
#include "config/enums/Attribute.h"
#include "config/enums/ElementType.h"
#include "config/enums/FieldType.h"
#include "config/enums/MonsterRank.h"
#include "config/enums/SkillSlot.h"
#include "config/enums/Token.h"
#include "config/enums/TriggerOccasion.h"
#include "config/enums/WeaponType.h"

#include <gmock/gmock.h>

namespace battle {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A creature with triggers, numbered from 1. When a trigger fires, it shows a display with its number, unless its row
// has other results.
class Bearer {
public:
    explicit Bearer(const std::vector<std::string>& rows) {
        std::string triggers;
        for (size_t i = 1; i <= rows.size(); i++) {
            const std::string number = std::to_string(i);
            triggers += (i > 1 ? R"(, {"ID": )" : R"({"ID": )") + number + ", " + rows[i - 1];
            if (rows[i - 1].find("Result") == std::string::npos)
                triggers += R"(, "Result": [{"Function": "PlayDisplay", "DependsParam1": "Owner", "ResultParam1": )" +
                            number + "}]";
            triggers += "}";
        }
        config::UseTables(
            {{"AttributeDefaultValue", R"([{"Type": "MaxHP", "Value": 100}, {"Type": "MaxHPScale", "Value": 1}])"},
             {"Role",
              R"([{"ID": 1, "Show": 201, "SummonMaxNum": 1}, {"ID": 2, "Show": 201, "SummonMaxNum": 99, "Affix": [1]}])"},
             {"Affixes", R"([{"ID": 1, "Trigger": [1]}])"},
             {"Trigger", "[" + triggers + "]"}});
        room.emplace();
        creature = &room->Monster(1, {6, 10});
        subscription_ =
            GameSystemManager::Subscribe(GameEventDef::CreateDisplay, [this](BattleCreature*, int32_t number, FP) {
                fired.push_back(number);
                if (onFire) onFire(number);
            });
        for (size_t i = 1; i <= rows.size(); i++)
            triggers_.push_back(creature->AddTrigger(TriggerSourceType::Relic, 0, static_cast<int32_t>(i)));
    }
    BattleTrigger* operator[](size_t number) const { return triggers_[number - 1].Get(); }

    std::optional<TestRoom> room;
    Maybe<MonsterCreature> creature;
    std::vector<int32_t> fired;
    std::function<void(int32_t)> onFire;

private:
    std::vector<Maybe<BattleTrigger>> triggers_;
    Subscription subscription_;
};

class Triggers : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }
};

TEST_F(Triggers, FireWhenTheirConditionsHold) {
    const struct {
        std::string why;
        std::string conditions;
        bool fires;
    } cases[] = {
        {"none", "", true},
        {"a fact", R"({"LeftParam1": "IfCrit", "Operator": "Is"})", true},
        {"another fact", R"({"LeftParam1": "IfDOT", "Operator": "Is"})", false},
        {"no fact", R"({"LeftParam1": "IfKillTarget", "Operator": "IsNot"})", true},
        {"a number", R"({"LeftParam1": "HPDeltaValue", "Operator": "Less", "RightParam1": {"Value": 0}})", true},
        {"a greater number", R"({"LeftParam1": "HPDeltaValue", "Operator": "Greater", "RightParam1": {"Value": -0.1}})",
         false},
        {"no number", R"({"LeftParam1": "TargetDistance", "Operator": "Less", "RightParam1": {"Value": 9}})", false},
        {"a list", R"({"LeftParam1": "TriggerList", "Operator": "Contain", "RightParam1": {"Value": 1}})", true},
        {"another list", R"({"LeftParam1": "TriggerList", "Operator": "Contain", "RightParam1": {"Value": 7}})", false},
        {"from left to right", R"({"LeftParam1": "IfCrit", "Operator": "Is"},
            {"RelationShipWithPrevCondition": "Or", "LeftParam1": "IfCrit", "Operator": "Is"},
            {"RelationShipWithPrevCondition": "And", "LeftParam1": "IfDOT", "Operator": "Is"})",
         false},
        {"a fact isn't great", R"({"LeftParam1": "IfCrit", "Operator": "GreaterOrEqual"})", false},
    };
    for (const auto& one : cases) {
        Bearer bearer(
            {R"("Occasion": "AfterSelfHPChange", "ConsequenceOdd": 1, "Condition": [)" + one.conditions + "]"});
        const TriggerInput facts;
        facts->SetValue(TriggerInputParam::IfCrit, true);
        facts->SetValue(TriggerInputParam::IfDOT, false);
        facts->SetValue(TriggerInputParam::HPDeltaValue, FP(-0.1));
        bearer.creature->Trigger(TriggerOccasion::OpenGate, facts);
        EXPECT_THAT(bearer.fired, IsEmpty()) << one.why;
        bearer.creature->Trigger(TriggerOccasion::AfterSelfHPChange, facts);
        EXPECT_EQ(!bearer.fired.empty(), one.fires) << one.why;
    }
}

// The situation: a hero with a knife, 7 coins and half of its life, with two burning buffs, uses a fire skill. A friend
// is 2 units away, a poisoned boss 8. The input contains the skill, the boss and a stun buff.
TEST_F(Triggers, KnowHowTheBattleStands) {
    const auto is = [](std::string param, std::string op, double right, int32_t which = 0, std::string of = "None") {
        return Format(R"("LeftParam1": "{0}", "LeftParam2": "{1}", "Operator": "{2}", )", param, of, op) +
               R"("RightParam1": {"Value": )" + std::to_string(right) + R"(}, "RightParam2": {"Value": )" +
               std::to_string(which) + "}";
    };
    const auto number = [](auto member) { return static_cast<int32_t>(member); };
    const std::pair<std::string, bool> cases[] = {
        {is("NearestTargetDistance", "Equal", 7), true}, // to its outline
        {is("NearestFriendDistance", "Less", 1.7), true},
        {is("NearestFriendDistance", "Less", 1.6), false},
        {is("IsInNoHurtFrame", "Is", 0), false},
        {is("CurHPRate", "LessOrEqual", 0.5), true},
        {is("CurHPRate", "NotEqual", 0.5), false},
        {is("RoleAttribute", "Equal", 5, number(Attribute::RunSpeed)), true},
        {is("FightToken", "GreaterOrEqual", 7, number(Token::Silver)), true},
        {is("FightToken", "Greater", 7, number(Token::Silver)), false},
        {is("WeaponType", "Equal", number(WeaponType::Dagger)), true},
        {is("WeaponElementType", "Equal", number(ElementType::None)), true},
        {is("TargetCreatureRank", "Equal", number(MonsterRank::Boss)), true},
        {is("ControlLevel", "Equal", 1), true},
        {is("DamageRate", "Equal", 0), true}, // always the skill's own value
        {is("SkillSlot", "Equal", number(SkillSlot::Smash)), true},
        {is("SkillWeapon", "Equal", number(SkillSlot::Smash)), true},
        {is("SkillID", "Equal", 1701), true},
        {is("EffectID", "NotEqual", 0), false},
        {is("UsingSkill", "ElementTypeIs", number(ElementType::Fire)), true},
        {is("Skill", "ElementTypeIs", number(ElementType::Ice)), false},
        {is("Buff", "ElementTypeIs", number(ElementType::None)), true},
        {is("BuffList", "Equal", 2, 11), true},
        {is("BuffList", "Contain", 14), false},
        {is("BuffList", "Contain", 14, 0, "TargetCreature"), true},
        {is("BuffList", "Contain", 11, 0, "OwnerOfOwner"), true},
        {is("None", "BuffTriggerCount", 1, 11), true},
        {is("None", "BuffTriggerCount", 2, 11), false},
        {is("CurHPRate", "ClosedInterval", 0, 1), false},
    };
    constexpr int32_t FirstID = 900;
    std::string rows;
    int32_t id = FirstID;
    for (const auto& [condition, holds] : cases)
        rows +=
            std::string(rows.empty() ? "" : ",") + R"({"ID": )" + std::to_string(id++) +
            R"(, "Occasion": "OpenGate", "ConsequenceOdd": 1, "Result": [{"Function": "StartCD"}], "Condition": [{)" +
            condition + "}]}";
    config::UseSampleWith({{"Trigger", rows}});
    TestRoom room;
    PlayerCreature& hero = room.Hero(1, {6, 4});
    MonsterCreature& boss = room.Monster(301, {6, 12});
    room.creatures->CreateFriend(1, 32, {8, 0, 4}, FPQuaternion::Identity, false, {}, false);
    std::vector<Maybe<BattleTrigger>> triggers;
    for (int32_t one = FirstID; one < id; one++) triggers.push_back(hero.AddTrigger(TriggerSourceType::Relic, 0, one));
    hero.SetCurHP(hero.BaseProperty()->RealMaxHP() / 2, false);
    hero.client->Inventory.AddToken(Token::Silver, 7 - hero.client->Inventory.GetToken(Token::Silver), false);
    const auto buffs = GameSystemManager::Get<BuffSubSystem>();
    for (int i = 0; i < 2; i++) buffs->CreateBuff(&hero, &boss, nullptr, 11, 5);
    buffs->CreateBuff(&boss, &hero, nullptr, 14, 5);
    ASSERT_TRUE(hero.skillDevice->UseSkill(1701, Make<SkillArgument>()));
    const Maybe<Skill> bun = GameSystemManager::Get<SkillSubSystem>()->GetUsingSkill(&hero);

    const TriggerInput facts;
    facts->SetValue(TriggerInputParam::Skill, bun);
    facts->SetValue(TriggerInputParam::SkillWeapon, bun->GetSkillProto());
    facts->SetValue(TriggerInputParam::DamageRate, FP(3));
    facts->SetValue(TriggerInputParam::TargetCreature, &boss);
    facts->SetValue(TriggerInputParam::Buff, buffs->CreateBuff(&room.Monster(201, {6, 20}), &hero, nullptr, 23, 5));
    hero.Trigger(TriggerOccasion::OpenGate, facts);
    for (size_t i = 0; i < triggers.size(); i++)
        EXPECT_EQ(triggers[i]->triggeredCount == 1, cases[i].second) << cases[i].first;
}

// Raises the occasion in every logic frame for three seconds.
TEST_F(Triggers, FireAsOftenAsTheyMay) {
    const struct {
        std::string row;
        std::vector<int32_t> frames;
    } cases[] = {
        {R"("Occasion": "OpenGate", "ConsequenceOdd": 1, "TriggerCD": 0.99)", {0, 30, 60}},
        {R"("Occasion": "OpenGate", "ConsequenceOdd": 1, "TriggerCD": 0.99, "TriggerDelay": 0.5)", {15, 45, 75}},
        {R"("Occasion": "OpenGate", "ConsequenceOdd": 1, "TriggerCD": 0.49, "Count": 2)", {0, 15}},
        {R"("Occasion": "OpenGate", "ConsequenceOdd": 0)", {}},
        {R"("Occasion": "ByUpdate", "ConsequenceOdd": 1, "TriggerCD": 0.99)", {0, 29, 59, 89}},
    };
    for (const auto& one : cases) {
        Bearer bearer({one.row});
        std::vector<int32_t> frames(bearer.fired.size(), 0); // fired during construction
        int32_t frame = 0;
        bearer.onFire = [&](int32_t) { frames.push_back(frame); };
        for (; frame < 90; frame++) {
            bearer.creature->Trigger(TriggerOccasion::OpenGate);
            bearer.room->battle.Run(1);
        }
        EXPECT_EQ(frames, one.frames) << one.row;
    }
}

TEST_F(Triggers, RememberWhoHurtThem) {
    const std::string row = R"(, "ConsequenceOdd": 1, "TriggerDelay": 0.5, "Result": [{"Function": "PlayDisplay",
        "DependsParam1": "TargetCreature", "ResultParam1": 1}])";
    for (const TriggerOccasion occasion : {TriggerOccasion::AfterSelfHPChange, TriggerOccasion::SummonedCreature}) {
        Bearer bearer({R"("Occasion": ")" + std::string(EnumName(occasion)) + '"' + row});
        {
            const TriggerInput facts;
            facts->SetValue(TriggerInputParam::TargetCreature, bearer.creature.Get());
            bearer.creature->Trigger(occasion, facts);
        }
        bearer.room->battle.Run(30);
        EXPECT_EQ(bearer.fired.size(), occasion == TriggerOccasion::AfterSelfHPChange ? 1u : 0u);
    }
}

TEST_F(Triggers, ChangeDamageInBothItsParts) {
    const struct {
        std::string change;
        FP base, electric;
    } cases[] = {
        {R"("Correction": "ParamC", "ResultParam1": 0.5)", 15, 5},
        {R"("Correction": "ParamC", "ResultParam1": 0)", 0, 0},
        {R"("Correction": "ParamA", "ResultParam1": 0.5)", 45, 15},
        {R"("Correction": "ParamB", "ResultParam1": -20)", 15, 5},
    };
    for (const auto& one : cases) {
        Bearer bearer({R"("Occasion": "BeforeSelfHPChange", "ConsequenceOdd": 1, "Result": [{"Function":
            "ModifyDamageValue", "DependsParam1": "DamageValue", )" +
                       one.change + "}]"});
        bearer.creature->GetDamage(30, 10, {}, 0, true, {});
        const Maybe<const Call> shown = bearer.room->battle.client->Last("GetDamage");
        EXPECT_EQ(shown->Get<FP>(1), one.base) << one.change;
        EXPECT_EQ(shown->Get<FP>(2), one.electric) << one.change;
        EXPECT_EQ(bearer.creature->BaseProperty()->CurHP(), 100 - one.base - one.electric) << one.change;
    }
}

TEST_F(Triggers, MayEndEachOther) {
    const std::string gate = R"("Occasion": "OpenGate", "ConsequenceOdd": 1)";
    Bearer bearer({gate, gate, gate});
    bearer.onFire = [&](int32_t number) {
        if (number != 1) return;
        bearer.creature->RemoveTrigger(bearer[1]);
        bearer.creature->RemoveTrigger(bearer[2]);
        bearer.creature->AddTrigger(TriggerSourceType::Relic, 0, 2);
    };
    bearer.creature->Trigger(TriggerOccasion::OpenGate);
    EXPECT_THAT(bearer.fired, ElementsAre(1, 3, 2));
    bearer.creature->RemoveAllTriggers();
    EXPECT_FALSE(bearer.creature->HasTrigger(TriggerOccasion::OpenGate));
}

TEST_F(Triggers, MayMakeEachOtherReadyAgain) {
    const struct {
        std::string limit, change;
        size_t fired; // out of five occasions with this change after each
    } cases[] = {
        {R"("TriggerCD": 9)", R"("Function": "ModifyTriggerCD", "ResultParam2": {"Value": -4.5})", 3},
        {R"("TriggerCD": 9)", R"("Function": "ModifyTriggerCD", "ResultParam2": {"Value": 4.5})", 1},
        {R"("Count": 2)", R"("Function": "ModifyTriggerCount", "ResultParam2": {"Value": 1})", 5},
        {R"("Count": 2)", R"("Function": "ModifyTriggerCount", "ResultParam2": {"Value": 0})", 2},
    };
    for (const auto& one : cases) {
        Bearer bearer({R"("Occasion": "OpenGate", "ConsequenceOdd": 1, )" + one.limit,
                       R"("Occasion": "SelfStand", "ConsequenceOdd": 1, "Result": [{"DependsParam1": "Owner",
                           "ResultParam1": 1, )" +
                           one.change + "}]"});
        for (int i = 0; i < 5; i++) {
            bearer.creature->Trigger(TriggerOccasion::OpenGate);
            bearer.creature->Trigger(TriggerOccasion::SelfStand);
        }
        EXPECT_EQ(bearer.fired.size(), one.fired) << one.limit << one.change;
    }
}

TEST_F(Triggers, ThatRaiseThemselvesComeToAnEnd) {
    const std::string gate = R"("Occasion": "OpenGate", "ConsequenceOdd": 1)";
    Bearer bearer({gate, gate});
    bearer.onFire = [&](int32_t) { bearer.creature->Trigger(TriggerOccasion::OpenGate); };
    bearer.creature->Trigger(TriggerOccasion::OpenGate);
    EXPECT_EQ(bearer.fired.size(), 2 * 16u);
    bearer.onFire = nullptr;
    bearer.fired.clear();
    bearer.creature->Trigger(TriggerOccasion::OpenGate);
    EXPECT_THAT(bearer.fired, ElementsAre(1, 2));
}

// Each of these results creates a similar trigger that fires immediately.
TEST_F(Triggers, ThatMakeThemselvesComeToAnEnd) {
    {
        Bearer affixed({R"("Occasion": "ByUpdate", "ConsequenceOdd": 1, "TriggerCD": 99, "Result": [{"Function":
        "AddAffixes", "DependsParam1": "Owner", "ResultParam1": 1}])"});
        EXPECT_EQ(affixed.creature->GetTriggers().size(), 1 + 16u);
    }
    Bearer summoner({R"("Occasion": "RoleAppear", "ConsequenceOdd": 1, "Result": [{"Function": "SummonAtOwnerFoward",
        "ResultParam1": 2}])"});
    summoner.creature->Trigger(TriggerOccasion::RoleAppear);
    EXPECT_EQ(summoner.room->creatures->GetOppsitesCount(0, FlagsRelation::Or, true), 1 + 16);
}

// Each copy is ready immediately and reacts to the occasion in which it was created.
TEST_F(Triggers, ThatCopyThemselvesFallSilent) {
    const std::string affix = R"({"Function": "AddAffixes", "DependsParam1": "Owner", "ResultParam1": 1})";
    for (const std::string occasion : {"OpenGate", "SelfStand", "ByUpdate"}) {
        Bearer bearer(
            {R"("Occasion": ")" + occasion + R"(", "ConsequenceOdd": 1, "Result": [)" + affix + "," + affix + "]",
             R"("Occasion": "OpenGate", "ConsequenceOdd": 1)"});
        for (int frame = 0; frame < 30; frame++) {
            bearer.creature->Trigger(TriggerOccasion::OpenGate);
            bearer.room->battle.Run(1);
        }
        EXPECT_NEAR(static_cast<double>(bearer.creature->GetTriggers().size()), 1000, 50) << occasion;
        EXPECT_EQ(bearer.fired.size(), 30u) << occasion << ": the others go on";
    }
}

TEST_F(Triggers, OfAHeroWhoLeavesSummonForTheNextOne) {
    config::UseSampleWith({{"Trigger", R"({"ID": 900, "Occasion": "AfterWentBehind", "ConsequenceOdd": 1, "Result": [
        {"Function": "SummonRetinue"}, {"Function": "SummonAtOwnerFoward", "ResultParam1": 32}]})"}});
    TestRoom room;
    room.battle.run->LevelConstData.LevelID = 1; // allows retinues
    RGPlayer& player = *room.battle.run->Players[0];
    player.InitHeros({SampleHero(1), SampleHero(2)});
    player.Retinues.push_back(Make<RetinueProto>());
    player.Retinues[0]->RetinueID = player.Retinues[0]->AscendLv = 1;
    player.Retinues[0]->IsFight = true;
    room.Hero(1, {6, 6}).AddTrigger(TriggerSourceType::Role, 0, 900);
    room.battle.Run(30);
    ASSERT_TRUE(room.creatures->SwitchHero(0, 2));
    room.battle.Run(60);
    EXPECT_EQ(room.creatures->GetPlayerCreature(0)->attendant->Attendants().size(), 1u);
    EXPECT_EQ(room.creatures->OwnSideCreatures0().Count(), 3) << "the hero, who was summoned, and one retinue";
}

TEST_F(Triggers, OfADeathDontKillAgain) {
    // Through damage, and by summoning a creature whose role is limited to one.
    for (const std::string result : {R"("Function": "Heal", "DependsParam1": "Owner", "ResultParam1": -2)",
                                     R"("Function": "SummonAtOwnerFoward", "ResultParam1": 1)"}) {
        Bearer bearer({R"("Occasion": "SelfDead", "ConsequenceOdd": 1, "Result": [{)" + result + "}]"});
        int32_t deaths = 0;
        bearer.creature->onDieEvent.Add([&](BattleCreature*) { deaths++; });
        bearer.creature->Kill();
        EXPECT_EQ(deaths, 1) << result;
        EXPECT_EQ(bearer[1]->triggeredCount, 1) << result;
        EXPECT_EQ(bearer.room->battle.client->Count("OnMonsterDying"), 1) << result;
    }
}

TEST_F(Triggers, OfABodyOnlyFinishWhatTheyBegan) {
    Bearer bearer({R"("Occasion": "SelfDead", "ConsequenceOdd": 1, "TriggerDelay": 2)",
                   R"("Occasion": "ByUpdate", "ConsequenceOdd": 1, "TriggerCD": 1)"});
    bearer.fired.clear();
    bearer.creature->Kill();
    bearer.room->battle.Run(90);
    EXPECT_THAT(bearer.fired, ElementsAre(1));
}

TEST_F(Triggers, OfNonsenseAreLeftOut) {
    Bearer bearer({R"("Occasion": 52, "ConsequenceOdd": 1)",
                   R"("Occasion": "OpenGate", "ConsequenceOdd": 1, "Condition": [{"Operator":
                       "FirstAttributeIsTheLargest", "Attribute1": "MaxHP", "Attribute2": 2000000000, "Attribute3": -1,
                       "Attribute4": 100}])"});
    EXPECT_EQ(bearer[1], nullptr);
    bearer.creature->Trigger(TriggerOccasion::OpenGate);
    EXPECT_THAT(bearer.fired, ElementsAre(2));
}

// A hero with half of its life and 7 coins, 8 units from a monster. Its trigger has one result.
TEST_F(Triggers, HaveTheirResults) {
    using Number = FP (*)(PlayerCreature&);
    const Number life = [](PlayerCreature& hero) { return hero.LifeRate(); };
    const Number coins = [](PlayerCreature& hero) { return FP(hero.client->Inventory.GetToken(Token::Silver)); };
    const Number burns = [](PlayerCreature& hero) {
        return FP(GameSystemManager::Get<BuffSubSystem>()->GetSameBuffCount(hero.ID, 11));
    };
    const Number rage = [](PlayerCreature& hero) {
        return hero.BaseProperty()->CurAnger() / hero.BaseProperty()->MaxAnger();
    };
    const Number charges = [](PlayerCreature& hero) {
        return hero.playerSkill->Power() / hero.playerSkill->MaxPower() * hero.playerSkill->UseCount();
    };
    const Number summonedAt = [](PlayerCreature& hero) {
        const auto& summoned = hero.attendant->Attendants();
        return summoned.empty() ? FP(0) : summoned[0]->transform->Position().z;
    };
    const Number uses = [](PlayerCreature& hero) { return FP(hero.GetTriggers().back()->triggeredCount); };
    const Number burnLeft = [](PlayerCreature& hero) {
        return GameSystemManager::Get<BuffSubSystem>()->GetEntities(hero.ID)[0]->RemainingTime();
    };
    const Number followers = [](PlayerCreature& hero) { return FP(static_cast<int32_t>(hero.client->Npcs.size())); };
    const Number effects = [](PlayerCreature& hero) {
        FP count;
        for (const Skill* skill : GameSystemManager::Get<SkillSubSystem>()->GetEntities(hero.ID))
            if (!skill->destroyed) count += 1;
        return count;
    };
    static constexpr auto last = [] { return GameSystemManager::Get<SkillSubSystem>()->lastUsedSkill; };
    const Number effectAt = [](PlayerCreature&) { return last()->transform->Position().z; };
    const Number slot = [](PlayerCreature&) { return FP(static_cast<int32_t>(last()->data->bindSlot)); };
    const Number poisons = [](PlayerCreature&) {
        return last()->ComputeAdditiveValue(1, FieldType::S_N_TargetBuffCount, {});
    };
    const auto result = [](std::string function, std::string params, std::string of = "Owner") {
        return R"({"Function": ")" + function + R"(", "DependsParam1": ")" + of + R"(", )" + params + "}";
    };
    const std::string threeBurns =
        result("AddBuff", R"("ResultParam1": 11, "ResultParam2": {"Value": 5}, "ResultParam4": 3)");
    const std::string summon = result("SummonAtOwnerFoward", R"("ResultParam1": 32)");
    const std::string nettles = result("CreateEffectFromSender", R"("ResultParam1": 14)");
    const std::string threeNettles = nettles + "," + nettles + "," + nettles;
    const std::string fortune = result("AddToken", R"("ResultParam1": 100, "ResultParam2": {"Value": 1900000000})");
    const struct {
        std::string results;
        Number number;
        double expected, margin = 0.001;
    } cases[] = {
        {result("Heal", R"("ResultParam1": 0.25)"), life, 0.75},
        {result("Heal", R"("ResultParam1": 0.25, "ResultParam2": {"Value": 1})"), life, 0.625},
        {result("Heal", R"("ResultParam1": -0.25)"), life, 0.25},
        {result("ResetCurHP", R"("ResultParam1": 0.8)"), life, 0.8},
        {result("ResetCurHP", R"("ResultParam1": 0.3)"), life, 0.5},
        {result("AddToken", R"("ResultParam1": 100, "ResultParam2": {"Value": -8})"), coins, 0},
        {result("AddToken", R"("ResultParam1": 100, "ResultParam2": {"Value": 0.5}, "ResultParam3": 1)"), coins, 10},
        {result("AddToken", R"("ResultParam1": 100, "ResultParam2": {"Value": 5})", "TargetCreature"), coins, 7},
        {fortune + "," + fortune, coins, 2e9},
        {fortune + "," + result("AddToken", R"("ResultParam1": 100, "ResultParam2": {"Value": 3}, "ResultParam3": 1)"),
         coins, 2e9},
        {threeBurns, burns, 3},
        {threeBurns + "," + result("RemoveBuff", R"("ResultParam1": 11, "ResultParam2": {"Value": 2})"), burns, 1},
        {threeBurns + "," + result("RemoveBuff", R"("ResultParam1": 11)"), burns, 0},
        {result("RecoverAnger", R"("ResultParam1": 0.25)"), rage, 0.25},
        {result("RecoverMP", R"("ResultParam1": 0.5)"), charges, 0.5},
        {summon, summonedAt, 5, 0.6},
        {result("SummonAtCreature", R"("ResultParam1": 32)", "TargetCreature"), summonedAt, 11.3, 0.6},
        {result("SummonAtOwnerFoward", R"("ResultParam1": 9999)"), summonedAt, 0},
        {summon + "," + summon + "," + result("RemoveSummon", R"("ResultParam1": 31)"), followers, 2},
        {result("HealFromDamage", R"("DependsParam2": "DamageValue", "ResultParam1": 0.5)"), life, 0.625},
        {threeBurns + "," + result("ModifyBuffDuration", R"("ResultParam1": 11, "ResultParam2": {"Value": 2})"),
         burnLeft, 7},
        {nettles, effectAt, 4},
        {result("CreateEffectFromTarget", R"("ResultParam1": 14)", "TargetCreature"), effectAt, 12},
        {result("CreateEffectFromTarget", R"("ResultParam1": 14)", "Skill"), effects, 0},
        {result("CreateEffectFromSender", R"("ResultParam1": 14, "ResultParam2": {"Value": 3})"), slot, 3},
        {threeBurns + "," +
             result("CreateEffectFromTarget", R"("ResultParam1": 14, "ResultParam3": 11, "ResultParam4": 2)"),
         poisons, 1 + 2},
        {threeNettles + "," + result("RemoveEffect", R"("ResultParam1": 14)"), effects, 2},
        {threeNettles + "," + result("RemoveEffect", R"("ResultParam1": 14, "ResultParam2": {"Value": 1})"), effects,
         1},
        {result("OwnerUseSkill", R"("ResultParam1": 1704)"), slot, 3},
        {result("Heal", R"("ResultParam1": 1)", "Skill") + "," + threeBurns, burns, 3},
        {result("Heal", R"("ResultParam1": 1)", "Skill"), uses, 1},
    };
    for (const auto& [results, number, expected, margin] : cases) {
        config::UseSampleWith(
            {{"Trigger", R"({"ID": 900, "Occasion": "OpenGate", "ConsequenceOdd": 1, "Result": [)" + results + "]}"}});
        TestRoom room;
        PlayerCreature& hero = room.Hero(1, {6, 4});
        hero.SetCurHP(hero.BaseProperty()->RealMaxHP() / 2, false);
        hero.playerSkill->SetPower(0);
        hero.client->Inventory.AddToken(Token::Silver, 7 - coins(hero).ToInt(), false);
        hero.AddTrigger(TriggerSourceType::Relic, 0, 900);
        const TriggerInput facts;
        facts->SetValue(TriggerInputParam::TargetCreature, &room.Monster(201, {6, 12}));
        facts->SetValue(TriggerInputParam::DamageValue, hero.BaseProperty()->RealMaxHP() / 4);
        hero.Trigger(TriggerOccasion::OpenGate, facts);
        EXPECT_NEAR(number(hero).ToDouble(), expected, margin) << results;
    }
}

} // namespace
} // namespace battle
