// Singletons, object pools, the loop checker and value tables.
#include "base/Context.h"
#include "base/Logger.h"
#include "engine/core/JsonUtils.h"
#include "engine/core/LoopChecker.h"
#include "engine/core/SimpleObjectPool.h"
#include "engine/core/Singleton.h"
#include "engine/core/Table.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

using base::Context;
using base::Ref;

// Tests services that live as long as a battle or the client, pools that reuse objects, a guard on
// calls per frame, a table of mixed values and JSON records. A Context::Scope makes its Context
// the current one, and battle services are looked up there, so one context does not see those of
// another. The WithLogger fixture adds an ErrorLog, whose texts the pool and guard tests compare
// whole. Hooks of the singleton tests append letters to this shared string, so both tests clear it
// first.
std::string calls;

template <class Where>
class Service : public Singleton<Service<Where>, Where> {
public:
    int number = 0;
    const Service* seenWhileInitialising = nullptr;

    void OnInitialize() override {
        // The instance has to be registered before this hook runs, or asking for it here would not
        // give back the same object.
        seenWhileInitialising = &this->Instance();
        calls += "i";
    }
    // HasInstance comes first because Instance would make a new service if none were left; "?"
    // marks that case.
    void OnUninitialize() override { calls += this->HasInstance() && &this->Instance() == this ? "u" : "?"; }
};

TEST(Singleton, IsMadeOnFirstUseAndAnewAfterItsRelease) {
    using Manager = Service<InBattle>;
    Context battle;
    const Context::Scope scope(battle);
    calls.clear();
    Manager::Release();
    EXPECT_FALSE(Manager::HasInstance());
    EXPECT_EQ(calls, "");
    Manager::Instance().number = 7;
    EXPECT_EQ(Manager::Instance().seenWhileInitialising, &Manager::Instance());
    Manager::Release();
    EXPECT_FALSE(Manager::HasInstance());
    // This read makes a second service, hence 0 instead of 7 and the last "i" of "iui".
    EXPECT_EQ(Manager::Instance().number, 0);
    EXPECT_EQ(calls, "iui");
}

TEST(Singleton, OfABattleEndsWithItAndOneOfTheClientStays) {
    calls.clear();
    {
        Context battle;
        const Context::Scope scope(battle);
        Service<InBattle>::Instance().number = 1;
        Service<InClient>::Instance().number = 2;
        {
            Context other;
            const Context::Scope inner(other);
            EXPECT_FALSE(Service<InBattle>::HasInstance());
            EXPECT_EQ(Service<InClient>::Instance().number, 2);
        }
    }
    // Two services began and only the battle's ended. Its scope closes before the Context is
    // destroyed, yet the hook must still find its own instance then.
    EXPECT_EQ(calls, "iiu");
    EXPECT_EQ(Service<InClient>::Instance().number, 2);
    Service<InClient>::Release();
}

struct ErrorLog : base::ILogger {
    std::vector<std::string> errors;
    void Assert(bool, const std::string&) override {}
    void Log(const std::string&, base::LogArgs) override {}
    void LogT(const std::string&, const std::string&, base::LogArgs) override {}
    void LogWarning(const std::string&, base::LogArgs) override {}
    void LogError(const std::string& log, base::LogArgs args) override {
        errors.push_back(base::FormatArgs(log, args));
    }
};

class WithLogger : public testing::Test {
protected:
    void SetUp() override { base::Logger::InitLogger(log_); }
    void TearDown() override { base::Logger::UnInitLogger(); }

    std::shared_ptr<ErrorLog> log_ = std::make_shared<ErrorLog>();
    Context battle_;
    const Context::Scope scope_{battle_};
};

struct Input : base::Object, IRecycleableObject {
    int uses = 0;
    bool isIdle = true;
    void OnUse() override {
        uses++;
        isIdle = false;
    }
    void OnRestore() override { isIdle = true; }
};
struct OtherInput : Input {};

using SimplePools = WithLogger;

TEST_F(SimplePools, HandOutTheObjectGivenBackLast) {
    auto& pool = SimpleObjectPool<Input>::Instance();
    const Ref<Input> a = pool.Get();
    const Ref<Input> b = pool.Get();
    // Null is ignored: the count of 2 below is a and b alone.
    pool.Restore(static_cast<Input*>(nullptr));
    pool.Restore(a);
    SimpleObjectPoolManager::RestoreObj(b);
    EXPECT_TRUE(b->isIdle);
    EXPECT_EQ(pool.GetCount(), 2);
    // Last in, first out: b came back after a. OnUse runs on each Get, so b->uses goes from 1 to
    // 2.
    EXPECT_EQ(pool.Get(), b);
    EXPECT_EQ(b->uses, 2);
    EXPECT_EQ(pool.GetTotalCount(), 2);

    SimpleObjectPool<OtherInput>::Instance();
    std::string types, counts;
    SimpleObjectPoolManager::Print(types, counts);
    EXPECT_EQ(types, "Input\nOtherInput\n");
    // Resting over made: a rests while b is out, giving 1/2. A pool that has made nothing is
    // listed too.
    EXPECT_EQ(counts, "1/2\n0/0\n");
    SimpleObjectPoolManager::ReleaseAll();
    EXPECT_EQ(pool.GetCount(), 0);
    EXPECT_EQ(pool.GetTotalCount(), 2);
    EXPECT_THROW(SimpleObjectPoolManager::AddPool(typeid(Input), &pool), base::ArgumentException);
}

