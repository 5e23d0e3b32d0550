// In-run quests: conditions, the event handler and its archive.
#include "client/run/quests/DPTaskEventHandler.h"

#include "base/Json.h"
#include "battle/shell/GameRisingEvent.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/run/quests/QuestConditionChecker.h"
#include "client/run/quests/RunQuestEvents.h"
#include "client/runs/RunTest.h"
#include "config/enums/Token.h"
#include "config/records/QuestDefine.h"

#include <regex>

namespace client {
namespace {

using battle::SourceType;
using config::QuestConditionType;
using config::Token;

// Builds quest tables from fragments of JSON and runs a handler on them. There are two sets of
// quests: the player's own records in tasks, and those the handler counts on, which Quest returns.
// Events change the second set only, so a test can alter the first to imitate progress made
// elsewhere.
class RunQuestsTest : public RunTest {
protected:
    // Adds quests 90000, 90001 and so on to the tables, each with the given fields, and tracks them.
    void Track(const std::vector<std::string>& fields) {
        std::string rows;
        for (size_t i = 0; i < fields.size(); i++)
            rows += (i > 0 ? ", " : "") + ("{\"ID\": " + std::to_string(90000 + i) + ", " + fields[i] + "}");
        // Lets the tests write a condition's constants as plain numbers.
        static const std::regex constant(R"re(((?:InputValue[23]|Endpoint)": |\[|, )(\d+)(?=[,\]}]))re");
        // The expression wraps bare numbers, so [5, 3] becomes [{"Value": 5}, {"Value": 3}]. The
        // lookahead leaves the comma in place for the next match. ID, CompleteQuestCondition and
        // InputConst1 stay plain, as do constants already written with an EnumType. A negative
        // number would not be matched.
        config::UseSampleWith({{"Quest", std::regex_replace(rows, constant, R"($1{"Value": $2})")}});
        for (size_t i = 0; i < fields.size(); i++)
            tasks.push_back(Make<QuestData>(static_cast<int32_t>(90000 + i), 0, config::QuestState::Process));
        // The null archive means that the run starts afresh. Tests that resume a run build another
        // handler from the same tasks.
        handler = Make<DPTaskEventHandler>(1, tasks, nullptr);
    }
    QuestData& Quest(size_t index) { return *handler->AllQuestData().at(index); }
    // Fields of a quest that adds to its progress whenever the occasion occurs. A step of 0 adds
    // the amount that the event carries, any other step is added as it is.
    static std::string Counting(const std::string& occasion, int32_t target, int32_t step = 1) {
        return R"("Occasion": [")" + occasion + R"("], "CompleteQuestCondition": )" + std::to_string(target) +
               R"(, "Result": {"Result": "TargetCountChange", "InputValue1": "CumulativeChange", "InputConst1": )" +
               std::to_string(step) + "}";
    }

    DPTaskEventHandler::Quests tasks;
    Ref<DPTaskEventHandler> handler;
};

