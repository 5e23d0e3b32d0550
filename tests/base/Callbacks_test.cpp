// Delegates, multicasts, owner scopes and tasks, including objects that are destroyed during callbacks.
#include "base/EngineLog.h"
#include "base/Multicast.h"
#include "base/OwnerScope.h"
#include "base/Routine.h"
#include "base/Task.h"

#include <gtest/gtest.h>

#include <thread>

namespace base {
namespace {

struct Hud : Object {
    int total = 0;
    void OnHit(int damage) { total += damage; }
    // Has the signature of OnHit, so that only the method tells the two delegates apart.
    void OnMiss(int) {}
};

TEST(Delegate, IsEqualByObjectAndMethodAndKnowsItsName) {
    const auto hud = Make<Hud>();
    const auto other = Make<Hud>();
    const Delegate<void(int)> onHit = Bind<&Hud::OnHit>(hud.Get());
    EXPECT_EQ(onHit, (Delegate<void(int)>(Bind<&Hud::OnHit>(hud.Get()))));
    EXPECT_NE(onHit, (Delegate<void(int)>(Bind<&Hud::OnMiss>(hud.Get()))));
    EXPECT_NE(onHit, (Delegate<void(int)>(Bind<&Hud::OnHit>(other.Get()))));
    EXPECT_EQ(onHit.Name(), "OnHit");

    // A delegate made from a lambda equals its copies, but not another lambda, even one with the
    // same text.
    const Delegate<void(int)> lambda = [](int) {};
    const Delegate<void(int)> copy = lambda;
    EXPECT_EQ(lambda, copy);
    EXPECT_NE(lambda, (Delegate<void(int)>([](int) {})));
}

TEST(Delegate, IsEqualThroughBaseAndDerivedPointers) {
    struct Listener {
        int heard = 0;
        void Hear(int amount) { heard += amount; }
    };
    // Listener is the second base, so its address differs from that of the Hud in the same object.
    // Equality has to see through this, and the call has to reach the right part: hear(3) must
    // change heard.
    struct BossHud : Hud, Listener {};
    using Callback = Delegate<void(int)>;
    const auto hud = Make<BossHud>();
    EXPECT_EQ(Callback(Bind<&Hud::OnHit>(hud.Get())), Callback(Bind<&Hud::OnHit>(static_cast<Hud*>(hud.Get()))));
    const Callback hear = Bind<&BossHud::Hear>(hud.Get());
    EXPECT_EQ(hear, Callback(Bind<&Listener::Hear>(static_cast<Listener*>(hud.Get()))));
    hear(3);
    EXPECT_EQ(hud->heard, 3);
}

TEST(Delegate, DoesNothingOnceItsObjectIsGone) {
    auto hud = Make<Hud>();
    int calls = 0;
    const Delegate<void(int)> method = Bind<&Hud::OnHit>(hud.Get());
    const Delegate<int()> owned = Bind(hud.Get(), [&] { return ++calls; });
    EXPECT_EQ(owned(), 1);
    // Drops the only reference, which destroys the object.
    hud = nullptr;
    EXPECT_FALSE(method.IsAlive());
    EXPECT_FALSE(owned.IsAlive());
    method(5);
    // The lambda isn't run, so calls stays at 1 and the answer is the default 0. This differs from
    // a delegate that was never set, which throws.
    EXPECT_EQ(owned(), 0);
    EXPECT_EQ(calls, 1);
    EXPECT_THROW(Delegate<void()>()(), NullReferenceException);
}

TEST(Delegate, TellsAnObjectFromANewOneAtItsAddress) {
    std::optional<Hud> place(std::in_place);
    const Delegate<void(int)> former = Bind<&Hud::OnHit>(&*place);
    // Destroys the first Hud and builds another in the same storage. The address is equal, so
    // comparing addresses alone would take the old delegate for the new one.
    place.emplace();
    EXPECT_NE(former, (Delegate<void(int)>(Bind<&Hud::OnHit>(&*place))));
}

TEST(Delegate, CanBeTakenBackByTheDestructorOfItsObject) {
    struct Listener : Hud {
        explicit Listener(Multicast<int>& hit) : hit(hit) { hit.Add(Bind<&Hud::OnHit>(this)); }
        // The delegate is bound while the object is already being destroyed and still has to equal
        // the one from the constructor. Otherwise the handler would stay in the list.
        ~Listener() override { hit.Remove(Bind<&Hud::OnHit>(this)); }
        Multicast<int>& hit;
    };
    Multicast<int> hit;
    auto listener = Make<Listener>(hit);
    EXPECT_EQ(hit.Count(), 1u);
    listener = nullptr;
    EXPECT_EQ(hit.Count(), 0u);
}

TEST(Multicast, ServesTheListAsItWasWhenTheRaiseBegan) {
    Multicast<int> hit;
    std::string calls;
    Delegate<void(int)> late = [&](int) { calls += "l"; };
    Delegate<void(int)> second = [&](int) { calls += "2"; };
    // Changes the list during a raise. The first raise still serves the old list and gives "12";
    // the second finds this handler and one `late`, giving "1l", although `late` is added once
    // more meanwhile.
    hit.Add([&](int) {
        calls += "1";
        hit.Remove(second);
        hit.Add(late);
    });
    hit.Add(second);
    hit.Raise(1);
    EXPECT_EQ(calls, "12");
    hit.Raise(1);
    EXPECT_EQ(calls, "121l");
}

TEST(Multicast, RemovesTheLastEqualHandlerAndLeavesOthersServedAfterAFailure) {
    EngineLog::SetQuiet(true);
    const auto hud = Make<Hud>();
    Multicast<int> hit;
    hit.Add(Bind<&Hud::OnHit>(hud.Get()));
    hit.Add([](int) { throw InvalidOperationException("broken"); });
    hit.Add(Bind<&Hud::OnHit>(hud.Get()));
    // The handler in the middle throws, and both others still get 3, which makes 6.
    hit.RaiseSafely(3);
    EXPECT_EQ(hud->total, 6);
    // Takes away the handler after the throwing one. The first remains, so Raise adds 1 before the
    // exception ends it and the total is 7; had the first one gone, it would have stayed at 6.
    hit.Remove(Bind<&Hud::OnHit>(hud.Get()));
    EXPECT_THROW(hit.Raise(1), InvalidOperationException);
    EXPECT_EQ(hud->total, 7);
    EngineLog::SetQuiet(false);
}

TEST(OwnerScope, EndsWhatItsOwnerStarted) {
    Multicast<> ticked;
    int ticks = 0, results = 0;
    // Lives longer than the scope, to show that a guarded callback does nothing once the scope has
    // ended.
    Delegate<void(int)> late;
    {
        OwnerScope scope;
        scope.Add(ticked.Subscribe([&] { ticks++; }));
        late = scope.Guard([&](int) { results++; });
        ticked.Raise();
        late(1);
    }
    ticked.Raise();
    late(1);
    EXPECT_EQ(ticks, 1);
    EXPECT_EQ(results, 1);
    EXPECT_EQ(ticked.Count(), 0u);
}

// Takes the task by value, so the coroutine itself owns what it waits for.
Task<int> Twice(Task<int> once) {
    co_return 2 * co_await once;
}

TEST(Task, CarriesResultsAndFailuresToWhoeverAwaits) {
    TaskSource<int> source;
    Task<int> doubled = Twice(source.GetTask());
    EXPECT_FALSE(doubled.IsDone());
    // Resumes the waiting coroutine at once, which returns 2 * 21.
    source.Complete(21);
    source.Complete(5); // ignored; only the first result counts
    ASSERT_TRUE(doubled.IsDone());
    EXPECT_EQ(doubled.Result(), 42);

    TaskSource<int> failing;
    Task<int> failed = Twice(failing.GetTask());
    failing.Fail(std::make_exception_ptr(IOException("cut")));
    // The exception passes through the co_await in Twice and comes out where the result is asked
    // for.
    EXPECT_THROW(failed.Result(), IOException);

    // The source is a temporary that is gone at the end of this line without an answer, which
    // cancels the waiting task.
    Task<int> forgotten = Twice(TaskSource<int>().GetTask());
    EXPECT_THROW(forgotten.Result(), TaskCancelledException);
}

// The log is held by reference and has to outlive the coroutine. `then` runs last, after the text
// is written.
Task<> Append(Task<> signal, std::string& log, std::string text, Action then) {
    co_await signal;
    log += text;
    then();
}

// Holds `busy` as an argument for as long as the coroutine exists; its release shows when the
// arguments are let go.
Task<> Hold(Task<> signal, [[maybe_unused]] Subscription busy) {
    co_await signal;
}

TEST(OwnerScope, LetsGoOfACoroutinesArgumentsWhenItEnds) {
    // Outlives every check below, so each release comes from the end of a coroutine and not from
    // the end of the scope.
    OwnerScope scope;
    int released = 0;
    const auto busy = [&] { return Subscription([&] { released++; }); };
    TaskSource<> closed;
    scope.Run(Hold(closed.GetTask(), busy()));
    EXPECT_EQ(released, 0);
    closed.Complete();
    EXPECT_EQ(released, 1);
    scope.Run(Hold(closed.GetTask(), busy()));
    EXPECT_EQ(released, 2) << "also one that never waited";
    scope.Run(Hold(TaskSource<>().GetTask(), busy()));
    EXPECT_EQ(released, 3) << "and one that failed";
}

TEST(Task, ASignalReleasesEveryoneWhoWaitsAndAResultHasOneTaker) {
    std::string log;
    // Held by pointer so that the second waiter can destroy the source while its Complete is still
    // serving the waiters. The first one cancels the third, which therefore never writes "3".
    auto closed = std::make_unique<TaskSource<>>();
    Task<> third;
    const Task<> first = Append(closed->GetTask(), log, "1", [&] { third.Cancel(); });
    const Task<> second = Append(closed->GetTask(), log, "2", [&] { closed = nullptr; });
    third = Append(closed->GetTask(), log, "3", [] {});
    closed->Complete();
    EXPECT_EQ(log, "12");

    const TaskSource<int> result;
    const Task<int> taker = result.GetTask();
    // A result has a single taker, unlike the signal above, whose task was fetched three times.
    EXPECT_THROW(static_cast<void>(result.GetTask()), InvalidOperationException);
}

TEST(Task, AnswersFromAnotherThreadArriveOnTheMainThread) {
    TaskSource<std::string> source;
    Task<std::string> task = source.GetTask();
    // The copy in the thread shares its state with `source`. Joining first makes the next check
    // certain: the answer has been given, but it arrives only when the main thread runs what was
    // posted.
    std::thread([source] { source.Complete("done"); }).join();
    EXPECT_FALSE(task.IsDone());
    MainThread::RunPosted();
    EXPECT_EQ(task.Result(), "done");
}

struct Window {
    // Held by pointer so that Close can destroy the scope that runs it.
    std::unique_ptr<OwnerScope> scope = std::make_unique<OwnerScope>();
    std::string* log;
    Task<void> Close(Task<void> first, Task<void> then) {
        // Writes " left" when the coroutine's locals are destroyed, which shows when its frame
        // goes.
        struct Note {
            std::string* log;
            ~Note() { *log += " left"; }
        } note{log};
        co_await first;
        // The coroutine goes on to its next co_await although its owner is gone, so "closed" is
        // still written. There it ends, and completing `then` later has no effect.
        scope = nullptr; // destroys this coroutine
        *log += "closed";
        co_await then;
        *log += " never";
    }
};

TEST(Task, MayEndItsOwnOwner) {
    std::string log;
    TaskSource<> first, then;
    Window window{.log = &log};
    window.scope->Run(window.Close(first.GetTask(), then.GetTask()));
    first.Complete();
    EXPECT_EQ(log, "closed left");
    then.Complete();
    EXPECT_EQ(log, "closed left");
}

Routine Count(std::string& log, RoutineRunner& runner) {
    log += "a";
    co_yield Wait::NextFrame();
    log += "b";
    co_yield Wait::Seconds(0.5f);
    log += "c";
    // Waits for a second routine in the same runner. Start runs it up to its first co_yield at
    // once, so "(" follows "c" in the same update.
    co_yield Wait::For(runner.Start([](std::string& log) -> Routine {
        log += "(";
        co_yield Wait::EndOfFrame();
        log += ")";
    }(log)));
    log += "d";
}

TEST(Routine, GoesOnWhenWhatItWaitsForHasCome) {
    std::string log;
    RoutineRunner runner;
    const auto counting = runner.Start(Count(log, runner));
    EXPECT_EQ(log, "a");
    runner.Update(0.25f);
    EXPECT_EQ(log, "ab");
    // Two updates of 0.25 make up the 0.5 seconds that began in the update before.
    runner.Update(0.25f);
    runner.Update(0.25f);
    EXPECT_EQ(log, "abc(");
    runner.Update(0.25f);
    // Ends the inner routine, but the outer one goes on only with the next Update.
    runner.EndOfFrame();
    EXPECT_EQ(log, "abc()");
    runner.Update(0.25f);
    EXPECT_EQ(log, "abc()d");
    EXPECT_TRUE(counting->IsDone());
    EXPECT_EQ(runner.Count(), 0u);
}

} // namespace
} // namespace base