TEST_F(SimplePools, LogWhatTheyCannotTakeBack) {
    const auto stray = base::Make<OtherInput>();
    SimpleObjectPoolManager::RestoreObj(stray);
    struct Stranger : base::Object, IRecycleableObject {
        void OnUse() override {}
        void OnRestore() override {}
    };
    const auto stranger = base::Make<Stranger>();
    SimpleObjectPool<Input>::Instance().Restore(static_cast<IRecycleableObject*>(stranger.Get()));
    EXPECT_EQ(log_->errors,
              (std::vector<std::string>{"[0] RestoreObj OtherInput failed.", "[0] cast Stranger to Input failed."}));
}

using LoopGuard = WithLogger;

TEST_F(LoopGuard, CountsTheCallsOfAFrameForEachInstance) {
    auto& guard = LoopCheckerManager::Instance();
    // Counts are kept by address: both hold 0, yet three calls for other add nothing to those for
    // one.
    const int one = 0, other = 0;
    battle_.frameCount = 1;
    for (int call = 1; call <= 4; call++) {
        guard.UpdateCount("Buff", &one, 3, "");
        if (call < 4) guard.UpdateCount("Buff", &other, 3, "");
    }
    // The number shown is of calls before the present one: with a limit of 3 the fourth call
    // reports 3/3 and the fifth 4/3.
    EXPECT_EQ(log_->errors, (std::vector<std::string>{
                                "[1] LoopChecker detected calls out of the range: 3/3 in the [Buff]. extraInfo:none"}));
    guard.UpdateCount("Buff", &one, 3, "again");
    EXPECT_EQ(log_->errors.back(),
              "[1] LoopChecker detected calls out of the range: 4/3 in the [Buff]. extraInfo:again");
    battle_.frameCount = 2;
    for (int call = 1; call <= 3; call++) guard.UpdateCount("Buff", &one, 3, "");
    EXPECT_EQ(log_->errors.size(), 2u);
}

enum class Side : int32_t { Left, Right };
enum class Colour : int32_t { Red, Green };

TEST(Table, ReadsWhatWasStoredAndConvertsNothing) {
    const auto table = base::Make<Table>();
    const auto creature = base::Make<Input>();
    // Storing b again replaces 3 but keeps its first place, so five calls leave four entries, and
    // the null counts as one.
    table->Set("b", 3).Set("a", Side::Right).Set("b", 4).Set("who", creature).Set("nobody", nullptr);
    EXPECT_EQ(table->Count(), 4);
    EXPECT_EQ(table->begin()->first, "b");
    EXPECT_EQ(table->GetInt32("b"), 4);
    EXPECT_EQ(table->GetInt32("a"), 1);
    EXPECT_THROW(table->GetFloat("b"), base::InvalidCastException);
    EXPECT_THROW(table->GetInt32("nobody"), base::InvalidCastException);

    Colour colour{};
    // Enums are kept as their int32_t, so Side::Right, stored as 1, reads back as Colour::Green.
    EXPECT_TRUE(table->TryGet("a", colour));
    EXPECT_EQ(colour, Colour::Green);
    Ref<Input> who;
    EXPECT_TRUE(table->TryGet("who", who));
    EXPECT_EQ(who, creature);
    // A stored null is found and resets the target, here the Ref and below the text.
    EXPECT_TRUE(table->TryGet("nobody", who));
    EXPECT_FALSE(who);
    std::string text = "old";
    EXPECT_TRUE(table->TryGet("nobody", text));
    EXPECT_EQ(text, "");

    EXPECT_FALSE(table->TryGet("missing", colour));
    EXPECT_TRUE((*table)["missing"].IsNull());
    EXPECT_FALSE(table->GetBool("missing"));
    EXPECT_EQ(table->Count(), 4);
}

struct Params {
    int32_t Angle = 5;
    std::string Name;
    BASE_RECORD(Params, Angle, Name)
};

TEST(JsonUtils, ReadsRecordsAndKeepsTheOldOneWhereTheTextHoldsNone) {
    const Params old{7, "old"};
    EXPECT_EQ(JsonUtils::FromJson<Params>(JsonUtils::ToJson(old)).Angle, 7);
    EXPECT_EQ(JsonUtils::FromJson<Params>("").Angle, 5);
    EXPECT_EQ(JsonUtils::FromJsonOverwrite("null", old).Name, "old");
    // A record in the text replaces the old one whole: Name is missing, so it takes its default,
    // not "old".
    EXPECT_EQ(JsonUtils::FromJsonOverwrite(R"({"Angle":1})", old).Name, "");
    EXPECT_EQ(static_cast<Params*>(JsonUtils::FromJson(R"({"Angle":1})", base::TypeOf<Params>()).get())->Angle, 1);
    // Blank text gives a null pointer here, while the typed form above returns a default Params
    // for empty text.
    EXPECT_FALSE(JsonUtils::FromJson(" ", base::TypeOf<Params>()));
    EXPECT_THROW(JsonUtils::FromJson<Params>("{"), base::FormatException);
}

} // namespace
} // namespace engine
