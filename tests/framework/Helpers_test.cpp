// Tasks, player codes, and log output for developers.
#include "base/Logger.h"
#include "base/OwnerScope.h"
#include "battle/shell/ShowTypes.h"
#include "framework/EngineLogCapture.h"
#include "framework/common/CommonTools.h"
#include "framework/common/DeepProfiler.h"
#include "framework/common/Dumper.h"
#include "framework/common/EngineExtension.h"
#include "framework/common/EngineTask.h"
#include "framework/common/FollowTarget.h"
#include "framework/common/Geometry.h"
#include "framework/common/PlayerCode.h"
#include "framework/common/SelfDestruct.h"
#include "platform/Application.h"
#include "platform/scene/Camera.h"

#include <gtest/gtest.h>

namespace framework {
namespace {

using base::Routine;
using base::Wait;

// Adds waits + 1 steps in all, one before each wait and one at the end. It writes through the
// reference, so steps must outlive the routine.
Routine Count(int& steps, int waits) {
    for (int i = 0; i < waits; i++) {
        steps++;
        co_yield Wait::NextFrame();
    }
    steps++;
}

struct TaskTest : testing::Test {
    // Ends the tasks while steps, ends and the application still exist, since members are
    // destroyed only after this body.
    ~TaskTest() override { TaskManager::Release(); }
    platform::Application application;
    int steps = 0;
    std::string ends;
    base::Ref<EngineTask> Run(int waits, base::Object* owner = nullptr) {
        // Passing false keeps the task from starting in its constructor, so the handler is in
        // place before the first step. Finished then adds "m" for a manual end or "e" for a
        // routine that ran out.
        auto task = base::Make<EngineTask>(Count(steps, waits), false, owner);
        task->Finished.Add([this](bool manual) { ends += manual ? "m" : "e"; });
        task->Start();
        return task;
    }
};

TEST_F(TaskTest, RunsAFrameAtATimeWaitsAndStops) {
    auto task = Run(3);
    // Start runs the routine up to its first wait, without a frame in between.
    EXPECT_EQ(steps, 1);
    for (int i = 0; i < 2; i++) application.Step();
    EXPECT_EQ(steps, 3);
    task->Pause();
    for (int i = 0; i < 5; i++) application.Step();
    EXPECT_EQ(steps, 3);
    task->Unpause();
    bool isCompleted = false;
    base::OwnerScope scope;
    // The lambda captures nothing and takes parameters instead: a coroutine's parameters live in
    // its frame, while captures would die with the temporary lambda. The second await checks that
    // a task already completed doesn't block.
    scope.Run([](base::Ref<EngineTask> task, bool& isCompleted) -> base::Task<> {
        co_await task->Completed();
        co_await task->Completed();
        isCompleted = true;
    }(task, isCompleted));
    EXPECT_FALSE(isCompleted);
    application.Step();
    EXPECT_TRUE(isCompleted);
    EXPECT_EQ(steps, 4);
    EXPECT_EQ(ends, "e");

    task = Run(9);
    // Stop takes effect with the next frame: Finished is raised then, and steps stays at the 5
    // reached by starting.
    task->Stop();
    EXPECT_EQ(ends, "e");
    application.Step();
    EXPECT_EQ(ends, "em");
    EXPECT_EQ(steps, 5);
}

TEST_F(TaskTest, GoesOnWithoutItsHandleButNotWithoutItsOwner) {
    const EngineLogCapture log;
    struct Owner : base::Object {};
    auto owner = base::Make<Owner>();
    // The returned handle is dropped at once, so the manager alone has to keep the task going.
    Run(2);
    Run(50, owner);
    application.Step();
    EXPECT_EQ(steps, 4);
    // The owned task ends with its owner and takes no further step; the other one takes its last,
    // from 4 to 5. Losing the owner doesn't raise Finished, so ends holds a single "e".
    owner = nullptr;
    for (int i = 0; i < 5; i++) application.Step();
    EXPECT_EQ(steps, 5);
    EXPECT_EQ(ends, "e");

    TaskGroup group;
    group.AddTask(Run(1));
    // A task that throws counts as finished for its group, and its exception becomes one line in
    // the log instead of leaving Step.
    group.AddTask(base::Make<EngineTask>(
        []() -> Routine {
            co_yield Wait::NextFrame();
            throw base::InvalidOperationException("broken");
        }(),
        true));
    EXPECT_FALSE(group.IsFinished());
    application.Step();
    EXPECT_TRUE(group.IsFinished());
    EXPECT_EQ(log.lines, std::vector<std::string>{"A task failed: InvalidOperationException: broken"});
}

TEST_F(TaskTest, StartsAgainAtOnceAfterAStop) {
    const auto task = base::Make<EngineTask>(
        [](int& steps) -> Routine {
            // Resuming adds a step and waits another 10 s, so a restart shows as one step and
            // extra runners would show as too many.
            for (;; steps++) co_yield Wait::Seconds(10);
        }(steps),
        true);
    for (int restarts = 1; restarts <= 3; restarts++) {
        // Stop and Start fall into the same frame, so the new start must not be undone by the
        // pending stop. The restart also cuts the old wait short: steps grows after 0.1 s and not
        // after 10.
        task->Stop();
        task->Start();
        application.Step(0.1);
        EXPECT_EQ(steps, restarts);
        EXPECT_TRUE(task->Running());
    }
    // 11 s pass, enough for a single wait of 10 s, so steps goes from 3 to 4. A runner left over
    // from a restart would push the routine further.
    for (int i = 0; i < 110; i++) application.Step(0.1);
    EXPECT_EQ(steps, 4) << "one wrapper runs it";
}

TEST_F(TaskTest, ReportsEveryEarlyEnd) {
    const EngineLogCapture log;
    struct Owner : base::Object {};
    auto owner = base::Make<Owner>();
    bool isResumed = false;
    base::OwnerScope scope;
    // Whoever awaits a task must be resumed even if the task ends because its owner died, or the
    // waiting coroutine would hang for ever.
    scope.Run([](base::Ref<EngineTask> task, bool& isResumed) -> base::Task<> {
        co_await task->Completed();
        isResumed = true;
    }(Run(50, owner), isResumed));
    owner = nullptr;
    const auto failing = base::Make<EngineTask>(
        []() -> Routine {
            co_yield Wait::NextFrame();
            throw base::InvalidOperationException("broken");
        }(),
        true);
    // A routine that throws reports a manual end, so "e" stands only for one that ran to its end.
    failing->Finished.Add([this](bool manual) { ends += manual ? "m" : "e"; });
    application.Step();
    EXPECT_TRUE(isResumed);
    EXPECT_EQ(ends, "m");

    const auto hosted = Run(50);
    // Releasing the manager ends its tasks without raising Finished, hence no second "m".
    TaskManager::Release();
    application.Step();
    EXPECT_FALSE(hosted->Running());
    EXPECT_EQ(ends, "m");
}

TEST_F(TaskTest, JoinsRoutines) {
    RoutineJoin join(TaskManager::Instance());
    join.StartSubtask(Count(steps, 1));
    // The wait also covers subtasks started after it was made. After two frames the first routine
    // is through and the second still has a step to go; together they take 2 + 4 = 6 steps.
    const auto all = join.WaitForAll();
    join.StartSubtask(Count(steps, 3));
    for (int i = 0; i < 2; i++) application.Step();
    EXPECT_FALSE(all->IsDone());
    for (int i = 0; i < 2; i++) application.Step();
    EXPECT_TRUE(all->IsDone());
    EXPECT_EQ(steps, 6);
    // A join without subtasks is done at once, so waiting for nothing doesn't cost a frame.
    EXPECT_TRUE(RoutineJoin(TaskManager::Instance()).WaitForAll()->IsDone());
}

TEST(PlayerCode, ReadsBackAsTheIdAndRefusesWhatIsNone) {
    EXPECT_EQ(LongToBase32(0).size(), 1u);
    // Read backwards, 32 is 23 and fits into one digit of base 32, while 33 stays 33 and needs
    // two.
    EXPECT_EQ(LongToBase32(32).size(), 1u);
    EXPECT_EQ(LongToBase32(33).size(), 2u);
    int64_t id = 0;
    // The list has ids that end in zeros, which plain reversing would lose, and
    // 9123456789012345679, whose reverse is larger than INT64_MAX. Each must come back unchanged,
    // even from a code typed in small letters.
    for (const int64_t one :
         {int64_t{12}, int64_t{33}, int64_t{10}, int64_t{1200}, int64_t{10100}, int64_t{100000000007},
          int64_t{9000000000000000000}, int64_t{9123456789012345679}, INT64_MAX}) {
        std::string code = LongToBase32(one);
        for (char& letter : code) letter = static_cast<char>(std::tolower(letter));
        EXPECT_TRUE(Base32ToLong(code, id)) << code;
        EXPECT_EQ(id, one);
    }
    // Thirteen letters of 5 bits make 65 bits, more than an int64_t holds, so a long code must be
    // refused instead of wrapping round to some other player's id.
    for (const char* text : {"", "0", "!", "甲", "ZZZZZZZZZZZZZ", "ABCDEFGHABCDEFGH"})
        EXPECT_FALSE(Base32ToLong(text, id)) << text;
    EXPECT_EQ(LongToBase32(-1), "");
    // Codes of ids without zeros are those that players have always had.
    EXPECT_EQ(LongToBase32(10000123), "TWBPV");
    const std::vector<int64_t> found = PlayersWithCode(LongToBase32(12)); // the old code of 120 and 1200 too
    EXPECT_EQ(std::vector(found.begin(), found.begin() + 3), (std::vector<int64_t>{12, 120, 1200}));
    // An id that ends in zeros now has a code of its own, which leads to no other player.
    EXPECT_EQ(PlayersWithCode(LongToBase32(1200)), std::vector<int64_t>{1200});
    EXPECT_EQ(PlayersWithCode("10120"), std::vector<int64_t>{10120}) << "the number that the settings show";
    EXPECT_TRUE(PlayersWithCode("0").empty());
    EXPECT_EQ(ReverseInt64(1230), 321);
    // Reversed this would be 9900000000000000001, which is beyond INT64_MAX, so it throws instead
    // of overflowing.
    EXPECT_THROW(ReverseInt64(1000000000000000099), base::ArgumentException);
    // Reversing goes by characters and not by bytes, or the three bytes of the middle one would be
    // torn apart.
    EXPECT_EQ(Reverse("a甲b"), "b甲a");
}

enum class Community : int32_t { Forum, Chat, Video };
base::EnumValues DescribeEnum(Community) {
    static constexpr base::EnumValue values[] = {{"Forum", 0, "the forum"}, {"Chat", 1}, {"Video", 2, ""}};
    return values;
}

TEST(CommonTools, DescribeAndJoin) {
    EXPECT_EQ(GetDescription(Community::Forum), "the forum");
    EXPECT_EQ(GetDescription(Community::Video), "Video");
    EXPECT_THROW(GetDescription(Community{7}), base::KeyNotFoundException);
    // Starts with another value than the one expected, so the match is seen to write its result.
    Community community = Community::Video;
    EXPECT_TRUE(GetEnum("the forum", community));
    EXPECT_EQ(community, Community::Forum);
    // Names are compared with their case: the value is called Chat.
    EXPECT_FALSE(GetEnum("chat", community));
    EXPECT_EQ(ContactString(std::vector<std::string>{"", "a", "", "b"}, ","), "a,,b");
    EXPECT_EQ(ContactString(std::vector{1, 2}, "+", [](int one) { return std::string(static_cast<size_t>(one), 'x'); }),
              "x+xx");
    EXPECT_EQ(RandomPick(std::vector{5}), 5);
    EXPECT_THROW(RandomPick(std::vector<int>()), base::ArgumentOutOfRangeException);
}

TEST(EngineExtension, Converts) {
    // Angles run from 0 up to 360 degrees, so straight down is 270 and not -90. The zero vector
    // has no direction and gives 0.
    EXPECT_FLOAT_EQ(Angle({0, -1}), 270);
    EXPECT_FLOAT_EQ(Angle({-1, 0}), 180);
    EXPECT_FLOAT_EQ(Angle({1, -1}), 315);
    EXPECT_FLOAT_EQ(Angle({}), 0);
    EXPECT_EQ(Restrict(platform::Vector2{3, 4}, 10), (platform::Vector2{3, 4}));
    // The length of 5 is cut to 2.5 by halving both parts, which keeps the direction.
    EXPECT_EQ(Restrict(platform::Vector2{3, 4}, 2.5f), (platform::Vector2{1.5f, 2}));
    EXPECT_EQ(SetExtensionName("a/b.txt", "json"), "a/b.json");
    EXPECT_EQ(SetExtensionName("a/b", "json"), "a/b.json");
    EXPECT_EQ(ColorToHexRGBA(HexToColorRGBA(0x12345678)), 0x12345678u);
    // The lowest byte is the alpha: 0.5 * 255 = 127.5 is rounded up to 128, which is 0x80.
    EXPECT_EQ(ColorToHexRGBA(SetAlpha(HexToColorRGBA(0x12345678), 0.5f)), 0x12345680u);
}

struct Inner {
    Community Where = Community::Chat;
    // Looks like a placeholder on purpose of the check below: the dump must write it out unchanged
    // and not treat it as a format.
    std::string Text = "{0}";
    BASE_RECORD(Inner, Where, Text)
};
struct Outer {
    int32_t Count = 3;
    std::vector<Inner> List = {{}};
    std::vector<std::string> Names = {"a"};
    BASE_RECORD(Outer, Count, List, Names)
};

TEST(Dumper, WritesFieldsIndentedAndNotForEver) {
    EXPECT_EQ(Dumper::Dump(Outer(), true),
              "Outer\n    Count : 3\n    List{\n        [0] : {\n            Where : Chat\n            Text : {0}\n"
              "        }\n    }\n    Names{\n        [0] : a\n    }\n}");
    Outer large;
    // The words alone make 400000 characters, so the dump has to cut itself off and say so at its
    // end.
    large.Names.assign(100000, "long");
    const std::string text = Dumper::Dump(large, false);
    EXPECT_TRUE(text.ends_with("...to long..."));
    EXPECT_LT(text.size(), 17000u);
}

TEST(DeepProfiler, ReportsTheTreeAndWhatCostsMost) {
    static double now = 0;
    const EngineLogCapture log;
    ThreadLocalDeepProfiler profiler([] { return now; });
    const auto section = [&](
                             const char* label, double milliseconds, const std::function<void()>& inner = [] {}) {
        // The clock moves on after the inner sections, so milliseconds is the section's own time
        // and the inner times come on top in its total.
        profiler.Start(label);
        inner();
        now += milliseconds;
        profiler.End();
    };
    // Two runs of B under the same parent merge into one line of 2 + 3 = 5 ms, and A totals 1 + 5
    // + 0.5 = 6.5 ms. The second list is sorted by own time, so B stands before A.
    section("A", 1, [&] {
        section("B", 2);
        section("C", 0.5);
        section("B", 3);
    });
    // An End without a Start only logs a line.
    profiler.End();
    EXPECT_EQ(log.lines[0],
              "性能分析\n--- 主线程 ---\n"
              " 6.5000ms (自身消耗: 1.0000 ms) A\n"
              " - 5.0000ms (自身消耗: 5.0000 ms) 2x B\n"
              " - 0.5000ms (自身消耗: 0.5000 ms) C\n"
              "\n\n热点分析\n----------------------------------------\n"
              "2x B -> 5.0000 ms (总计 (w/children): 5.0000 ms)\n"
              "1x A -> 1.0000 ms (总计 (w/children): 6.5000 ms)\n"
              "1x C -> 0.5000 ms (总计 (w/children): 0.5000 ms)\n");
    EXPECT_EQ(log.lines[1], "没有需要停止的性能分析");
}

TEST(FollowTarget, MovesWhenItsTargetDoes) {
    platform::Application application;
    auto& target = platform::SceneObject::Create("target");
    auto& object = platform::SceneObject::Create("object");
    auto& follow = object.Add<FollowTarget>();
    target.GetTransform().SetPosition({10, 0, 0});
    follow.Follow(&target, true, {0, 1, 0});
    EXPECT_EQ(object.GetTransform().Position(), (platform::Vector3{10, 1, 0}));
    // Moves the follower away while its target rests. It stays there for the next frame, as it is
    // placed anew only when the target has moved.
    object.GetTransform().SetPosition({});
    application.Step();
    EXPECT_EQ(object.GetTransform().Position(), platform::Vector3());
    target.GetTransform().SetPosition({20, 0, 0});
    application.Step();
    EXPECT_EQ(object.GetTransform().Position(), (platform::Vector3{20, 1, 0}));
    // The follower outlives its target, and the next frame must cope with that.
    target.Destroy();
    application.Step();
}

TEST(Geometry, CoversItsRangeAndNothingElse) {
    platform::Application application({.width = 200, .height = 200});
    auto& camera = platform::SceneObject::Create("eye").Add<platform::Camera>();
    camera.settings = {.IsOrthographic = true, .Background = 0};
    camera.GetTransform().SetPosition({0, 10, 0});
    camera.GetTransform().SetLocalEuler({90, 0, 0});
    // Tests five points: the centre, 1 and 3 ahead, 3 to the right, and 3 behind.
    const auto covered = [&](battle::GeometryShape shape, const Geometry::Desc& desc) {
        Geometry& range = Geometry::Create(shape, desc);
        const auto picture = camera.Capture(200, 200);
        // The range would otherwise show up in the pictures of the shapes that follow.
        range.Owner().SetActive(false);
        std::string marks;
        // A unit is 20 pixels, so 3 ahead is 60 rows up. The first point lies 3 pixels behind the
        // middle, which matters for shapes with an angle.
        for (const auto& [x, y] : {std::pair(100, 103), {101, 80}, {101, 40}, {160, 101}, {101, 160}})
            marks += picture->Row(y)[x].r > 50 ? '#' : '.';
        return marks;
    };
    using enum battle::GeometryShape;
    // The sizes are full widths around the centre: 4 to each side covers the point at 3, and 1.5
    // ahead covers 1 but not 3.
    EXPECT_EQ(covered(Cube, {.size = {8, 0, 3}}), "##.#.");
    EXPECT_EQ(covered(Circle, {.outRadius = 4}), "#####");
    EXPECT_EQ(covered(Circle, {.outRadius = 4, .inRadius = 2}), "..###");
    // The sector opens 135 degrees to each side of straight ahead. The gap of 90 degrees behind
    // takes in the last point and also the first, which lies just behind the centre.
    EXPECT_EQ(covered(Circle, {.outRadius = 4, .angle = 270}), ".###.");
    // With 75 degrees to each side the point on the right, at 90, drops out, and the hole removes
    // the two near ones.
    EXPECT_EQ(covered(Circle, {.outRadius = 4, .inRadius = 2, .angle = 150}), "..#..");
}

TEST(SelfDestruct, EndsObjectsInTime) {
    platform::Application application;
    const base::WeakRef<platform::SceneObject> gone = &platform::SceneObject::Create("gone");
    auto& hidden = platform::SceneObject::Create("hidden");
    auto& disabled = platform::SceneObject::Create("disabled");
    SelfDestruct::YiKu(*gone.Get(), 1);
    // With true the object is only switched off and still exists afterwards, whereas the one above
    // is destroyed and empties its weak reference.
    SelfDestruct::YiKu(hidden, 1, true);
    SelfDisable::Go(disabled, 5);
    // The later call replaces the 5 s, so the object is already inactive after 1.1 s.
    SelfDisable::Go(disabled, 1);
    application.Step(0.9);
    EXPECT_TRUE(gone && hidden.IsActive() && disabled.IsActive());
    application.Step(0.2);
    application.Step(0);
    EXPECT_FALSE(gone || hidden.IsActive() || disabled.IsActive());
}

} // namespace
} // namespace framework
