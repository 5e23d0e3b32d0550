// Visible parts of the world: figures, cameras, raycasts, animators, templates.
#include "base/EngineLog.h"
#include "base/Files.h"
#include "platform/scene/Animator.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Figure.h"
#include "platform/scene/Particles.h"
#include "platform/scene/Raycast.h"
#include "platform/scene/Shape.h"
#include "platform/scene/Template.h"
#include "platform/screen/Screen.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>

using namespace platform;
using testing::ElementsAre;

namespace {

struct WorldTest : testing::Test {
    // The line of sight goes through the origin, so that point appears at the middle of the 540 by
    // 960 screen, at (270, 480). The tests that don't move the camera rely on this.
    WorldTest() {
        SceneObject& eye = SceneObject::Create("Main Camera");
        eye.SetTag("MainCamera");
        eye.GetTransform().SetPosition({0, 12, -8});
        eye.GetTransform().LookAt({0, 0, 0});
        camera = &eye.Add<Camera>();
    }
    SceneObject& Solid(ShapeKind kind, Vector3 position, Vector3 scale, uint32_t color) {
        SceneObject& object = SceneObject::Create("Solid");
        object.GetTransform().SetPosition(position);
        object.GetTransform().SetLocalScale(scale);
        object.Add<Shape>().settings = {kind, color};
        return object;
    }
    // Writes a picture only if the environment variable SHOTS names a folder, so an ordinary run
    // leaves no files behind.
    void Save(const char* name) {
        if (const char* folder = std::getenv("SHOTS"))
            base::WriteFile(std::string(folder) + "/" + name + ".png", Screen::Capture()->EncodePng());
    }
    // Members are initialized before the constructor's body runs, so the application already
    // exists when the camera object is created there.
    Application application{{.width = 540, .height = 960}};
    Camera* camera;
};

TEST_F(WorldTest, ScreenAndWorldAgree) {
    const Vector2 middle = camera->WorldToScreen({0, 0, 0});
    EXPECT_NEAR(middle.x, 270, 0.1);
    EXPECT_NEAR(middle.y, 480, 0.1);
    const Vector2 place = camera->WorldToScreen({1, 0, 2});
    EXPECT_GT(place.x, middle.x); // to the right, and further away is higher up
    EXPECT_GT(place.y, middle.y);
    // A point on the screen stands for a whole ray, and only the ground at y = 0 makes it a single
    // place again. The round trip works because (1, 0, 2) lies on that ground.
    const Vector3 back = camera->ScreenToGround(place);
    EXPECT_NEAR(back.x, 1, 1e-3);
    EXPECT_NEAR(back.z, 2, 1e-3);
    // The point is the eye moved by (0, 8, -8), while the camera looks along (0, -12, 8). It has
    // to land far off the screen, or things behind the camera would seem to be visible.
    EXPECT_LT(camera->WorldToScreen({0, 20, -16}).x, -1000); // behind
}

TEST_F(WorldTest, RaysMeetTheNearestFirstAndOnlyTheirLayers) {
    SceneObject& floor = Solid(ShapeKind::Floor, {}, {20, 1, 20}, 0x304050);
    SceneObject& ball = Solid(ShapeKind::Ball, {0, 1, 0}, {2, 2, 2}, 0xFF0000);
    ball.SetLayer(11);
    const Ray ray{{0, 10, 0}, {0, -1, 0}};
    const auto hits = RaycastAll(ray);
    // The ball's top is at y = 2, 8 away from the ray's start, and the floor is 10 away. The ball
    // must come first although the floor was created first.
    ASSERT_EQ(hits.size(), 2u);
    EXPECT_EQ(hits[0].object, &ball);
    EXPECT_NEAR(hits[0].point.y, 2, 1e-4);
    EXPECT_EQ(hits[1].object, &floor);
    // A reach of 9 lies between the two distances, so it still meets the ball but no longer the
    // floor.
    EXPECT_EQ(RaycastAll(ray, 9).size(), 1u);
    // The mask has one bit for each layer, and bit 11 lets only the ball through.
    EXPECT_EQ(RaycastAll(ray, 100, 1u << 11).size(), 1u);
    EXPECT_TRUE(RaycastAll({{0, 10, 0}, {0, 1, 0}}).empty());
}

TEST_F(WorldTest, TheNearHidesTheFar) {
    // The order of creation is no help here: the far blue ball comes before the near red one, and
    // the floor, which passes through the red ball's middle, comes last. Only a comparison of
    // depth leaves red at the origin.
    Solid(ShapeKind::Ball, {0, 0, 3}, {2, 2, 2}, 0x0000FF);
    Solid(ShapeKind::Ball, {0, 0, 0}, {2, 2, 2}, 0xFF0000);
    Solid(ShapeKind::Floor, {}, {20, 1, 20}, 0x00FF00);
    // WorldToScreen counts y upwards while the rows of a picture count downwards, hence the flip
    // before reading a pixel.
    const Vector2 at = Screen::Flip(camera->WorldToScreen({0, 0, 0}));
    const Color seen = Screen::Capture()->Row(static_cast<int>(at.y))[static_cast<int>(at.x)];
    EXPECT_GT(seen.r, 150);
    EXPECT_LT(seen.g, 20);
}

// To view them: SHOTS=/tmp build/dev/bin/test_platform --gtest_filter=WorldTest.EveryKind*
TEST_F(WorldTest, EveryKindOfFigureIsSeenInEveryState) {
    camera->GetTransform().SetPosition({0, 22, -14});
    camera->GetTransform().LookAt({0, 0, 1});
    Solid(ShapeKind::Floor, {0, 0, 1}, {11, 1, 16}, 0x3C5A4A);
    for (const float x : {-5.5f, 5.5f}) Solid(ShapeKind::Box, {x, 0.6f, 1}, {0.6f, 1.2f, 16}, 0x7A7F8C);
    const char* states[] = {"Idle", "Move", "Attack_01", "Hurt", "Dead"};
    const FigureKind kinds[] = {FigureKind::Hero, FigureKind::Monster, FigureKind::Boss, FigureKind::Keeper,
                                FigureKind::Pet};
    std::vector<SceneObject*> parade;
    for (int row = 0; row < 5; row++) {
        // The row chooses the kind and the column the state, so figure number i has kind i / 5 and
        // state i % 5. Number 13, for example, is the Boss in the state Hurt. The message of the
        // last check relies on this order.
        for (int column = 0; column < 5; column++) {
            SceneObject& object = SceneObject::Create("Figure");
            object.GetTransform().SetPosition(
                {static_cast<float>(column - 2) * 2, 0, static_cast<float>(row) * 2.5f - 4});
            object.GetTransform().SetEuler({0, static_cast<float>(column) * 72, 0});
            auto& figure = object.Add<Figure>();
            figure.settings = Figure::Named("Name" + std::to_string(row * 5 + column), kinds[row]);
            figure.settings.HasMark = column == 0;
            if (column == 1) figure.settings.Label = base::EnumName(kinds[row]);
            auto& animator = object.Add<Animator>();
            animator.SetController(AnimatorController::MakeOpen("Any"));
            animator.Play(states[column]);
            parade.push_back(&object);
        }
    }
    for (int i = 0; i < 12; i++) application.Step(1.0 / 60);
    Save("Parade");
    // A figure stays hidden once it has been checked. The two pictures of a round therefore differ
    // in just one figure, and those already checked can't cover the later ones.
    for (size_t i = 0; i < parade.size(); i++) {
        const auto with = Screen::Capture();
        parade[i]->SetActive(false);
        const auto without = Screen::Capture();
        int brighter = 0; // its shadow only darkens
        // Row(0) is indexed across the whole picture, which relies on the rows following each
        // other without a gap.
        for (int pixel = 0; pixel < with->Width() * with->Height(); pixel++)
            brighter += with->Row(0)[pixel].r > without->Row(0)[pixel].r + 20;
        EXPECT_GT(brighter, 200) << base::EnumName(kinds[i / 5]) << " " << states[i % 5];
    }
}

TEST_F(WorldTest, AMissingAnimationStateIsLoggedOnceAndTheCurrentOneGoesOn) {
    auto& animator = SceneObject::Create("Doll").Add<Animator>();
    animator.SetController(AnimatorController::Parse(R"({"Name": "Doll", "States": [{"Name": "Idle"}]})", "Doll"));
    std::vector<std::string> lines;
    const int listener = base::EngineLog::Listen(
        [&lines](const std::string& message, const std::string&, base::LogKind) { lines.push_back(message); });
    animator.Play("Jump");
    // The second request for Jump adds no line, even though it comes through another method, while
    // the new name Swim does.
    animator.CrossFade("Jump", 0.1f);
    animator.CrossFade("Swim", 0.1f);
    // The listener holds a reference to the local vector, so it has to be removed before the test
    // returns.
    base::EngineLog::Unlisten(listener);
    EXPECT_THAT(lines, ElementsAre(testing::HasSubstr("Doll has no state Jump"), testing::HasSubstr("Swim")));
    EXPECT_TRUE(animator.IsInState("Idle"));
}

TEST_F(WorldTest, AnimatorsKeepTimeAndFollowTheirRules) {
    auto& animator = SceneObject::Create("Doll").Add<Animator>();
    animator.Play("Idle"); // does nothing without a controller
    EXPECT_EQ(animator.CurrentState(), "");
    animator.SetController(AnimatorController::Parse(R"({
        "States": [{"Name": "Idle", "Seconds": 1, "IsLoop": true},
                   {"Name": "Move", "Seconds": 0.5, "IsLoop": true, "Events": [{"Time": 0.25, "Function": "Step"}]},
                   {"Name": "Attack", "Seconds": 0.4}],
        "Rules": [{"From": "Idle", "To": "Move", "Parameter": "Speed", "Above": 0.1},
                  {"From": "Move", "To": "Idle", "Parameter": "Speed", "Below": 0.1},
                  {"To": "Attack", "Parameter": "Attack"}, {"From": "Attack", "To": "Idle", "AtEnd": true}]})",
                                                     "Doll"));
    EXPECT_TRUE(animator.IsInState("Idle"));
    int steps = 0;
    animator.OnClipEvent.Add([&steps](std::string_view function) { steps += function == "Step"; });
    animator.SetFloat("Speed", 1);
    application.Step(0.1);
    EXPECT_TRUE(animator.IsInState("Move"));
    application.Step(1.0); // one long frame over two rounds
    EXPECT_EQ(steps, 2);
    // The step that switched to Move already counts for it: 0.1 + 1.0 seconds over a length of 0.5
    // make 2.2 rounds. The event is met once in each of the two full rounds and not yet in the
    // third.
    EXPECT_NEAR(animator.NormalizedTime(), 2.2, 1e-3);
    // With Speed at 0 the later return to Idle lasts, as the rule from Idle to Move needs more
    // than 0.1. The rule to Attack has no From and so applies in Move as well.
    animator.SetFloat("Speed", 0);
    animator.SetTrigger("Attack");
    application.Step(0.1);
    application.Step(0.1);
    EXPECT_TRUE(animator.IsInState("Attack")); // the trigger is consumed
    application.Step(0.4);
    application.Step(0.1);
    EXPECT_TRUE(animator.IsInState("Idle"));
    animator.Play("Nowhere");
    EXPECT_TRUE(animator.IsInState("Idle"));
}

