// The infrastructure of the battle core: subsystems, messages, inputs, status and the action log.
#include "battle/TestBattle.h"

#include "base/Logger.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/shell/RandomWeightPool.h"
#include "config/enums/RoomTimeline.h"

#include <gmock/gmock.h>

#include <limits>

namespace battle {
namespace {

using testing::ElementsAre;

// Tests the shell around a battle, mostly through notes: handlers and subsystems write lines into
// a list that belongs to the current Context, and TakeNotes returns and empties it, so each check
// sees only what came after the one before. Inputs are queued and take effect in the next Run.
// Tests of input arguments, the text of log records and random numbers compare plain values
// instead.
struct Notes {
    std::vector<std::string> lines;
};
void Note(std::string line) {
    Context::Local<Notes>().lines.push_back(std::move(line));
}
std::vector<std::string> TakeNotes() {
    return std::exchange(Context::Local<Notes>().lines, {});
}

// A subsystem that records its calls.
template <SubSytemType SystemType>
class Talker final : public GameSystemBase {
public:
    static constexpr SubSytemType Type = SystemType;
    void Initialize() override {
        // Shows the order of creation: the text depends on whether the Buff talker can be found
        // yet. It can't find itself while it is being initialised, so it reports "first".
        Note(EnumName(Type) + (GameSystemManager::Get<Talker<SubSytemType::Buff>>() ? " after Buff" : " first"));
        this->template Register<&Talker::OnStoryChoice>(GameEventDef::StoryChoice);
    }
    void OnTick(FP) override { Note(EnumName(Type)); }
    void Uninitialize() override { Note("-" + EnumName(Type)); }

private:
    void OnStoryChoice(int32_t choice) { Note(EnumName(Type) + " hears " + std::to_string(choice)); }
};

TEST(GameSystemManager, MakesSubsystemsByTheirNumbersAndTicksThemByTheirTypes) {
    // Listed out of order on purpose of the check: the numbers 300, 400 and 10000 must decide,
    // which gives Buff, Level, Creature.
    TestBattle battle({GameSystem<Talker<SubSytemType::Creature>>(10000), GameSystem<Talker<SubSytemType::Buff>>(300),
                       GameSystem<Talker<SubSytemType::Level>>(400)});
    EXPECT_THAT(TakeNotes(), ElementsAre("Buff first", "Level after Buff", "Creature after Buff"));
    battle.Run(1);
    EXPECT_THAT(TakeNotes(), ElementsAre("Buff", "Creature", "Level"));
    battle.Input(GameInputType::StoryChoice, {.integer0 = 2});
    battle.Run(1);
    // Within one frame, messages come before ticks. They reach the subsystems in the order of
    // creation, whereas ticks follow the types, so Level and Creature change places.
    EXPECT_THAT(TakeNotes(),
                ElementsAre("Buff hears 2", "Level hears 2", "Creature hears 2", "Buff", "Creature", "Level"));
    GameCoreFacade::Quit();
    EXPECT_THAT(TakeNotes(), ElementsAre("-Buff", "-Creature", "-Level"));
    // After Quit, the handlers are gone and a message reaches nobody.
    GameSystemManager::SendMessage(GameEventDef::StoryChoice, 3);
    EXPECT_THAT(TakeNotes(), ElementsAre());
}

TEST(GameSystemManager, ServesEveryHandlerOfAMessageOnce) {
    const TestBattle battle;
    // Declared ahead of the first handler, which captures it by reference to cancel it.
    Subscription second;
    const Subscription first = GameSystemManager::Subscribe(GameEventDef::NarrationEnd, [&] {
        Note("first");
        second.Cancel(); // only takes effect with the next message
        // An exception in one handler must not keep the message from the next.
        throw InvalidOperationException("on purpose");
    });
    second = GameSystemManager::Subscribe(GameEventDef::NarrationEnd, [] { Note("second"); });
    GameSystemManager::SendMessage(GameEventDef::NarrationEnd);
    GameSystemManager::SendMessage(GameEventDef::NarrationEnd);
    // The first message reaches both handlers, the second only the one that wasn't cancelled.
    EXPECT_THAT(TakeNotes(), ElementsAre("first", "second", "first"));
}

TEST(GameSystemManager, RunsWaitingCallsInTheOrderOfTheirDelays) {
    TestBattle battle;
    // A second has 30 frames; the extra one makes sure that a delay of whole seconds has passed.
    const auto runSeconds = [&](int32_t seconds) { battle.Run(seconds * 30 + 1); };
    GameSystemManager::Invoke(5, [] { Note("long"); });
    runSeconds(4);
    // Called after 4 seconds, so it is due at 6, while the long one is due at 5.
    GameSystemManager::Invoke(2, [] { Note("short"); });
    GameSystemManager::Invoke(2, [] {
        Note("next");
        GameSystemManager::Invoke(0, [] { Note("at once"); });
    });
    runSeconds(1);
    EXPECT_THAT(TakeNotes(), ElementsAre()); // the long one is due, but waits for the short ones
    runSeconds(1);
    // Calls with shorter delays go first, whatever their time: 2, 2, then 5. The one with delay 0
    // is added while "next" runs, and still overtakes the long one.
    EXPECT_THAT(TakeNotes(), ElementsAre("short", "next", "at once", "long"));
}

// Counts warnings and ignores everything else, so that a test can tell a dropped input from one
// that was never handled.
struct Warnings final : ILogger {
    size_t count = 0;
    void LogWarning(const std::string&, LogArgs) override { count++; }
    void Assert(bool, const std::string&) override {}
    void Log(const std::string&, LogArgs) override {}
    void LogT(const std::string&, const std::string&, LogArgs) override {}
    void LogError(const std::string&, LogArgs) override {}
};

TEST(GameInput, DropsWhatMeansNothing) {
    TestBattle battle;
    const Subscription choices =
        GameSystemManager::Subscribe(GameEventDef::StoryChoice, [](int32_t) { Note("choice"); });
    const Subscription revives = GameSystemManager::Subscribe(
        GameEventDef::Revive, [](int32_t, ReviveType, int32_t, ReviveCostType) { Note("revive"); });
    const Subscription purchases =
        GameSystemManager::Subscribe(GameEventDef::Purchase, [](const InputArguments&) { Note("purchase"); });
    constexpr float NaN = std::numeric_limits<float>::quiet_NaN();
    // Each entry breaks one rule. The accepted inputs further down show how close the limits are:
    // reviving with 1 works but not with 2, and a purchase of 4 works with x = 5 but not with 6 or
    // NaN.
    const std::pair<GameInputType, InputArguments> inputs[] = {
        {GameInputType::StoryChoice, {.playerIndex = 1}},
        {GameInputType::StoryChoice, {.playerIndex = -1}},
        {GameInputType::Revive, {.integer0 = 2}},
        {GameInputType::Revive, {.integer2 = 7}},
        {GameInputType::Purchase, {.integer0 = 5}},
        {GameInputType::Purchase, {.integer0 = 4, .vector0 = {6, 0, 0}}},
        {GameInputType::Purchase, {.integer0 = 4, .vector0 = {NaN, 0, 0}}},
        {static_cast<GameInputType>(99), {}},
    };
    for (const auto& [type, arguments] : inputs) battle.Input(type, arguments);
    const auto warnings = std::make_shared<Warnings>();
    // Installed only around the frame that handles the inputs, so that no other warnings are
    // counted.
    Logger::InitLogger(warnings);
    battle.Run(1);
    Logger::UnInitLogger();
    EXPECT_THAT(TakeNotes(), ElementsAre());
    // One warning for each dropped input: nothing disappears silently, and nothing is reported
    // twice.
    EXPECT_EQ(warnings->count, std::size(inputs));

    battle.Input(GameInputType::Revive, {.integer0 = 1});
    battle.Input(GameInputType::Purchase, {.integer0 = 4, .vector0 = {5, 0, 0}});
    battle.Run(1);
    EXPECT_THAT(TakeNotes(), ElementsAre("revive", "purchase"));
}

TEST(GameInput, CarriesNumbersInPlaceOfVectors) {
    InputArguments arguments;
    arguments.SetArrayLength(3);
    // Numbers that a conversion to float would spoil: 1234567890 would become 1234567936. The bits
    // of -1, read as a float, are a NaN, so they mustn't be compared or computed with as one.
    const int32_t numbers[] = {-1, INT32_MAX, 1234567890};
    for (int32_t i = 0; i < 3; i++) arguments.Set(i, numbers[i]);
    const InputArguments sent = arguments;
    for (int32_t i = 0; i < 3; i++) EXPECT_EQ(sent.Get(i), numbers[i]);
    EXPECT_THROW(sent.Get(3), ArgumentOutOfRangeException);

    FVector3 vector{0.0005f, -0.0005f, 1.23449f};
    // Rounds to three decimals, with halves away from zero: 0.0005 becomes 0.001 and -0.0005
    // becomes -0.001.
    vector.Round();
    EXPECT_EQ(vector, (FVector3{0.001f, -0.001f, 1.234f}));
}

TEST(GameEnvironment, TellsOfAStoryThatEndsInOrder) {
    const TestBattle battle;
    const Subscription heard[] = {
        GameSystemManager::Subscribe(GameEventDef::EnterRoomStoryEnd, [] { Note("EnterRoomStoryEnd"); }),
        GameSystemManager::Subscribe(GameEventDef::RoomStartEvent, [] { Note("RoomStartEvent"); }),
        GameSystemManager::Subscribe(GameEventDef::CheckShowingGate, [](bool) { Note("CheckShowingGate"); }),
    };
    // Set before the story ends, because the messages at its end are checked for this point of the
    // timeline.
    GameEnvironment::StoryTime() = RoomTimeline::AfterEnterRoom;
    GameEnvironment::SetStatus(GameStatus::Story);
    GameEnvironment::SetStatus(GameStatus::StartEvent);
    EXPECT_THAT(TakeNotes(), ElementsAre("EnterRoomStoryEnd", "RoomStartEvent", "CheckShowingGate"));
    EXPECT_EQ(battle.client->Text(), "OnStoryStageBegin()\nOnStoryStageEnd()\n");

    // End holds against Cleared, but Loading leads out of it.
    GameEnvironment::SetStatus(GameStatus::End);
    GameEnvironment::SetStatus(GameStatus::Cleared);
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::End);
    GameEnvironment::SetStatus(GameStatus::Loading);
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::Loading);
}

