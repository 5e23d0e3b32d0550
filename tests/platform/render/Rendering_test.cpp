// Tests renderers, materials and cameras by the pixels of small pictures.
#include "base/EngineLog.h"
#include "platform/Application.h"
#include "platform/render/GroundMarker.h"
#include "platform/render/LineRenderer.h"
#include "platform/render/MeshRenderer.h"
#include "platform/render/PostEffects.h"
#include "platform/render/RenderFeature.h"
#include "platform/render/ScreenVeil.h"
#include "platform/render/SpriteRenderer.h"
#include "platform/scene/Animator.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Particles.h"
#include "platform/scene/Template.h"

#include <gtest/gtest.h>

#include <limits>

namespace platform {
namespace {

// A black picture of 10 by 10 units around the origin, seen along z.
class RenderingTest : public testing::Test {
protected:
    RenderingTest() {
        // The orthographic size is half the height, so the picture covers -5 to 5 both ways.
        camera.settings = {.IsOrthographic = true, .OrthographicSize = 5, .Background = 0};
        camera.GetTransform().SetPosition({0, 0, -20});
    }
    // Turned straight down, the picture's x stays the world's x and its y becomes the world's z.
    void LookDown() {
        camera.GetTransform().SetPosition({0, 20, 0});
        camera.GetTransform().SetEuler({90, 0, 0});
    }
    static SceneObject& Made(std::string_view text) { return Template::Parse(text, "Test")->Instantiate(); }
    static SceneObject& With(const std::string& behaviour) { return Made(R"({"Behaviours": [)" + behaviour + "]}"); }
    // Paints a new picture at each call, so changes show without stepping a frame. One unit is 10
    // pixels and rows count downwards: (3, -1) reads row 60, column 80. x must be at least -5 and
    // less than 5, y more than -5 and at most 5.
    Color At(float x, float y) const {
        return camera.Capture(100, 100)->Row(static_cast<int>(50 - y * 10))[static_cast<int>(50 + x * 10)];
    }

    static constexpr Color Red{255, 0, 0};
    static constexpr Color Green{0, 255, 0};
    // Must stand before the camera, whose initialiser already creates an object.
    Application application;
    Camera& camera = SceneObject::Create("Camera").Add<Camera>();
};

TEST_F(RenderingTest, APieceOnAHostShowsFromItsSideOnly) {
    // From above, the badge is farther away than the centre of the tall box, so sorting by distance would hide it.
    SceneObject& box = With(R"({"Type": "MeshRenderer", "Pieces": [
        {"Kind": "Box", "Size": [4, 8, 1], "Color": "#FF0000", "Flat": true},
        {"At": [0, -3, -0.5], "Size": [1, 1, 0.1], "Color": "#00FF00", "Flat": true, "Host": 0}]})");
    // From here the box's centre is about 19.8 away and the badge about 21.7.
    camera.GetTransform().SetPosition({0, 14, -14});
    camera.GetTransform().LookAt({0, -3, -0.5f});
    EXPECT_EQ(At(0, 0), Green);
    // The half turn puts the badge behind the box. It would show about 0.8 above the picture's
    // centre, so 0.7 looks at a spot where it must stay hidden.
    box.GetTransform().SetEuler({0, 180, 0});
    EXPECT_EQ(At(0, 0.7f), Red);
}

TEST_F(RenderingTest, PiecesFollowTheirNodesAndABakedPoseStays) {
    SceneObject& model =
        Made(R"({"Position": [1, 0, 0], "Scale": 2, "Rotation": [0, 0, 90], "Children": [{"Name": "Arm"}],
        "Behaviours": [{"Type": "MeshRenderer", "Nodes": ["Arm"], "Pieces": [{"Node": 0, "Size": 0.5, "Color": "#FF0000", "Flat": true}]}]})");
    SceneObject& arm = *model.FindChild("Arm");
    arm.GetTransform().SetLocalPosition({1.5f, 0, 0});
    // The arm's 1.5 is doubled to 3 and turned upwards, which puts the piece at (1, 3); its size
    // of 0.5 becomes 1, so 1.3 is still on it.
    EXPECT_EQ(At(1.3f, 3), Red);
    const Ref<Mesh> pose = model.Get<MeshRenderer>()->BakePose();
    arm.SetActive(false);
    EXPECT_EQ(At(1.3f, 3), Color::Black());

    // Gets the position and rotation but no scale: the baked mesh already holds the model's scale
    // of 2, and also the piece of the arm, which is inactive by now.
    SceneObject& ghost = SceneObject::Create("Ghost");
    ghost.GetTransform().SetPosition(model.GetTransform().Position());
    ghost.GetTransform().SetRotation(model.GetTransform().Rotation());
    ghost.Add<MeshRenderer>().SetMesh(pose);
    EXPECT_EQ(At(1.3f, 3), Red);
}