TEST_F(WorldTest, TemplatesLeaveOutWhatTheyCantRead) {
    base::EngineLog::SetQuiet(true);
    EXPECT_FALSE(Template::Parse("{", "Broken"));
    const auto parsed = Template::Parse(R"({"Layer": 11, "Position": [1, 2, 3], "Rotation": [0, 90, 0],
        "Behaviours": [{"Type": "Figure", "Kind": "Boss", "Color": 255}, {"Type": "Unheard"}],
        "Children": [{"Name": "Head", "Position": [0, 1, 0], "Active": false, "Behaviours": [{"Type": "Shape", "Kind": "Ball"}]}]})",
                                        "Boss");
    ASSERT_TRUE(parsed);
    SceneObject& boss = parsed->Instantiate();
    // The text gives no name for the root, so it takes the one passed to Parse.
    EXPECT_EQ(boss.Name(), "Boss");
    EXPECT_EQ(boss.Get<Figure>()->settings.Kind, FigureKind::Boss);
    EXPECT_EQ(boss.Get<Figure>()->settings.Color, 255u);
    // The unknown type is left out alone; the Figure beside it survives.
    EXPECT_EQ(boss.Behaviours().size(), 1u);
    // The child's own height of 1 is added to the parent's 2. The parent's turn about the y axis
    // doesn't change it.
    EXPECT_NEAR(boss.FindChild("Head")->GetTransform().Position().y, 3, 1e-5);
    EXPECT_FALSE(boss.FindChild("Head")->IsActive());
    // The only Shape sits on the inactive Head, so the search has to include inactive objects to
    // find the cloned one.
    EXPECT_EQ(boss.Clone().GetAll<Shape>(true).size(), 1u);
    base::EngineLog::SetQuiet(false);
}