TEST(ActionLog, WritesALineForEachAction) {
    // The first number of a RogueEvent selects its kind: 1 and 5 have a text, 6 gives an empty
    // line. A type without a name is written as its number. Raw values are fixed-point numbers
    // with 32 fractional bits, so 1 appears as 4294967296.
    const struct {
        LogRecordType type;
        FPVector3 arg0, arg1;
        std::string_view line;
    } cases[] = {
        {LogRecordType::SetStatus, {5, 0, 0}, {}, "[0]SetStatus Battle"},
        {LogRecordType::GetDamage,
         {7, 12.5, 0.1},
         {1, 3, 0},
         "[0]GetDamage playerIndex:2 RoleID:7 Damage:12.5 RemainsHP:0.1 Reson:Skill EntityDataID:3 EntityLiveTime:0"},
        {LogRecordType::SetAttribute,
         {1, 2, 0},
         {},
         "[0]SetMaxHP OldValue:1 NewValue:2 OldRawValue:4294967296 NewRawValue:8589934592"},
        {LogRecordType::RogueEvent, {1, 2, 3}, {4, 0, 0}, "[0]RogueEvent.CreateNpc eventID:2 eventIndex:3 npcID:4"},
        {LogRecordType::RogueEvent, {5, 2, 3}, {}, "[0]RogueEvent.Finish eventID:2 eventIndex:3"},
        {LogRecordType::RogueEvent, {6, 2, 3}, {}, ""},
        {static_cast<LogRecordType>(40), {}, {}, "[0]40"},
    };
    for (const auto& one : cases) EXPECT_EQ(ToText(LogRecord{0, 2, one.type, one.arg0, one.arg1}), one.line);

    // Lengths of 0, 8, 15 and 48 characters must come back unchanged.
    for (const std::string_view text :
         {"", "12345678", "monster/boss_01", "123456789012345678901234567890123456789012345678"}) {
        LogRecord record;
        record.SetStr(text);
        EXPECT_EQ(record.GetStr(), text);
    }
    LogRecord record;
    // A character outside ASCII becomes a single question mark, although it takes three bytes in
    // UTF-8.
    record.SetStr("树1");
    EXPECT_EQ(record.GetStr(), "?1");
}