TEST_F(RunQuestsTest, ConditionsCompareEachKindOfValue) {
    // The context gets these lists as spans and pointers, so they are declared before it and must
    // live as long as it is used.
    const std::vector<int32_t> layouts{1, 3};
    const std::vector<int32_t> relicChanges{2, 1, 2};
    const RoomDamages rooms{{{1, 0}, {0, 1}}, {{1, 1}, {1, 0}}, {{1, 2}, {2, 3}}};
    const IdSets attackers{{201, {}}, {202, {51}}};
    const IdSets killed{{201, {}}, {202, {51}}};
    const SkillUses uses{{config::SkillSlot::CEffect, 9}, {config::SkillSlot::Smash, 2}, {config::SkillSlot::Dodge, 1}};
    const HitRecords hits{{config::QuestDamageType::Skill, {{7, config::LifeChangeType::LifeIncrease}, {8}}},
                          {config::QuestDamageType::Buff, {{7}}}};
    DPTaskContext context;
    // A change of -5 counts as 5 consumed and 0 obtained, as the Consume and Obtain cases below
    // expect.
    context.SetTokenChangeInfo(Token::Silver, -5, 20);
    context.SetMonsterDiedInputParam({.sourceInfo = {SourceType::Smash, 77}, .hasElectricDamage = true});
    context.SetInputParam(QuestConditionType::MonsterID, 3);
    context.SetInputParam(QuestConditionType::IsCrit, false);
    context.SetInputParam(QuestConditionType::MonsterResName, std::string_view("Sock"));
    context.SetInputParam(QuestConditionType::RoomLayoutID, std::span<const int32_t>(layouts));
    context.SetInputParam(QuestConditionType::RelicChangedTimes, &relicChanges);
    context.SetInputParam(QuestConditionType::GetDamageInAdjacentRoom, &rooms);
    context.SetInputParam(QuestConditionType::NeverBeAttackedByThatMonster, &attackers);
    context.SetInputParam(QuestConditionType::NeverKillThatMonster, &killed);
    // The case for RoomUseSkillCount with slot 0 expects 2 + 1 = 3: the nine uses of CEffect are
    // not part of the total.
    context.SetInputParam(QuestConditionType::RoomUseSkillCount, &uses);
    // Three hits in all, two by skills and one by a buff. CollectedCount is 3 without a filter and
    // 1 for skill damage with ID 7; the count with changed life is 2, since the hit marked
    // LifeIncrease is left out.
    context.SetInputParam(QuestConditionType::NeverCollected, &hits);

    struct Case {
        std::string type;
        std::string op;
        std::string rest;
        bool holds;
    };
    const std::string skillDamage = R"("InputValue2": {"EnumType": "QuestDamageType", "Value": 3}, )";
    // A condition holds if one constant of its set fits: 3 is not at least 5, but it is at least
    // 3. An empty set, a value that was never stored and an operator that compares nothing, such
    // as And, make it false, even where NotEqual might suggest otherwise.
    const Case cases[] = {
        {"MonsterID", "GreaterOrEqual", R"("InputConstSet": [5, 3])", true},
        {"MonsterID", "Greater", R"("InputConstSet": [5, 3])", false},
        {"MonsterID", "Equal", R"("InputConstSet": [])", false},
        {"MonsterID", "And", R"("InputConstSet": [3])", false},
        {"KillerID", "NotEqual", R"("InputConstSet": [3])", false}, // not stored
        {"HeroID", "NotEqual", R"("InputConstSet": [3])", false},   // no value of a run
        {"IsCrit", "IsNot", R"("InputConstSet": [])", true},
        {"IsCrit", "Equal", R"("InputConstSet": [0])", false},
        {"MonsterResName", "Equal", R"("InputConstText": ["Shoe", "Sock"])", true},
        {"MonsterResName", "NotEqual", R"("InputConstText": ["Sock"])", false},
        {"RoomLayoutID", "ClosedInterval", R"("LeftEndpoint": 2, "RightEndpoint": 3)", true},
        {"RoomLayoutID", "ClosedInterval", R"("LeftEndpoint": 4, "RightEndpoint": 9)", false},
        {"Consume", "Equal", R"("InputValue2": 100, "InputConstSet": [5])", true},
        {"Obtain", "Equal", R"("InputConstSet": [0])", true},
        {"Consume", "Equal", R"("InputValue2": 101, "InputConstSet": [5])", false},
        {"DebuffType", "Equal", R"("InputConstSet": [3])", true},
        {"DamageSource", "Equal", R"("InputValue2": 3, "InputConstSet": [77])", true},
        {"DamageSource", "Equal", R"("InputValue2": 2, "InputConstSet": [77])", false},
        {"RelicChangedTimes", "Equal", R"("InputValue2": 2, "InputConstSet": [2])", true},
        {"GetDamageInAdjacentRoom", "Equal", R"("InputValue3": 2, "InputConstSet": [3])", true},
        {"GetDamageInAdjacentRoom", "Equal", R"("InputValue3": 2, "InputConstSet": [0, 4])", false},
        {"GetDamageInAdjacentRoom", "Less", R"("InputValue3": 4, "InputConstSet": [99])", false},
        {"NeverBeAttackedByThatMonster", "Equal", R"("InputConstSet": [202])", false}, // 201 had no buffs
        {"NeverBeAttackedByThatMonster", "Equal", R"("InputConstSet": [201])", true},
        {"NeverKillThatMonster", "Equal", R"("InputConstSet": [201])", true},
        {"NeverKillThatMonster", "Equal", R"("InputValue2": 51, "InputConstSet": [201])", false},
        {"RoomUseSkillCount", "Equal", R"("InputValue2": {"EnumType": "SkillSlot", "Value": 0}, "InputConstSet": [3])",
         true},
        {"CollectedCount", "Equal", R"("InputConstSet": [3])", true},
        {"CollectedCount", "Equal", skillDamage + R"("InputValueSet": [7], "InputConstSet": [1])", true},
        {"CollectedCountWithLifeChanged", "Equal", R"("InputConstSet": [2])", true},
        {"NeverCollected", "Equal", skillDamage + R"("InputConstSet": [8])", true},
    };
    std::vector<std::string> rows;
    // Row i becomes quest i with a single condition, so the same index finds the case, its quest
    // and the text shown on failure.
    for (const Case& one : cases)
        rows.push_back(R"("Condition": [{"InputValue1": ")" + one.type + R"(", "Operator": ")" + one.op + "\", " +
                       one.rest + "}]");
    Track(rows);
    for (size_t i = 0; i < rows.size(); i++)
        EXPECT_EQ(QuestConditionChecker(context).IsMatch(Quest(i).QuestCfg()->Condition[0]), cases[i].holds) << rows[i];
}