TEST_F(RenderingTest, MaterialsChangeOneRendererOnly) {
    const auto ball = Template::Parse(
        R"({"Behaviours": [{"Type": "MeshRenderer", "Pieces": [{"Size": 3, "Color": "#C00000"}]}]})", "Ball");
    auto& changed = *ball->Instantiate().Get<MeshRenderer>();
    // With a radius of 1.5, one ball ends at 1.5 and the other begins at 1.9, so they don't
    // overlap.
    ball->Instantiate().GetTransform().SetPosition({3.4f, 0, 0});
    const Color plain = At(0, 0);

    changed.GetMaterial().SetFloat("_Hit", 1);
    EXPECT_EQ(At(0, 0), Color::White());
    EXPECT_EQ(At(3.4f, 0), plain);
    changed.GetMaterial().SetFloat("_Hit", 0);
    changed.GetMaterial().shader = Shader::AlphaBlend;
    changed.GetMaterial().SetColor("_TintColor", {128, 128, 128, 64});
    EXPECT_NEAR(At(0, 0).r, plain.r / 2, 3);

    const auto frozen = Material::Parse(R"({"Shader": "Frozen"})", "Frozen");
    changed.SetMaterials(
        {frozen, nullptr, Material::Parse(R"({"Shader": "Outline", "_BaseColor": "#00FF00"})", "Outline")});
    EXPECT_GT(At(0, 0).b, At(0, 0).r);
    // This point is a pixel's centre 1.55 from the middle, just past the ball's edge, where only
    // the outline can be.
    EXPECT_GT(At(-1.55f, -0.05f).g - At(-1.55f, -0.05f).b, 240);
    changed.GetMaterial().SetFloat("_Hit", 1);
    // The hit went into the renderer's own copy, not into the material it was given.
    EXPECT_EQ(frozen->GetFloat("_Hit"), 0);
}

TEST_F(RenderingTest, MarkersFillFromTheirOrigin) {
    // Points on the ground, for markers with a radius of 4 that are filled by half. The circle's
    // lie 1, 3 and about 4.9 from its centre. The first fan is missed at its side, about 72
    // degrees from forward where it ends at 45, and the second inside its inner radius of 1. The
    // wide fan leaves out what is behind it, and the rectangle begins at the object.
    const struct {
        const char* kind;
        Vector2 filled, empty, outside;
    } cases[] = {{"Circle", {0, -1}, {-3, 0}, {3.5f, 3.5f}},
                 {"Fan", {0, 1.8f}, {1, 3.2f}, {3, 1}},
                 {"Fan", {0, 1.8f}, {-1, 3.2f}, {0, 0.6f}},
                 {"WideFan", {1.8f, 0}, {-3.2f, -1}, {0, -3}},
                 {"Rectangle", {1.5f, 1}, {-1.5f, 3}, {0, -1}}};
    LookDown();
    for (const auto& one : cases) {
        SCOPED_TRACE(one.kind);
        SceneObject& marker =
            With(R"({"Type": "GroundMarker", "Kind": ")" + std::string(one.kind) +
                 R"(", "Material": {"_Scan": 0.5, "_Radius": 4, "_Radius2": 1, "_Angle": 90, "_Angle2": 270}})");
        marker.GetTransform().SetLocalScale({4, 1, 4});
        EXPECT_GT(At(one.filled.x, one.filled.y).r, At(one.empty.x, one.empty.y).r + 40);
        EXPECT_GT(At(one.empty.x, one.empty.y).r, 0);
        EXPECT_EQ(At(one.outside.x, one.outside.y), Color::Black());
        marker.DestroyNow();
    }
}

TEST_F(RenderingTest, SpritesFillClockwiseFromTheTop) {
    for (const char* stamp : {"Square", "Ring"}) {
        SceneObject& object =
            With(R"({"Type": "SpriteRenderer", "Size": 6, "Thickness": 0.6, "Stamp": ")" + std::string(stamp) + "\"}");
        // 0.3 of a turn is 108 degrees. The points lie at 45, about 151 and 315 degrees clockwise
        // from the top, each about 2.5 from the centre, so that they also suit the ring's band.
        object.Get<SpriteRenderer>()->FillAmount = 0.3f;
        EXPECT_GT(At(1.8f, 1.8f).r, 200) << stamp;
        EXPECT_EQ(At(1.2f, -2.2f), Color::Black()) << stamp;
        EXPECT_EQ(At(-1.8f, 1.8f), Color::Black()) << stamp;
        object.DestroyNow();
    }
}

TEST_F(RenderingTest, ARayThatPassesTheEyeIsStillDrawn) {
    camera.settings.IsOrthographic = false;
    // The ray's end lies 80 units behind the camera at z -20, where it can't be projected as it
    // is; the part in front must still show.
    With(R"({"Type": "LineRenderer", "Width": 1})").Get<LineRenderer>()->Points = {{0, -2, 0}, {0, -2, -100}};
    EXPECT_EQ(At(0, -3), Color::White());
}

TEST_F(RenderingTest, ATrailMarksTheWayAndFades) {
    SceneObject& shot = With(R"({"Type": "TrailRenderer", "Width": 2, "Seconds": 1})");
    for (float x = -4; x <= 4; x++) {
        shot.GetTransform().SetPosition({x, 0, 0});
        application.Step(0.1);
    }
    // After nine frames of 0.1 seconds the trail at -2 is 0.6 seconds old and at 3 only 0.1, out
    // of the 1 second it lasts.
    EXPECT_GT(At(3, 0).r, At(-2, 0).r);
    EXPECT_GT(At(-2, 0).r, 0);
    application.Step(1.1);
    EXPECT_EQ(At(0, 0), Color::Black());
}

TEST_F(RenderingTest, ANarrowTrailStaysShortInSlowFrames) {
    SceneObject& loot = With(R"({"Type": "TrailRenderer", "Width": 0.2, "Seconds": 9})");
    for (float x = -4; x <= 4; x += 2) {
        loot.GetTransform().SetPosition({x, 0, 0});
        application.Step(1.6);
    }
    EXPECT_GT(At(3, 0).r, 0);
    // The whole way took 8 seconds and the trail may last 9, so it isn't age but a limit on length
    // that removes this part.
    EXPECT_EQ(At(-1, 0), Color::Black());
}

TEST_F(RenderingTest, ParticlesStartWhereTheEffectIsPlacedAndFollowOnlyIfAsked) {
    for (const bool follows : {false, true}) {
        SceneObject& effect =
            With(R"({"Type": "Particles", "Burst": 2, "Rate": [0], "Speed": [0], "Lifetime": [9], "Size": 0.5,
                                       "Color": 8388608, "Opacities": [1], "IsAdditive": true})");
        // Both particles of the burst have no speed and stay on one spot, so a place shows full
        // red only if both are there.
        effect.Get<Particles>()->settings.Follows = follows;
        effect.GetTransform().SetPosition({3, 0, 0}); // after it started playing
        application.Step(0.1);
        EXPECT_EQ(At(3, 0), Red); // two halves add up
        effect.GetTransform().SetPosition({-3, 0, 0});
        EXPECT_EQ(At(follows ? -3 : 3, 0), Red);
        EXPECT_EQ(At(follows ? 3 : -3, 0), Color::Black());
        effect.DestroyNow();
    }
}