TEST_F(WorldTest, ParticlesAreThrownLiveOutAndCanBeTinted) {
    SceneObject& source = SceneObject::Create("sparks");
    auto& sparks = source.Add<Particles>();
    sparks.settings = {.Duration = 0.5f, .Burst = 5, .Rate = {20}, .Lifetime = {0.3f}, .Spread = 30};
    sparks.Play();
    EXPECT_EQ(sparks.Count(), 5);
    application.Step(0.1);
    // The burst gives 5 at once, and 20 a second add 2 in a tenth. None has reached its lifetime
    // of 0.3 s yet.
    EXPECT_EQ(sparks.Count(), 7);
    Save("particles");
    sparks.Tint = Color::Clear();
    const auto hidden = camera->Capture(90, 160);
    sparks.Clear();
    // Fully transparent particles must leave the same picture as no particles at all, compared
    // byte by byte as PNG.
    EXPECT_EQ(hidden->EncodePng(), camera->Capture(90, 160)->EncodePng());
    for (int i = 0; i < 5; i++) application.Step(0.1);
    // Clear removes the particles but doesn't end the emission, which goes on until 0.5 s. At 0.6
    // s the last ones still live, and at 1.1 s they are gone.
    EXPECT_GT(sparks.Count(), 0);
    for (int i = 0; i < 5; i++) application.Step(0.1);
    EXPECT_FALSE(sparks.IsAlive());
    sparks.settings.IsLooping = true;
    sparks.Play();
    for (int i = 0; i < 20; i++) application.Step(0.1);
    EXPECT_TRUE(sparks.IsAlive());
    sparks.StopEmitting();
    // Four tenths exceed the lifetime of 0.3 s, so what was in the air when the emission stopped
    // has died.
    for (int i = 0; i < 4; i++) application.Step(0.1);
    EXPECT_FALSE(sparks.IsAlive());

    sparks.settings = {.Rate = {1e12f}}; // more in a frame than an int holds
    sparks.Play();
    // The rate asks for 1e11 particles in this step, far beyond the range of a 32-bit int. The
    // count must stop at 300 instead of overflowing.
    application.Step(0.1);
    EXPECT_EQ(sparks.Count(), 300);
}

} // namespace