TEST_F(RunQuestsTest, ExpressionsGroupToTheRightAndMalformedOnesDoNotHold) {
    Track({R"("Condition": [{"InputValue1": "IsCrit", "Operator": "IsNot"}, {"InputValue1": "IsCrit", "Operator": "Is"},
                            {"InputValue1": "IsCrit", "Operator": "Is"}])"}); // false, true, true
    DPTaskContext context;
    context.SetInputParam(QuestConditionType::IsCrit, true);
    const auto conditions = Quest(0).QuestCfg()->Condition;
    // Digits in an expression are indexes into the conditions, whose values are false, true and
    // true here.
    QuestConditionChecker checker(context);
    // Spaces, a missing closing bracket and a surplus one are all accepted. The flag true would
    // demand that all conditions hold, which they don't, so a true result can only come from the
    // expression.
    for (const char* holding : {"(0|1)&2", "(0&1)|2", "1 & (0 | 2", "1)"})
        EXPECT_TRUE(checker.CheckQuestCondition(conditions, true, holding)) << holding;
    // Without brackets, 0&1|2 is read as 0&(1|2), which is false; grouping to the left would make
    // it true. An index past the last condition spoils the whole expression, even in 1|3 where
    // condition 1 holds. The flag false alone would give true, so again the expression decides.
    for (const char* failing : {"0&1|2", "1|3", "1|", "|", "x"})
        EXPECT_FALSE(checker.CheckQuestCondition(conditions, false, failing)) << failing;
    // Without an expression the flag decides: false asks for one condition that holds, true for
    // all of them. An empty list holds even when one is asked for.
    EXPECT_TRUE(checker.CheckQuestCondition(conditions, false));
    EXPECT_FALSE(checker.CheckQuestCondition(conditions, true));
    EXPECT_TRUE(checker.CheckQuestCondition({}, false));
}

TEST_F(RunQuestsTest, EveryListeningQuestGetsAnEventsAmountAndNoOtherDoes) {
    // The enumeration is Token, which doesn't belong to this kind of condition. The quest must
    // stay at 0 without keeping the quests after it from counting the same event.
    const std::string badEnumeration =
        R"(, "Condition": [{"InputValue1": "EnhancedSkillTimes", "InputValue2": {"EnumType": "Token", "Value": 1},
                            "Operator": "Equal", "InputConstSet": [0]}])";
    Track({Counting("TokenChangeWithPostfix", 1000, 0) + badEnumeration, Counting("TokenChangeWithPostfix", 1000, 0),
           Counting("TokenChangeWithPostfix", 1000, 0), Counting("QuickKill", 1000)});
    int32_t sum = 0;
    for (const int32_t delta : {-30, 0, 1, 200}) {
        handler->OnAdventureTokenChanged(Token::Silver, delta, 0);
        handler->OnQuickKill();
        // Gains and losses both count by their size, so the sum runs 30, 30, 31, 231. Quest 3
        // listens to another event and gains one in each round, which makes 4.
        sum += std::abs(delta);
        EXPECT_EQ(Quest(1).Process, sum);
        EXPECT_EQ(Quest(2).Process, sum);
    }
    EXPECT_EQ(Quest(0).Process, 0);
    EXPECT_EQ(Quest(3).Process, 4);
    // The size of INT32_MIN doesn't fit into 32 bits, and 231 is already there. The progress stops
    // at INT32_MAX instead of wrapping, and it isn't held at the target of 1000 either.
    handler->OnAdventureTokenChanged(Token::Silver, INT32_MIN, 0);
    EXPECT_EQ(Quest(1).Process, INT32_MAX);
}