TEST_F(RenderingTest, AVeilLeavesTheMiddleClear) {
    auto& veil =
        *With(R"({"Type": "ScreenVeil", "Material": {"_TintColor": "#FF0000", "_Scope": 0.3, "_Smooth": 0.2}})")
             .Get<ScreenVeil>();
    EXPECT_EQ(At(0, 0), Color::Black());
    EXPECT_EQ(At(4.8f, 4.8f), Red);
    veil.GetMaterial().SetFloat("_Scope", 1);
    EXPECT_EQ(At(4.8f, 4.8f), Color::Black());
}

TEST_F(RenderingTest, OverlaysDrawOverTheirCameraAndTargetsArePaintedEachFrame) {
    With(R"({"Type": "SpriteRenderer", "Stamp": "Square", "Material": {"_BaseColor": "#FF0000"}})").SetLayer(20);
    // Leaves out the sprite's layer 20, so red can only come from the overlay.
    camera.settings.LayerMask = 1;
    Camera& other = SceneObject::Create("Other", &camera.Owner()).Add<Camera>();
    other.settings = {.IsOrthographic = true, .Background = 0x00FF00, .LayerMask = Layers::Mask(20), .IsOverlay = true};
    camera.AddOverlay(other);
    EXPECT_EQ(At(0, 0), Red);
    // The overlay's green background isn't painted.
    EXPECT_EQ(At(3, 3), Color::Black());
    camera.RemoveOverlay(other);
    EXPECT_EQ(At(0, 0), Color::Black());

    const auto target = base::Make<Picture>(50, 50);
    other.settings.IsOverlay = false;
    other.Owner().SetTag("MainCamera");
    other.SetTarget(target);
    application.Step();
    EXPECT_EQ(target->Row(25)[25], Red);
    EXPECT_EQ(target->Row(0)[0], Green);
    // The tag alone isn't enough: a camera that paints into a target isn't taken for the main one.
    EXPECT_EQ(Camera::Main().Get(), &camera);
}

TEST_F(RenderingTest, PostEffects) {
    struct Passes final : RenderFeature {
        PostPasses added;
        void AddRenderPasses(PostPasses& passes) const override { passes = added; }
    };
    const auto feature = base::Make<Passes>();
    feature->IsActive = true;
    RendererData::Get().Features.push_back(feature);
    Renderer& square =
        *With(R"({"Type": "SpriteRenderer", "Stamp": "Square", "Size": 4, "Material": {"_BaseColor": "#FFFF00"}})")
             .Get<Renderer>();
    // The square reaches to 2, so light at 2.15 below must have been spread there by an effect.
    ASSERT_EQ(At(2.15f, 0), Color::Black());

    feature->added = {.isGrey = true};
    EXPECT_EQ(At(0, 0), Color::Hex(0xFFFF00).Grey());
    const PostPasses spreading[] = {{.profile = {.Bloom = Bloom{.Threshold = 0.5f}}},
                                    {.profile = {.LensDistortion = LensDistortion{.Intensity = 1}}},
                                    {.radialBlur = RadialBlurPass{.strength = 8}}};
    for (const PostPasses& passes : spreading) {
        feature->added = passes;
        EXPECT_GT(At(2.15f, 0).r, 10);
        EXPECT_EQ(At(4.5f, 4.5f), Color::Black());
    }

    // Full yellow only reaches a threshold of 1 and doesn't glow; painted additively, the same
    // square does.
    feature->added = {.profile = {.Bloom = Bloom{.Threshold = 1}}};
    EXPECT_EQ(At(2.15f, 0), Color::Black());
    square.GetMaterial().shader = Shader::Additive;
    EXPECT_GT(At(2.15f, 0).r, 10);

    feature->IsActive = false;
    With(R"({"Type": "Volume", "Vignette": {"Color": 65280, "Intensity": 0.7}})");
    EXPECT_EQ(At(4.8f, 4.8f), Green);
    EXPECT_EQ(At(0, 0), Color::Hex(0xFFFF00));
    camera.settings.HasPostProcessing = false;
    EXPECT_EQ(At(4.8f, 4.8f), Color::Black());
}

TEST_F(RenderingTest, BrokenDataAndPlacesDoNoHarm) {
    base::EngineLog::SetQuiet(true);
    // A piece that names itself as host, a node that isn't in the list, an unknown kind and a
    // colour of two digits: none of them may draw or throw.
    for (const char* piece : {R"({"Host": 0})", R"({"Node": 3})", R"({"Kind": "Torus"})", R"({"Color": "#12"})"})
        With(R"({"Type": "MeshRenderer", "Pieces": [)" + std::string(piece) + "]}");
    base::EngineLog::SetQuiet(false);
    EXPECT_EQ(At(0, 0), Color::Black());

    SceneObject& all =
        With(R"({"Type": "MeshRenderer", "Pieces": [{}, {"Kind": "Rod"}, {"Kind": "Rod", "To": 1}, {"Kind": "Cone"},
        {"Kind": "Cone", "To": 1}, {"Kind": "Box", "Round": 9}, {"Kind": "Box", "Size": [1, 0, 1]}, {"Kind": "Plate"}, {"Kind": "Line"},
        {"Kind": "Plate", "Points": [0, 0, 1]}, {"Kind": "Stamp", "Stamp": "Ring"}]}, {"Type": "GroundMarker"},
        {"Type": "Particles", "Burst": 3, "Stamp": "Slash"}, {"Type": "TextRenderer", "Text": "1"}, {"Type": "SpriteRenderer", "Stamp": "Dot"})");
    for (const bool isOrthographic : {true, false}) {
        camera.settings.IsOrthographic = isOrthographic;
        // Values that collapse, mirror or overflow the geometry: 1e30 squared is beyond a float.
        // The picture must still come out opaque.
        for (const float scale : {0.0f, 1e-6f, -1.0f, 19.99f, 1e6f, 1e30f, std::numeric_limits<float>::quiet_NaN()}) {
            all.GetTransform().SetLocalScale(scale);
            EXPECT_EQ(At(0, 0).a, 255);
        }
    }
}

class CharacterAnimatorTest : public RenderingTest {
protected:
    std::string After(double seconds) {
        application.Step(seconds);
        application.Step(0);
        return animator.CurrentState();
    }
    float Height() const { return model.FindChild("Body/Head")->GetTransform().LocalPosition().y; }

    // Only Idle and Nod are listed, yet the open controller also reports states such as Move and
    // Guard. Nod lifts the head by 2 in its one second, and its track for Tail has no node to
    // move.
    SceneObject& model = Made(R"({"Children": [{"Name": "Body", "Children": [{"Name": "Head", "Position": [0, 1, 0]}]}],
        "Behaviours": [{"Type": "Animator", "Controller": {"IsOpen": true, "Fallback": "Nod", "States": [{"Name": "Idle", "IsLoop": true},
            {"Name": "Nod", "Seconds": 1, "Tracks": [{"Node": "Head", "Move": [0, 0, 0, 0, 1, 0, 2, 0]}, {"Node": "Tail", "Move": [0, 1, 1, 1]}]}]}}]})");
    Animator& animator = *model.Get<Animator>();
};

TEST_F(CharacterAnimatorTest, ItFollowsSpeedHeldStatesAndTriggers) {
    animator.SetFloat("Speed", 3);
    EXPECT_EQ(After(0.1), "Move");
    animator.Play("Nod");
    EXPECT_EQ(After(0.5), "Nod");
    // By now 1.1 seconds have passed, so Nod, which lasts 1, gives way to Move, as the speed is
    // still 3.
    EXPECT_EQ(After(0.6), "Move");
    animator.SetBool("Guard", true);
    EXPECT_EQ(After(5), "Guard");
    animator.SetBool("Guard", false);
    animator.SetFloat("Speed", 0);
    EXPECT_EQ(After(0.1), "Idle");
    animator.SetTrigger("Present");
    EXPECT_EQ(After(0.1), "Present");
    animator.SetBool("Guard", true);
    animator.Play("Die1");
    EXPECT_EQ(After(5), "Die1");

    model.SetActive(false); // as a pool does
    model.SetActive(true);
    EXPECT_EQ(Height(), 1);
    // Guard was still set, so switching the object off and on has also cleared the parameters.
    EXPECT_EQ(After(0.1), "Idle");
}

TEST_F(CharacterAnimatorTest, ACrossFadeStartsFromWhatIsShown) {
    animator.Play("Nod");
    After(0.5);
    EXPECT_FLOAT_EQ(Height(), 2);
    animator.CrossFade("Idle", 1);
    After(0.5);
    // Halfway from the 2 shown at the start to 1. Were Nod to go on during the fade, its 3 would
    // give 2.
    EXPECT_FLOAT_EQ(Height(), 1.5f);
    animator.CrossFade("Idle", 1); // during another cross-fade
    After(0.5);
    // Halfway from 1.5, the mixed pose shown when the second fade began, to 1.
    EXPECT_FLOAT_EQ(Height(), 1.25f);
    After(1);
    EXPECT_FLOAT_EQ(Height(), 1);
}

} // namespace
} // namespace platform
