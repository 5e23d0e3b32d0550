// Queries on records, shared logic, and the validation of rows.
#include "base/Exceptions.h"
#include "config/AscendLadder.h"
#include "config/AttributeColumns.h"
#include "config/Checker.h"
#include "config/DefineExtensions.h"
#include "config/Formatter.h"
#include "config/GameDefEnumExtension.h"
#include "config/GoodsList.h"
#include "config/Logic.h"
#include "config/Sample.h"
#include "config/enums/AffixesType.h"
#include "config/enums/Attribute.h"
#include "config/enums/ConditionRelation.h"
#include "config/enums/GoodsType.h"
#include "config/enums/Quality.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/FloorDefine.h"
#include "config/records/FlyEffectDefine.h"
#include "config/records/LevelChallengeDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/ModeDefine.h"
#include "config/records/QuestDefine.h"
#include "config/records/RetinueDefine.h"
#include "config/records/RoleDefine.h"
#include "config/records/RoomDebtDefine.h"
#include "config/records/SkillStoneAscendDefine.h"
#include "config/records/SkillStoneBaseDefine.h"
#include "config/records/WeaponAscendDefine.h"

#include <gmock/gmock.h>

namespace config {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

TEST(DefineExtensions, ModesOwnTheirFloorsAndTheFirstModeWins) {
    // The ranges overlap on purpose, and mode 3 ends before it begins and so owns no floor.
    UseTables({{"Mode", R"([{"ID": 1, "FirstFloor": 10, "LastFloor": 12}, {"ID": 2, "FirstFloor": 12, "LastFloor": 20},
                            {"ID": 3, "FirstFloor": 5, "LastFloor": 4}, {"ID": 4, "FirstFloor": 11, "LastFloor": 30}])"},
               {"Floor", R"([{"ID": 10}, {"ID": 11}])"}});
    // The static helpers take no configuration and read the shared manager, so UseTables has to
    // run before them.
    const auto config = DataTableManager::Instance().ConfigData();
    std::vector<int32_t> modes;
    for (const int32_t floor : {9, 10, 11, 12, 13, 20, 21, 30, 31}) {
        const auto mode = FloorDefineExtension::GetModeByFloor({.ID = floor});
        // Zero stands for no mode. Floor 12 lies in modes 1, 2 and 4 and goes to the first of
        // them, while 21 is left to mode 4.
        modes.push_back(mode ? mode->ID : 0);
    }
    EXPECT_THAT(modes, ElementsAre(0, 1, 1, 1, 2, 2, 4, 4, 0));
    // Both ends count, so floors 10 to 12 make three.
    EXPECT_EQ(ModeDefineExtension::GetTotalFloorCount(*config->GetModeByID(1)), 3);
    // The index starts at zero, so index 1 is floor 10 + 1.
    EXPECT_EQ(config->GetFloorByIndexInMode(1, 1)->ID, 11);
    EXPECT_FALSE(config->GetFloorByIndexInMode(1, 2)) << "the table has no such floor";
    // An unknown mode throws, whereas a floor without a row above only gives none.
    EXPECT_THROW(config->GetFloorByIndexInMode(99, 0), base::NullReferenceException);
}