TEST(Random, DrawsTheSameForASeedAndLogsIt) {
    Random zero(0);
    // Fixed numbers pin down the algorithm itself: if it changed, the same seed would lead to a
    // different run.
    EXPECT_EQ(zero.Next(), 1559595546);
    EXPECT_EQ(Random(42).Next(), 1434747710);
    EXPECT_EQ(Random(-42).Next(), Random(42).Next());
    // The sign of a seed is dropped. INT32_MIN has no positive counterpart, so it counts as
    // INT32_MAX.
    EXPECT_EQ(Random(INT32_MIN).Next(), Random(INT32_MAX).Next());
    // An empty range returns its lower bound and doesn't throw.
    EXPECT_EQ(Random(1).Next(5, 5), 5);

    TestBattle battle;
    battle.ActionLog();
    // Wider than 32 bits: only the lower half, 0x2A, is used, which the log shows as 42.
    RandomExtensions::SetSeed(0x1'0000'002A);
    EXPECT_EQ(RandomExtensions::Range({3, RandomSourceType::Skill, 9}, 0, 100), 66);
    EXPECT_TRUE(RandomExtensions::NormalizedRandom(1, {}));
    EXPECT_FALSE(RandomExtensions::NormalizedRandom(-0.5, {}));
    // The point lies on the circle and not inside it, so its length is the radius up to rounding.
    const FP radius = RandomExtensions::Circle(3, {}).Length();
    EXPECT_LT(Abs(radius - 3), FP(0.00001));
    EXPECT_THAT(battle.ActionLog(),
                testing::StartsWith("[0]RandomLog Seq:1 Souce:None SourceID:0 Func:SetSeed Param:42\n"));
}

