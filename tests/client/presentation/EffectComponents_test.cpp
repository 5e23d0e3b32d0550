/*
 * Checks small effect behaviours one at a time, without a battle. Objects are built from template
 * text or in code, the application is stepped in tenths of a second, and the resulting place,
 * direction or fill is compared with a value worked out by hand.
 */
#include "client/presentation/effects/CountdownEffect.h"
#include "client/presentation/effects/LineEffect.h"
#include "client/presentation/effects/Movement.h"
#include "client/presentation/models/GhostShadow.h"
#include "platform/Application.h"
#include "platform/render/LineRenderer.h"
#include "platform/render/SpriteRenderer.h"
#include "platform/scene/Template.h"

#include <gtest/gtest.h>

namespace client {
namespace {

class EffectComponentsTest : public testing::Test {
protected:
    static SceneObject& Create(std::string_view json) { return Template::Parse(json, "Effect")->Instantiate(); }
    // The count is in steps of 0.1 seconds, so Run(10) plays one second.
    void Run(int tenths) {
        while (tenths-- > 0) application.Step(0.1);
    }
    // Returns the actual place with a failure, as a bare distance would not tell which axis is
    // off.
    static testing::AssertionResult IsAt(Vector3 place, Vector3 expected) {
        if (Vector3::Distance(place, expected) < 0.01f) return testing::AssertionSuccess();
        return testing::AssertionFailure() << place.x << ", " << place.y << ", " << place.z;
    }

    Application application;
};

// After one second the time is halfway between the keys at 0.5 and 1.5, so y is halfway from 0 to
// 4. Past the last key the object stays there.
TEST_F(EffectComponentsTest, AutoTransformFollowsItsKeysAndIgnoresIncompleteOnes) {
    const Transform& moving =
        Create(R"({"Behaviours": [{"Type": "AutoTransform", "Times": [0.5, 1.5], "IsPosition": true,
        "Positions": [{"x": 1}, {"x": 1, "y": 4}]}]})")
            .GetTransform();
    // One rotation for two times makes the whole behaviour invalid, so even its complete positions
    // must not be applied.
    const Transform& broken =
        Create(R"({"Behaviours": [{"Type": "AutoTransform", "Times": [0.5, 1.5], "IsPosition": true,
        "Positions": [{"x": 1}, {"x": 2}], "IsRotation": true, "Rotations": [{"y": 90}]}]})")
            .GetTransform();
    Run(10);
    EXPECT_TRUE(IsAt(moving.Position(), {1, 2, 0}));
    Run(10);
    EXPECT_TRUE(IsAt(moving.Position(), {1, 4, 0}));
    EXPECT_TRUE(IsAt(broken.Position(), {}));
}

TEST_F(EffectComponentsTest, AutoRotationTurnsOncePerCycleAndStandsStillWithoutOne) {
    const Transform& turning = Create(R"({"Behaviours": [{"Type": "AutoRotation", "CycleTime": 2}]})").GetTransform();
    const Transform& still = Create(R"({"Behaviours": [{"Type": "AutoRotation"}]})").GetTransform();
    Run(5);
    // Half a second of a two-second cycle is a quarter turn, and the turn goes towards negative x.
    EXPECT_TRUE(IsAt(turning.Forward(), {-1, 0, 0}));
    EXPECT_TRUE(IsAt(still.Forward(), {0, 0, 1}));
}

TEST_F(EffectComponentsTest, AThrowFollowsItsArcAndArrivesOnce) {
    SceneObject& stone = SceneObject::Create("Stone");
    FixedTimeProjectileMovement& movement = stone.Add<FixedTimeProjectileMovement>();
    int arrivals = 0;
    movement.onComplete = [&] { arrivals++; };
    movement.GoByTime({2, 0, 0}, 1);
    Run(5);
    // Halfway through a one-second throw the height is 9.8 / 8 = 1.225.
    EXPECT_TRUE(IsAt(stone.GetTransform().Position(), {1, 1.225f, 0}));
    // Plays on past the arrival, to show that onComplete isn't called again in later steps.
    Run(10);
    EXPECT_EQ(arrivals, 1);

    // Starts where the first throw ended, at (2, 0, 0). With a gravity of 16, rising by 2 takes
    // sqrt(2 * 2 / 16) = 0.5 seconds, and half the way along z is 3.
    movement.GoByHeight({2, 0, 6}, 2, -16); // rises for half a second
    Run(5);
    EXPECT_TRUE(IsAt(stone.GetTransform().Position(), {2, 2, 3}));
    // Replaces a throw that is still in the air. A duration of zero must put the object at its
    // target in the next step.
    movement.GoByTime({7, 0, 7}, 0);
    Run(1);
    EXPECT_TRUE(IsAt(stone.GetTransform().Position(), {7, 0, 7}));
}

TEST_F(EffectComponentsTest, ABeamIsStretchedAndACountdownFills) {
    SceneObject& effect =
        Create(R"({"Behaviours": [{"Type": "LineEffect", "line": "Body", "end": "Tip"}, {"Type": "LineRenderer"},
        {"Type": "CountdownEffect", "filledImage": "Tip"}],
        "Children": [{"Name": "Body"}, {"Name": "Tip", "Behaviours": [{"Type": "SpriteRenderer"}]}]})");
    effect.Get<LineEffect>()->SetLine({1, 0, 0}, {21, 0, 0});
    // The line is 20 long and the body's local length of 10 must cover it, so the body is
    // stretched to twice its length along z.
    EXPECT_TRUE(IsAt(effect.FindChild("Body")->GetTransform().TransformPoint({0, 0, 10}), {21, 0, 0}));
    EXPECT_TRUE(IsAt(effect.Get<LineRenderer>()->Points.at(1), {2, 0, 0}));

    effect.Get<CountdownEffect>()->Play(2);
    Run(5);
    EXPECT_NEAR(effect.GetBelow<SpriteRenderer>()->FillAmount, 0.25, 1e-4);
    // 2.5 seconds have now passed of a countdown of 2, so the fill must stop at 1.
    Run(20);
    EXPECT_EQ(effect.GetBelow<SpriteRenderer>()->FillAmount, 1);

    effect.Get<LineEffect>()->Play({}, {});
    Run(2);
    EXPECT_FALSE(effect.IsActive());
}

} // namespace
} // namespace client
