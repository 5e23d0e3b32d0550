/*
 * Steps an application in small or very long frames and checks where tweens stand and which
 * callbacks have run. The fixture's Go moves the time, Into makes a setter that writes to a local
 * variable, and countDone counts completions. Since tweens hold references to those locals, a test
 * has to keep them alive for as long as it steps.
 */
#include "platform/tween/Tween.h"

#include "base/EngineLog.h"
#include "platform/Application.h"
#include "platform/time/TimeScale.h"
#include "platform/tween/Curve.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace platform;
using testing::ElementsAre;

namespace {

struct Owner : base::Object {};

struct TweenTest : testing::Test {
    // The 0.5 rounds to the nearest number of steps. Without it Go(0.3) would make two steps, as
    // 0.3 / 0.1 comes out just below 3 in floating point.
    void Go(double seconds, double each = 0.1) {
        for (int i = 0; i < static_cast<int>(seconds / each + 0.5); i++) application.Step(each);
    }
    std::function<void(float)> Into(float& value) {
        return [&value](float next) { value = next; };
    }
    Application application;
    int done = 0;
    Action countDone = [this] { done++; };
};

TEST_F(TweenTest, EndsExactlyAndOnce) {
    float value = -1;
    Tween::Value(2.0f, 4.0f, 1, Into(value)).OnDone(countDone);
    // Creating a tween doesn't call its setter, so the value is untouched until the first frame.
    EXPECT_EQ(value, -1);
    Go(0.5);
    // Halfway the share is 1 - 0.5 * 0.5 = 0.75, and 2 + 0.75 * 2 = 3.5.
    EXPECT_NEAR(value, 3.5, 1e-4); // quadratic, slowing down
    Go(0.5);
    EXPECT_EQ(value, 4);
    EXPECT_EQ(done, 1);
    Go(1);
    EXPECT_EQ(done, 1);

    float none = -1; // length 0: runs its last step in the next frame
    Tween::Value(0.0f, 7.0f, 0, Into(none)).OnDone(countDone);
    EXPECT_EQ(none, -1);
    Go(0.1);
    EXPECT_EQ(none, 7);
    EXPECT_EQ(done, 2);
}

TEST_F(TweenTest, FollowsItsClockAndItsOwner) {
    float game = 0;
    float ui = 0;
    float bound = 0;
    auto owner = base::Make<Owner>();
    TimeScale::SetPaused("menu", true);
    Tween::Value(0.0f, 1.0f, 1, Into(game));
    Tween::Value(0.0f, 1.0f, 1, Into(ui)).SetUnscaled().SetDelay(0.5f);
    Tween::Value(0.0f, 1.0f, 1, Into(bound)).SetUnscaled().SetEase(Ease::Linear).BindTo(owner).OnDone(countDone);
    Go(0.5);
    // Drops the last reference to the owner. The bound tween stops at 0.5 where it stands and
    // doesn't report completion.
    owner = nullptr;
    Go(1);
    EXPECT_EQ(game, 0);
    // A delay of 0.5 s and a length of 1 s end exactly at the 1.5 s stepped so far.
    EXPECT_EQ(ui, 1);
    EXPECT_NEAR(bound, 0.5, 1e-4);
    EXPECT_EQ(done, 0);
}

TEST_F(TweenTest, KillStopsInPlaceOrAtTheEnd) {
    float value = 0;
    const Ref<Tween> plain = &Tween::Value(0.0f, 1.0f, 1, Into(value)).SetEase(Ease::Linear).OnDone(countDone);
    Go(0.3);
    EXPECT_NEAR(plain->Current(), 0.3, 1e-4);
    plain->Kill();
    Go(1);
    EXPECT_NEAR(value, 0.3, 1e-4);
    EXPECT_EQ(done, 0);

    auto owner = base::Make<Owner>();
    Tween::Value(0.0f, 1.0f, 1, Into(value)).BindTo(owner).OnDone(countDone);
    // With true the tweens jump to their end value and complete, unlike the plain Kill above.
    Tween::KillAllOf(owner, true);
    EXPECT_EQ(value, 1);
    EXPECT_EQ(done, 1);

    // Killing a tween from its own callbacks.
    Ref<Tween> itself = &Tween::Run(1, [&itself](float) { itself->Kill(); });
    // This completion isn't counted, as the tween kills itself in its first step. The count
    // therefore still stands at 1 when the next tween starts.
    itself->OnDone(countDone);
    Ref<Tween> again = &Tween::Run(0.2f, nullptr);
    again->OnDone([this, &again] {
        // Three runs of 0.2 s raise the count from 1 to 4. The last one doesn't restart, so the
        // chain ends well within the 2 s.
        if (++done < 4) again->Restart();
    });
    Go(2);
    EXPECT_EQ(done, 4);
}

TEST_F(TweenTest, LoopsAndSequencesMissNothingInALongFrame) {
    std::vector<std::string> log;
    const auto note = [&log](const char* what) { return [&log, what] { log.push_back(what); }; };
    // Join starts its tween together with the one appended before it, so "faded" comes at 0.5 s,
    // while "rise" runs to 1 s and "fall" from 1 s to 2 s.
    Sequence::Make()
        .Append(Tween::Run(1, nullptr).OnStart(note("rise")).OnDone(note("risen")))
        .Join(Tween::Run(0.5f, nullptr).OnDone(note("faded")))
        .Append(Tween::Run(1, nullptr).OnStart(note("fall")).OnDone(note("fallen")))
        .OnDone(note("end"));
    Go(0.6);
    EXPECT_THAT(log, ElementsAre("rise", "faded"));
    // One frame passes three events and the end of the sequence, which must still be reported in
    // the order of time.
    application.Step(10);
    EXPECT_THAT(log, ElementsAre("rise", "faded", "risen", "fall", "fallen", "end"));

    log.clear();
    // -1 repeats without end; 2.5 s hold two full passes.
    Sequence::Make().Append(Tween::Run(1, nullptr).OnDone(note("tick"))).SetLoops(-1);
    Go(2.5);
    EXPECT_THAT(log, ElementsAre("tick", "tick"));

    float value = 0;
    Tween::Value(0.0f, 1.0f, 1, Into(value)).SetEase(Ease::Linear).SetLoops(3).OnDone(countDone);
    Go(2.5);
    // The third pass is half done. Completion is reported after the last pass, not after each.
    EXPECT_NEAR(value, 0.5, 1e-3);
    EXPECT_EQ(done, 0);
    Go(0.5);
    EXPECT_EQ(value, 1);
    EXPECT_EQ(done, 1);
}

TEST_F(TweenTest, AFailingStepEndsItsTweenOnly) {
    base::EngineLog::SetQuiet(true);
    int calls = 0;
    float value = 0;
    Tween::Run(1, [&calls](float) {
        calls++;
        throw std::runtime_error("broken");
    });
    Tween::Value(0.0f, 1.0f, 1, Into(value));
    // Ten steps follow, but the throwing callback is called just once, and the tween beside it
    // reaches its end.
    Go(1);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(value, 1);
    base::EngineLog::SetQuiet(false);
}

TEST(Ease, AllRunFromStartToEnd) {
    // Counts through the enum up to InOutBounce, so an ease added after that one isn't covered
    // until this bound moves.
    for (int i = 0; i <= static_cast<int>(Ease::InOutBounce); i++) {
        const auto ease = static_cast<Ease>(i);
        EXPECT_NEAR(Eased(ease, 1e-6f), 0, 2e-3) << i;
        EXPECT_NEAR(Eased(ease, 0.999999f), 1, 2e-3) << i;
        float before = 0;
        for (float t = 0; t < 1; t += 0.01f) { // the curve is continuous
            EXPECT_LT(std::abs(Eased(ease, t) - before), 0.2f) << i << " at " << t;
            before = Eased(ease, t);
        }
    }
    // The first half is 4 * t^3, and 4 * 0.25^3 = 0.0625.
    EXPECT_NEAR(Eased(Ease::InOutCubic, 0.25f), 0.0625, 1e-6);
}

TEST(Curve, IsLevelOutsideItsKeys) {
    const Curve curve{{{0.2f, 1}, {0.6f, 3}}};
    EXPECT_EQ(curve.Evaluate(0), 1);
    // 0.4 lies midway between the keys at 0.2 and 0.6, so the value is midway between 1 and 3.
    EXPECT_NEAR(curve.Evaluate(0.4f), 2, 1e-6);
    EXPECT_EQ(curve.Evaluate(9), 3);
    EXPECT_EQ(Curve().Evaluate(0.5f), 0);
}

} // namespace