TEST(RandomWeightPool, DrawsByWeightAndOnceEach) {
    Random random(7);
    RandomWeightPool<int32_t> pool(random);
    int32_t drawn = 0;
    EXPECT_FALSE(pool.SelectOne(drawn));
    // The empty pool must leave the generator alone, or all later draws of a run would shift.
    EXPECT_EQ(random.Next(), Random(7).Next()); // no number was drawn
    // The weights are 1, 2 and 3, six in all, so 6000 draws should give about 1000, 2000 and 3000.
    for (const int32_t item : {10, 20, 30}) pool.Add(item / 10, item);
    // A weight of 0 means that the item can't be drawn, and it doesn't count as a candidate below
    // either.
    pool.Add(0, 40);
    int32_t counts[4] = {};
    for (int i = 0; i < 6000; i++)
        if (pool.SelectOne(drawn)) counts[drawn / 10]++;
    EXPECT_NEAR(counts[1], 1000, 150);
    EXPECT_NEAR(counts[3], 3000, 150);
    // Three items can't satisfy a request for four. The result is empty, not partial, and the pool
    // keeps its items for the next call.
    EXPECT_THAT(pool.SelectMoreUnique(4), ElementsAre());
    EXPECT_THAT(pool.SelectMoreUnique(3), testing::UnorderedElementsAre(10, 20, 30));
    // SelectMoreUnique takes out what it draws, unlike SelectOne, which could draw 6000 times from
    // three items.
    EXPECT_TRUE(pool.Empty());
}

} // namespace
} // namespace battle