TEST_F(RunQuestsTest, QuestsCompleteOnceOrFailAndSurviveAResume) {
    const std::string failsOnChange = R"(, "FailOccasion": "RelicChanged")";
    // Quests 0 and 1 count and fail on the same occasion and differ in their target. Quest 3 uses
    // CoverChange, so its progress is replaced by the value of the condition marked QuestProgress,
    // here the number of enhanced skills.
    Track({Counting("RelicChanged", 1) + failsOnChange, Counting("RelicChanged", 5) + failsOnChange,
           Counting("RelicChanged", 5),
           R"("Occasion": ["EnhancedSkill"], "CompleteQuestCondition": 9, "ConditionRelation": true,
              "Result": {"Result": "TargetCountChange", "InputValue1": "CoverChange"},
              "Condition": [{"InputValue1": "EnhancedSkillTimes", "Operator": "Greater", "InputConstSet": [0],
                             "QuestProgress": true}])"});
    std::string heard;
    scope.Add(
        EventDispatcher::Listen(EventDef::DpTaskComplete, [&](int32_t id) { heard += Format("C{0} ", id % 10); }));
    scope.Add(EventDispatcher::Listen(EventDef::DpTaskChanged, [&](int32_t id) { heard += Format("P{0} ", id % 10); }));
    scope.Add(EventDispatcher::Listen(EventDef::DpTaskFail, [&](int32_t id) { heard += Format("F{0} ", id % 10); }));
    handler->OnRelicChanged(1);
    handler->OnRelicChanged(1);
    handler->OnEnhancedSkill();
    handler->OnPlayerHasBeenCollected(SourceType::Attack, 1, false);
    handler->OnPlayerHasBeenCollected(SourceType::Buff, 1, true);
    // The first change completes quest 0 and advances 1 and 2. The second fails quest 1 and
    // advances 2, while quest 0 is finished and can no longer fail. The enhanced skill moves quest
    // 3, and the two hits concern no quest.
    EXPECT_EQ(heard, "C0 P1 P2 F1 P2 P3 ");
    EXPECT_EQ(tasks[0]->Process, 0); // the player's own records wait for the server

    // The archive goes through its JSON text, so only what is really written can reach the resumed
    // handler.
    DPTaskArchive archive = FromJson<DPTaskArchive>(ToJson(handler->GenerateDpTaskArchive()));
    // A repeated entry must not be counted twice: the hurt count below is still 1.
    archive.PlayerCollected.push_back(archive.PlayerCollected[0]);
    handler = Make<DPTaskEventHandler>(1, tasks, &archive);
    handler->OnEnhancedSkill();
    // The failed quest 90001 is missing. Quest 90003 reaches 2 because the count of enhanced
    // skills was kept in the archive and went on from 1.
    EXPECT_EQ(handler->GetDpProgress(), (OrderedMap<int32_t, int32_t>{{90000, 1}, {90002, 2}, {90003, 2}}));
    EXPECT_EQ(Quest(0).State(), config::QuestState::Complete);
    EXPECT_EQ(handler->GetHeroHurtTimes(), 1);
    // The archive was made by a handler with the number 1. One with the number 2 takes nothing
    // from it.
    EXPECT_TRUE(Make<DPTaskEventHandler>(2, tasks, &archive)->GetDpProgress().empty());
}

TEST_F(RunQuestsTest, AResumedRunAddsToWhatOthersHaveCountedMeanwhile) {
    Track({Counting("EnhancedSkill", 50)});
    tasks[0]->Process = 10;
    // Track already made a handler while the progress was 0, so a new one is needed to start from
    // 10.
    handler = Make<DPTaskEventHandler>(1, tasks, nullptr);
    for (int i = 0; i < 3; i++) handler->OnEnhancedSkill();
    ASSERT_EQ(Quest(0).Process, 13);
    DPTaskArchive archive = handler->GenerateDpTaskArchive();
    tasks[0]->Process = 30;
    // The run added 13 - 10 = 3, so the first resume gives 30 + 3 = 33. The archive made then must
    // have 30 as its start; if it kept 10, the second resume would give 30 + 23 = 53.
    for (int resume = 0; resume < 2; resume++) { // what was added counts once, however often the run is resumed
        handler = Make<DPTaskEventHandler>(1, tasks, &archive);
        EXPECT_EQ(Quest(0).Process, 33);
        archive = handler->GenerateDpTaskArchive();
    }
    // Without a start the share of the run can't be worked out. The archived 33 is then taken as
    // it is, not added to the 30 of the player's record.
    archive.AllQuestData[0].StartProcess.reset(); // of an older version
    EXPECT_EQ(Make<DPTaskEventHandler>(1, tasks, &archive)->AllQuestData()[0]->Process, 33);
}

TEST_F(RunQuestsTest, TheGateOfAResumedRoomCountsOnlyOnce) {
    Track({Counting("ShowGateWithPostfix", 5)});
    Start(1);
    PlayToFight();
    handler->OnGateOpen();
    const DPTaskArchive archive = handler->GenerateDpTaskArchive();
    handler = Make<DPTaskEventHandler>(1, tasks, &archive);
    // The new handler is told again about the gate of the same room. The archive has to carry the
    // fact that this gate was counted, or the progress would be 2.
    handler->OnGateOpen();
    EXPECT_EQ(Quest(0).Process, 1);
}

TEST_F(RunQuestsTest, AnNpcQuestFollowsTheRoomAndEndsAtItsDoor) {
    Track({Counting("ShowGateWithPostfix", 1) + R"(, "ConditionRelation": true, "Condition":
           [{"InputValue1": "RoomKillCount", "Operator": "Greater", "InputConstSet": [0]}])"});
    Start(1);
    PlayToFight();
    RogueLikeGame& driver = RogueLikeGame::Instance();
    battle::GameRisingEvent::TaskEvent()->OnAcceptNPCQuest(90000);
    // The list is kept by the test, so the quest can still be examined after it has left the
    // driver's own list.
    const auto counted = driver.GetDpCurRoomTypeQuestList();
    ASSERT_EQ(counted.size(), 1u);
    std::string heard;
    scope.Add(EventDispatcher::Listen(EventDef::NpcQuestStateBroadcast, [&](QuestData*) { heard += "broadcast "; }));
    scope.Add(
        EventDispatcher::Listen(EventDef::DpTaskComplete, [&](int32_t id) { heard += id == 90000 ? "done" : ""; }));
    // Reaching the target of 1 doesn't complete the quest: its state is still Process here. Only
    // going on to the next floor settles it, first with the broadcast and then with the
    // completion, each once.
    runs.Play([&] { return counted[0]->DpProgressCount() > 0; });
    EXPECT_EQ(counted[0]->State(), config::QuestState::Process);
    runs.Play([] { return Floor() == 1; });
    EXPECT_EQ(heard, "broadcast done");
    EXPECT_EQ(std::ranges::count(driver.GetDpQuestList(), counted[0]), 0);
}

TEST_F(RunQuestsTest, AFailedQuestStopsCounting) {
    constexpr int32_t AtMostThreeHits = 301;
    Start(1);
    PlayToFight();
    battle::IDPTaskEventHandler& events = *battle::GameRisingEvent::TaskEvent();
    events.OnAcceptNPCQuest(AtMostThreeHits);
    const auto counted = RogueLikeGame::Instance().GetDpCurRoomTypeQuestList();
    ASSERT_EQ(counted.size(), 1u);
    std::string heard;
    scope.Add(EventDispatcher::Listen(EventDef::DpTaskFail, [&](int32_t) { heard += "failed "; }));
    // Three hits are allowed, so the fourth fails the quest. That hit is still counted, which is
    // why the number stops at 4 and not at 3, and the failure is announced once only.
    for (int hit = 1; hit <= 6; hit++) {
        events.OnPlayerHasBeenCollected(SourceType::Attack, 1, false);
        heard += Format("{0} ", counted[0]->DpProgressCount());
    }
    EXPECT_EQ(heard, "1 2 3 failed 4 4 4 ");
}

TEST_F(RunQuestsTest, AnNpcQuestThatIsUndecidedAtTheGateCountsAsFailed) {
    // The gate opens once in the room, so a target of 2 leaves the quest at neither success nor
    // failure.
    Track({Counting("ShowGateWithPostfix", 2)});
    Start(1);
    PlayToFight();
    battle::GameRisingEvent::TaskEvent()->OnAcceptNPCQuest(90000);
    // This asks the battle's room and not the client's quest, so it also checks that the failure
    // gets through to the battle.
    const auto hasFailed = [] { return battle::GameSystemManager::Get<battle::LevelSubSystem>()->room->QuestFailed(); };
    // Reaching the next floor ends the play as well. If the failure never comes, the check below
    // reports it instead of the run going on.
    runs.Play([&] { return hasFailed() || Floor() > 0; });
    EXPECT_TRUE(hasFailed());
}

} // namespace
} // namespace client
