/*
 * Drives whole frames by hand with chosen durations and compares the notes they leave, or the
 * clocks, with what is expected. Hooks, behaviours, routines and tasks write into a log that is
 * declared before the application, so it outlives whatever still refers to it. Owner scopes are
 * declared after the application, so their tasks end before it does.
 */
#include "platform/Application.h"

#include "base/EngineLog.h"
#include "base/MainThread.h"
#include "base/OwnerScope.h"
#include "platform/loop/Loop.h"
#include "platform/scene/SceneObject.h"
#include "platform/screen/Screen.h"
#include "platform/time/ProfilerRecorder.h"
#include "platform/time/Random.h"
#include "platform/time/Time.h"
#include "platform/time/TimeScale.h"
#include "platform/time/Waits.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace platform;
using testing::ElementsAre;

namespace {

using Log = std::vector<std::string>;

struct Noter : Behaviour {
    explicit Noter(Log& log) : log(log) {}
    void OnStart() override { log.push_back("start"); }
    void OnFixedUpdate() override { log.push_back("fixed"); }
    void OnUpdate() override { log.push_back("update"); }
    void OnLateUpdate() override { log.push_back("late"); }
    Log& log;
};

Task<> NoteEnd(Log& log) {
    co_await EndOfFrame();
    log.push_back("end of frame");
}

Routine NoteSteps(Log& log) {
    co_yield Wait::FixedStep();
    log.push_back("routine after fixed");
    co_yield Wait::NextFrame();
    log.push_back("routine");
}

TEST(Frame, KeepsTheOrderOfItsPhases) {
    Log log;
    Application application;
    base::OwnerScope scope;
    auto& noter = SceneObject::Create("Noter").Add<Noter>(log);
    // Makes a hook that notes one word. The hooks are registered out of order below, so the result
    // can't come from the order of registration.
    const auto note = [&log](const char* what) { return [&log, what] { log.push_back(what); }; };
    scope.Add(Loop::On(Phase::Layout, note("layout")));
    scope.Add(Loop::On(Phase::Late, note("Late")));
    scope.Add(Loop::On(Phase::Update, note("Update")));
    scope.Add(Loop::On(Phase::Fixed, note("Fixed")));
    scope.Add(Loop::On(Phase::Input, note("input")));
    scope.Add(CallLater(0, note("delayed call")));
    base::MainThread::Post(note("posted"));
    noter.StartRoutine(NoteSteps(log));
    scope.Run(NoteEnd(log));
    // One fixed step is due in 0.03 seconds. Where two notes differ only in their capital, the
    // capital one is the loop's hook, and it precedes the behaviour's method.
    application.Step(0.03);
    EXPECT_THAT(log, ElementsAre("posted", "input", "start", "Fixed", "fixed", "routine after fixed", "Update",
                                 "update", "delayed call", "routine", "Late", "late", "layout", "end of frame"));
    log.clear();
    application.Step(0.005); // no fixed step is due
    // What was posted, delayed, awaited or run as a routine is used up, and OnStart isn't
    // repeated.
    EXPECT_THAT(log, ElementsAre("input", "Update", "update", "Late", "late", "layout"));
}

TEST(Frame, OneFailingHookLeavesTheOthersServed) {
    Log log;
    Application application;
    base::EngineLog::SetQuiet(true);
    struct Failing : Behaviour {
        void OnUpdate() override { throw std::runtime_error("broken"); }
    };
    SceneObject::Create("Broken").Add<Failing>();
    SceneObject::Create("Noter").Add<Noter>(log);
    // An int isn't a std::exception, so catching only that type would let this one out of the
    // frame.
    const auto hook = Loop::On(Phase::Update, [] { throw 7; });
    application.Step(0.001);
    application.Step(0.001);
    EXPECT_THAT(log, ElementsAre("start", "update", "late", "update", "late"));
    base::EngineLog::SetQuiet(false);
}

TEST(TimeScale, PausesOutrankEffectsAndEffectsOutrankSpeed) {
    Application application;
    TimeScale::SetSpeed(3);
    EXPECT_EQ(TimeScale::Get(), 3);
    TimeScale::SetEffect(0.25f);
    TimeScale::SetPaused("menu", true);
    // Pauses are kept by name, so time stands still until both have been ended.
    TimeScale::SetPaused("story", true);
    TimeScale::SetSpeed(1); // setting the normal speed doesn't end a pause
    application.Step(1);
    EXPECT_EQ(Time::Delta(), 0);
    EXPECT_EQ(Time::UnscaledDelta(), 1);
    TimeScale::SetPaused("menu", false);
    EXPECT_EQ(TimeScale::Get(), 0);
    TimeScale::SetPaused("story", false);
    application.Step(1);
    EXPECT_EQ(Time::Delta(), 0.25f);
    TimeScale::EndEffect();
    application.Step(1);
    // Scaled time adds up 0, 0.25 and 1; unscaled time gets the full second of each of the three
    // frames.
    EXPECT_EQ(Time::Now(), 1.25);
    EXPECT_EQ(Time::UnscaledNow(), 3);
    EXPECT_EQ(Time::RealSinceStart(), 3);
}

Task<> Sleep(Log& log, float seconds, TimeKind kind, std::string name) {
    co_await Seconds(seconds, kind);
    log.push_back(name);
}

TEST(Waits, FollowTheirClockAndEndWithTheirOwner) {
    Log log;
    Application application;
    base::OwnerScope scope;
    base::OwnerScope gone;
    scope.Run(Sleep(log, 1, TimeKind::Scaled, "scaled"));
    scope.Run(Sleep(log, 1, TimeKind::Unscaled, "real"));
    gone.Run(Sleep(log, 0.5f, TimeKind::Unscaled, "nobody"));
    bool isReady = false;
    int asked = 0;
    // The variables come in as parameters because the lambda is a temporary: its captures would be
    // gone by the first resumption, while parameters live in the coroutine's frame.
    gone.Run([](int& asked) -> Task<> { co_await Until([&asked] { return ++asked > 100; }); }(asked));
    scope.Run([](Log& log, bool& isReady) -> Task<> {
        co_await Until([&isReady] { return isReady; });
        log.push_back("ready");
        co_await Frames(2);
        log.push_back("two frames later");
    }(log, isReady));
    gone.End();
    TimeScale::SetSpeed(0.5f);
    // One unscaled second but only half a scaled one, so just the unscaled sleeper wakes.
    for (int i = 0; i < 10; i++) application.Step(0.1);
    EXPECT_THAT(log, ElementsAre("real"));
    EXPECT_EQ(asked, 1); // conditions of dropped tasks aren't checked
    isReady = true;
    // The first of these frames finds the condition true, the second is the first of the two
    // awaited, and the one after the check is the other.
    application.Step(0.1);
    application.Step(0.1);
    EXPECT_THAT(log, ElementsAre("real", "ready"));
    application.Step(0.1);
    EXPECT_THAT(log, ElementsAre("real", "ready", "two frames later"));
    // Twenty frames of 0.1 at half speed make 1 scaled second.
    for (int i = 0; i < 7; i++) application.Step(0.1);
    EXPECT_EQ(log.back(), "scaled");
}

// A wait that starts early in a frame still lasts a whole frame.
TEST(Waits, AFrameIsAWholeFrame) {
    Application application;
    base::OwnerScope scope;
    int64_t asked = 0;
    int64_t resumed = 0;
    const auto wait = [&]() -> Task<> {
        asked = Time::FrameCount();
        co_await Frames(1);
        resumed = Time::FrameCount();
    };
    // Starts the wait in an early phase; a nonzero asked tells that it has begun. Resuming later
    // in the same frame would leave resumed equal to asked.
    const Subscription once = Loop::On(Phase::Input, [&] {
        if (asked == 0) scope.Run(wait());
    });
    for (int i = 0; i < 3; i++) application.Step();
    EXPECT_EQ(resumed, asked + 1);
}

TEST(Application, QuitsAfterTheFrameUnlessSomebodyObjects) {
    Log log;
    Application application;
    struct Leaver : Behaviour {
        explicit Leaver(Log& log) : log(log) {}
        void OnUpdate() override { Application::Current().Quit(); }
        void OnLateUpdate() override { log.push_back("late"); }
        void OnQuit() override { log.push_back("quit"); }
        void OnDestroy() override { log.push_back("destroyed"); }
        void OnPause(bool isPaused) override { log.push_back(isPaused ? "pause" : "resume"); }
        Log& log;
    };
    SceneObject::Create("Leaver").Add<Leaver>(log);
    bool mayQuit = false;
    // Returning false drops the request to quit, and the Leaver asks again in its next update.
    application.WantsToQuit = [&mayQuit] { return mayQuit; };
    application.SetPaused(true);
    application.SetPaused(false);
    application.Step();
    EXPECT_FALSE(application.IsQuitting());
    mayQuit = true;
    application.Step();
    EXPECT_TRUE(application.IsQuitting());
    // The frame goes on after Quit, hence a late for each of the two frames. Quitting alone
    // destroys nothing.
    EXPECT_THAT(log, ElementsAre("pause", "resume", "late", "late", "quit"));
}

TEST(Random, StaysInItsBoundsAndRepeatsWithItsSeed) {
    Application application;
    std::vector<int> first;
    Random::Seed(5);
    for (int i = 0; i < 200; i++) {
        first.push_back(Random::Range(-3, 3));
        EXPECT_GE(first.back(), -3);
        EXPECT_LT(first.back(), 3);
    }
    Random::Seed(5);
    for (const int one : first) EXPECT_EQ(Random::Range(-3, 3), one);
    // An empty or reversed range gives its first bound.
    EXPECT_EQ(Random::Range(4, 4), 4);
    EXPECT_EQ(Random::Range(4, 1), 4);
    EXPECT_EQ(Random::Range(2.0f, 2.0f), 2.0f);
}

TEST(ProfilerRecorder, CountsEachFrameAlone) {
    Application application;
    const Subscription ui = Screen::AddLayer(Layer::Ui, [](Canvas& canvas) {
        canvas.Fill({0, 0, 9, 9}, Color::White());
    });
    std::optional<ProfilerRecorder> triangles;
    const Subscription start = Loop::On(Phase::Update, [&] {
        if (!triangles) triangles.emplace("Triangles Count"); // in the middle of a frame
    });
    for (int frame = 0; frame < 3; frame++) {
        application.Step();
        // The recorder is made during the first frame, so that one has no full count. A filled
        // rectangle is two triangles, and a running total would keep growing instead of staying at
        // 2.
        if (frame > 0) EXPECT_EQ(triangles->LastValue(), 2) << frame;
    }
}

} // namespace
