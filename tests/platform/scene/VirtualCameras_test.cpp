/*
 * Steps an application by hand and checks where a CameraBrain ends up while virtual cameras, an
 * impulse and a timeline act on it. The cameras differ only in x, so one number tells which of
 * them, or what mixture of two, is shown. Run advances the frame first and updates the brain after
 * it. Time carries over between calls within a test, so an expected value depends on the calls
 * before it.
 */
#include "platform/Application.h"
#include "platform/scene/Camera.h"
#include "platform/scene/CameraBrain.h"
#include "platform/scene/CameraImpulse.h"
#include "platform/scene/Template.h"
#include "platform/scene/Timeline.h"

#include <gtest/gtest.h>

namespace platform {
namespace {

class VirtualCamerasTest : public testing::Test {
protected:
    static VirtualCamera& AddCamera(float x) {
        SceneObject& object = SceneObject::Create("Virtual");
        object.GetTransform().SetPosition({x, 0, 0});
        return object.Add<VirtualCamera>();
    }
    // Returns the camera's x after that many tenths of a second.
    float Run(int tenths) {
        while (tenths-- > 0) {
            application.Step(0.1);
            brain.ManualUpdate();
        }
        return brain.GetTransform().Position().x;
    }

    Application application;
    CameraBrain& brain = SceneObject::Create("Main").Add<CameraBrain>();
};

TEST_F(VirtualCamerasTest, TheBrainBlendsToTheLatestCameraFromWhereItIs) {
    brain.DefaultBlend = {BlendStyle::Linear, 1};
    VirtualCamera& first = AddCamera(10);
    EXPECT_EQ(Run(1), 10);
    VirtualCamera& second = AddCamera(20);
    EXPECT_NEAR(Run(5), 15, 1e-3);
    second.SetEnabled(false);
    // The new blend starts at 15, where the brain is, and not at 20: half of the way to 10 is
    // 12.5.
    EXPECT_NEAR(Run(5), 12.5, 1e-3);
    first.Owner().Destroy();
    EXPECT_NEAR(Run(5), 12.5, 1e-3);
    second.SetEnabled(true);
    // Without the cut, a tenth of the blend from 12.5 to 20 would give only 13.25.
    brain.Cut();
    EXPECT_EQ(Run(1), 20);
}

TEST_F(VirtualCamerasTest, AnImpulseShakesWithinItsStrengthAndLeavesNoOffset) {
    AddCamera(10);
    CameraImpulse& impulse = brain.Owner().Add<CameraImpulse>();
    impulse.settings = {.FrequencyGain = 7, .SustainTime = 0.5f, .DecayTime = 0.5f};
    impulse.Generate(2);
    float widest = 0;
    for (int i = 0; i < 10; i++) widest = std::max(widest, std::abs(Run(1) - 10));
    EXPECT_GT(widest, 0.5);
    EXPECT_LE(widest, 2);
    // Sustain and decay last 1 s together, the ten steps above, so the eleventh must be exact
    // again.
    EXPECT_EQ(Run(1), 10);
}

TEST_F(VirtualCamerasTest, ATimelineTakesTheCameraAndGivesItBackAlsoWhenItIsCutShort) {
    AddCamera(10);
    SceneObject& show = Template::Parse(R"({"Behaviours": [{"Type": "TimelineDirector", "Tracks": [
        {"Clips": [{"Type": "CameraShot", "Start": 0.25, "Duration": 0.5, "Camera": "Shot"}]},
        {"Clips": [{"Type": "Activation", "Start": 0.25, "Duration": 1, "Object": "Prop"}]}]}],
        "Children": [{"Name": "Shot", "Active": false, "Position": [3, 0, 0], "Behaviours": [{"Type": "VirtualCamera"}]},
                     {"Name": "Prop", "Active": false}]})",
                                        "Show")
                            ->Instantiate();
    TimelineDirector& director = *show.Get<TimelineDirector>();
    director.Tracks()[0].Binding = &brain;
    const SceneObject& prop = *show.FindChild("Prop");
    EXPECT_EQ(Run(2), 10);
    EXPECT_EQ(Run(2), 3);
    EXPECT_EQ(Run(5), 10);
    // At about 0.9 s the shot (0.25 to 0.75) is over, but the prop's clip runs until 1.25.
    EXPECT_TRUE(prop.IsActiveSelf());
    Run(5);
    EXPECT_FALSE(director.IsPlaying());

    director.Play();
    EXPECT_EQ(Run(4), 3);
    // About 0.4 s into the second run both clips are active, so both have something to undo.
    show.SetActive(false);
    EXPECT_EQ(Run(1), 10);
    EXPECT_FALSE(prop.IsActiveSelf());
}

} // namespace
} // namespace platform