TEST(DefineExtensions, DebtsAndChallengesGoByTheOrderOfTheirRows) {
    UseTables({{"RoomDebt", R"([{"DebtNum": 0}, {"DebtNum": 10}, {"DebtNum": 20}])"},
               {"LevelChallenge",
                R"([{"ID": 1, "Level": 1, "PP": 1}, {"ID": 1, "Level": 3, "PP": 1}, {"ID": 2, "Level": 9, "PP": 1},
                                      {"ID": 1, "Level": 2, "PP": 1}, {"ID": 1, "Level": 4, "PP": 0}])"}});
    // The answer is the last row whose DebtNum has been reached: 15 gives 10, an exact 20 gives
    // 20, and -1 lies below the first row and gives none.
    EXPECT_EQ(RoomDebtDefineHelper::GetDebtDefine(15)->DebtNum, 10);
    EXPECT_EQ(RoomDebtDefineHelper::GetDebtDefine(20)->DebtNum, 20);
    EXPECT_FALSE(RoomDebtDefineHelper::GetDebtDefine(-1));
    // The last matching row with PP counts, not the highest level: level 3 comes earlier, level 4
    // has no PP and level 9 belongs to another ID, which leaves 2.
    EXPECT_EQ(LevelChallengeExtension::GetMaxLevel({.ID = 1}), 2);
    EXPECT_EQ(LevelChallengeExtension::GetMaxLevel({.ID = 3}), 0);
    EXPECT_EQ(DataTableManager::Instance().ConfigData()->HeroMaxLevel(), 1);
    // A level without modes has no first one, and this throws instead of answering 0.
    EXPECT_THROW(LevelDefineExtension::GetFirstModeID(LevelDefine()), base::ArgumentOutOfRangeException);
}

TEST(DefineExtensions, StonesAnswerBySlot) {
    const SkillStoneAscendDefine ascend = {.CoreAffixes = true, .AncientAffixes = true};
    EXPECT_TRUE(SkillStoneAscendExtension::GetAffixActiveStateByType(&ascend, AffixesType::Ancient));
    EXPECT_FALSE(SkillStoneAscendExtension::GetAffixActiveStateByType(&ascend, AffixesType::Legend));
    // A type outside the known slots is simply inactive here, while the look-up of the initial
    // affixes below throws for one.
    EXPECT_FALSE(SkillStoneAscendExtension::GetAffixActiveStateByType(&ascend, static_cast<AffixesType>(-1)));
    EXPECT_EQ(SkillStoneAscendExtension::GetAffixActiveCount(&ascend), 2);
    // No ascend row means that no affix is active.
    EXPECT_EQ(SkillStoneAscendExtension::GetAffixActiveCount(nullptr), 0);
    const SkillStoneBaseDefine base = {.AdvancedAffixesID = 7};
    EXPECT_EQ(SkillStoneBaseExtension::GetInitAffixesIDByType(base, AffixesType::Advanced), 7);
    EXPECT_THROW(SkillStoneBaseExtension::GetInitAffixesIDByType(base, static_cast<AffixesType>(5)),
                 base::ArgumentOutOfRangeException);
}

TEST(DefineExtensions, QuestsOfARunAreThoseWithAnOccasionInIt) {
    EXPECT_TRUE(QuestDefineExtension::IsDpQuestOccasion(QuestOccasion::QuickKill));
    EXPECT_FALSE(QuestDefineExtension::IsDpQuestOccasion(QuestOccasion::RegionAFKUpgrade));
    // An occasion for failing is enough to make it a quest of a run, even though no other occasion
    // is set.
    const QuestDefine failing = {.FailOccasion = QuestOccasion::HeroChange};
    EXPECT_TRUE(QuestDefineExtension::IsDpQuest(&failing));
    const QuestDefine plain = {.FailOccasion = QuestOccasion::Purchased};
    EXPECT_FALSE(QuestDefineExtension::IsDpQuest(&plain) || QuestDefineExtension::IsDpQuest(nullptr));
}

TEST(DefineExtensions, GoodsFlyAsTheirTypeWhereTheyHaveNoRow) {
    UseTables(
        {{"FlyEffect",
          R"([{"GoodsType": "Token", "ID": 0, "Icon": "type"}, {"GoodsType": "Token", "ID": 2, "Icon": "own"}])"}});
    EXPECT_EQ(DefineHelper::GetFlyEffectDefineByTypeAndID(GoodsType::Token, 2)->Icon, "own");
    // ID 3 has no row, so the row with ID 0 of the same type answers. Hero has neither and gets
    // none.
    EXPECT_EQ(DefineHelper::GetFlyEffectDefineByTypeAndID(GoodsType::Token, 3)->Icon, "type");
    EXPECT_FALSE(DefineHelper::GetFlyEffectDefineByTypeAndID(GoodsType::Hero, 3));
}

TEST(EnumText, ComesFromTheFirstRowOfTheMember) {
    // Of the two rows for value 3 the first one answers. The row typed "quality" differs in case
    // and is not found for Quality.
    UseTables({{"MetaEnumExtension", R"([{"Type": "Quality", "Value": 3, "Text": {"ID": 5}, "MiniIcon": null},
                                         {"Type": "Quality", "Value": 3, "Text": {"ID": 6}}, {"Type": "quality", "Value": 4, "Text": {"ID": 7}}])"}});
    EXPECT_EQ(GameDefEnumExtension::Text(Quality::Rare).ID, 5);
    // A null icon in an existing row stays null, whereas a missing row gives an empty text that is
    // not null, as the color of Epic shows.
    EXPECT_TRUE(GameDefEnumExtension::MiniIcon(Quality::Rare).IsNull());
    EXPECT_EQ(GameDefEnumExtension::Text(Quality::Epic).ID, 0);
    EXPECT_TRUE(GameDefEnumExtension::Color(Quality::Epic).empty() &&
                !GameDefEnumExtension::Color(Quality::Epic).IsNull());
}

TEST(Logic, ExpressionsCombineFromTheEnd) {
    const auto evaluate = [](const char* text, std::vector<uint8_t> results) { return EvaluateLogic(text, results); };
    // The digits are positions in the results: (0|1) holds because of the second one, and so does
    // 2.
    EXPECT_EQ(evaluate("(0|1)&2", {0, 1, 1}), true);
    // There is no precedence between the operators. The right side is combined first, so this is
    // 0&(1|2) and false, where the usual order (0&1)|2 would give true.
    EXPECT_EQ(evaluate("0&1|2", {0, 0, 1}), false);
    EXPECT_EQ(evaluate("10", {1, 0}), true) << "each digit is a condition of its own, and the last one counts";
    // None of these may pass for false, so a broken expression has no answer at all. The "2" is
    // faulty because only two results are given.
    for (const char* faulty : {"", "0)", "(0", "0&", "&", "2", ")", "()", "0&(1"})
        EXPECT_EQ(evaluate(faulty, {1, 1}), std::nullopt) << faulty;
}

TEST(Logic, ConditionsAreAskedOnlyWhileTheAnswerIsOpen) {
    Storage storage(1 << 20);
    const auto conditions = Deserialize<List<int32_t>>("\x93\x02\x01\x02", storage);
    const auto ask = [&](const List<int32_t>& list, ConditionRelation relation) {
        int asked = 0;
        // The comma counts the call first and then answers, so only the value 1 holds.
        const bool holds = Combine(list, relation, [&](int32_t value) { return asked++, value == 1; });
        return std::pair(holds, asked);
    };
    // The list is 2, 1, 2. With And the first 2 already settles it, and with Or the 1 in second
    // place does.
    EXPECT_EQ(ask(conditions, ConditionRelation::And), std::pair(false, 1));
    EXPECT_EQ(ask(conditions, ConditionRelation::Or), std::pair(true, 2));
    // A relation that is neither And nor Or behaves like Or.
    EXPECT_EQ(ask(conditions, static_cast<ConditionRelation>(0)), std::pair(true, 2));
    // Without conditions the answer is true even for Or, and nothing is asked.
    EXPECT_EQ(ask({}, ConditionRelation::Or), std::pair(true, 0));

    const auto thresholds = Deserialize<List<int32_t>>("\x93\x05\x0a\x14", storage);
    // The result is a position: 12 has reached 5 and 10 but not 20, which gives 1. Below the first
    // threshold it is -1.
    EXPECT_EQ(LastReached(thresholds, 12), 1);
    EXPECT_EQ(LastReached(thresholds, 4), -1);
    // Steps count from one, so step 2 is the second entry. Steps outside the list get its first or
    // last entry.
    EXPECT_EQ(thresholds.ForStep(0), 5);
    EXPECT_EQ(thresholds.ForStep(2), 10);
    EXPECT_EQ(thresholds.ForStep(9), 20);
}

TEST(Attributes, BelongToTheColumnsOfTheirNames) {
    const RoleDefine role = {.MaxHP = 3, .Attack = 4};
    EXPECT_EQ(AttributeOf(role, Attribute::MaxHP), 3.0f);
    // A column the record does not have gives no value rather than 0, so callers can tell the two
    // apart.
    EXPECT_EQ(AttributeOf(role, Attribute::CriDmgRate), std::nullopt);
    EXPECT_EQ(AttributeOf(role, Attribute::MaxHP, AttributePrefix::Mul), std::nullopt);
    const RetinueDefine retinue = {.Help_Attack = 5};
    // The prefix is part of the column's name, so Help_Attack answers only when Help is asked for
    // and not for plain Attack.
    EXPECT_EQ(AttributeOf(retinue, Attribute::Attack, AttributePrefix::Help), 5.0f);
    EXPECT_EQ(AttributeOf(retinue, Attribute::Attack), std::nullopt);
}

TEST(Ladder, GoesUpByIdsAndEndsWithItsLastRow) {
    UseTables({{"WeaponAscend", R"([{"ID": 1, "Quality": "Common"}, {"ID": 2, "Quality": "Rare", "Level": 1},
                                    {"ID": 3, "Quality": "Rare", "Level": 0}])"}});
    const AscendLadder ladder(DataTableManager::Instance().ConfigData()->WeaponAscend);
    // The next step goes by ID, regardless of quality and level.
    EXPECT_EQ(ladder.Next(1)->ID, 2);
    // An ID beyond the last row counts as the top as well, so climbing ends there too.
    EXPECT_TRUE(ladder.IsTop(3) && !ladder.Next(3) && ladder.IsTop(4) && !ladder.IsTop(2));
    // Row 3 with Level 0 is the first of its quality, although row 2 has the lower ID.
    EXPECT_EQ(ladder.FirstOf(Quality::Rare)->ID, 3);
    EXPECT_FALSE(ladder.FirstOf(Quality::Epic));
}

TEST(Checker, NamesRowAndFieldOfWhatIsWrong) {
    Config config;
    config.Init(
        LoaderOf(
            {{0,
              {{"Quest",
                R"([{"ID": 1, "GetGoodsType": ["Fodder", "Token"], "GetGoodsID": [7, 2], "GetGoodsNum": [1], "LogicExpression": "0&"}])"},
               {"WeaponGrow", R"([{"Level": 1}, {"Level": 3}])"},
               {"Hero", R"([{"ID": 4, "RoleID": 9, "Desc": {"ID": 5}}])"},
               {"Mode", R"([{"ID": 1, "FirstFloor": 1, "LastFloor": 2}])"},
               {"Floor", R"([{"ID": 1}])"},
               {"Weapon", R"([{"ID": 1, "WeaponType": 99}])"}}}}),
        0);
    // All faults are gathered in one pass, so one broken row does not hide the next.
    const std::vector<std::string> faults = Check(config);
    for (const char* fault :
         {"Quest ID 1.GetGoodsNum: 1 entries, but 2 in GetGoodsType", "Quest ID 1.GetGoodsID[0]: there is no Fodder 7",
          "Quest ID 1.LogicExpression: \"0&\" makes no sense for 0 conditions",
          "WeaponGrow Level 3: Level is 3, where 2 comes next", "Hero ID 4.RoleID: there is no Role 9",
          "Hero ID 4.Desc: there is no text 5", "Mode ID 1: there is no Floor 2 between 1 and 2",
          "Weapon ID 1.WeaponType: WeaponType has no member 99", "Global: the table is missing"})
        EXPECT_THAT(faults, ::testing::Contains(fault));
    // The exact count shows that nothing else is reported, for example the Token with ID 2 in the
    // same quest.
    EXPECT_EQ(faults.size(), 9u) << ::testing::PrintToString(faults);
}

TEST(Goods, EndWithTheShortestOfTheirLists) {
    UseTables(
        {{"Quest",
          R"([{"ID": 1, "GetGoodsType": ["Fodder", "Token", "Hero"], "GetGoodsID": [7, 2], "GetGoodsNum": [1, 5, 6]}])"}});
    const auto quest = DataTableManager::Instance().ConfigData()->GetQuestByID(1);
    // There are three types and amounts but only two IDs, so the Hero at the end is left out.
    const std::vector<Goods> goods = GoodsOf(quest->GetGoodsType, quest->GetGoodsID, quest->GetGoodsNum);
    // Has to stop the test on a mismatch, because goods[1] is read next.
    ASSERT_EQ(goods.size(), 2u);
    EXPECT_EQ(goods[1].Type, GoodsType::Token);
    EXPECT_EQ(goods[1].Num, 5);
}

} // namespace
} // namespace config
