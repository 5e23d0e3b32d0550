// Graphics quality, post effects and pictures of models.
#include "client/presentation/CameraBrainRunner.h"
#include "client/presentation/post/ProcessVolumeManager.h"
#include "client/services/AppConst.h"
#include "client/services/QualityManager.h"
#include "client/support/GameTest.h"
#include "client/support/ShownRun.h"
#include "client/utility/RenderFeatures.h"
#include "client/utility/RenderTextureManager.h"
#include "platform/render/MeshRenderer.h"
#include "platform/render/ShaderGlobals.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Template.h"
#include "platform/screen/Screen.h"

namespace client {
namespace {

using engine::GraphicsQuality;

struct GraphicsTest : AdvancedTest {
    ~GraphicsTest() override { engine::Settings::Instance().SetGraphicsQuality(GraphicsQuality::Middle); }

    static void Choose(GraphicsQuality quality) {
        engine::Settings::Instance().SetGraphicsQuality(quality);
        QualityManager::SetGraphicsQuality(quality);
    }
    static VolumeProfile& Profile() { return SceneObject::Find("Post-process Volume")->Get<Volume>()->Profile(); }
    static SceneObject& Made(std::string_view text) { return Template::Parse(text, "Test")->Instantiate(); }
};

TEST_F(GraphicsTest, QualityReachesWhatExistsAndWhatComesLater) {
    Choose(GraphicsQuality::High);
    ShownRun run(game, {.rooms = {2}});
    run.Play(0.5);
    const SceneObject& scenery = *SceneObject::Find("PillowWoods/Decoration");
    constexpr const char* Prop =
        R"({"Behaviours": [{"Type": "ModelCompsHolder"}, {"Type": "GQModel"}, {"Type": "GQSceneObject"},
        {"Type": "MeshRenderer"}, {"Type": "SceneSetting", "cloudShadows": true}],
        "Children": [{"Name": "Decoration"}, {"Name": "Shadow", "Behaviours": [{"Type": "SpriteRenderer"}]}]})";
    SceneObject& prop = Made(Prop);
    Made(Prop).Destroy();
    run.Play(0.2);

    const struct {
        GraphicsQuality quality;
        bool hasClouds;
    } steps[] = {{GraphicsQuality::High, true},
                 {GraphicsQuality::Middle, true},
                 {GraphicsQuality::Low, false},
                 {GraphicsQuality::High, false}};
    for (const auto& step : steps) {
        SCOPED_TRACE(EnumName(step.quality));
        if (&step != steps) Choose(step.quality);
        const bool isHigh = step.quality == GraphicsQuality::High;
        EXPECT_EQ(Profile().Bloom->IsActive, isHigh);
        EXPECT_EQ(prop.Get<MeshRenderer>()->CastsShadows, isHigh);
        EXPECT_EQ(prop.FindChild("Shadow")->Get<Renderer>()->IsEnabled(), !isHigh);
        EXPECT_EQ(prop.FindChild("Decoration")->IsActive(), step.quality != GraphicsQuality::Low);
        EXPECT_EQ(scenery.IsActive(), step.quality != GraphicsQuality::Low);
        EXPECT_EQ(Camera::Main()->settings.AllowsHdr, step.quality != GraphicsQuality::Low);
        EXPECT_EQ(ShaderGlobals::Get().Keywords["_CLOUDSHADOWS"], step.hasClouds);
    }
}

TEST_F(GraphicsTest, AnAutoCombatRunIsGreyAndBulgesEvenAtLowQuality) {
    Choose(GraphicsQuality::Low);
    ShownRun run(game, {.level = 131});
    run.Play(2);
    EXPECT_TRUE(Profile().Bloom->IsActive);
    EXPECT_TRUE(Profile().LensDistortion && Profile().LensDistortion->IsActive);
    const Color pixel = Camera::Main()->Capture(54, 96)->Row(60)[20];
    EXPECT_GT(pixel.r, 0);
    EXPECT_EQ(pixel, pixel.Grey());
}

TEST_F(GraphicsTest, OnlyAFullScreenTakesTheResolution) {
    Screen::SetSize(1080, 2400);
    QualityManager::SetResolution(engine::ScreenResolution::Low);
    EXPECT_EQ(Screen::Width(), 1080);

    Screen::SetSize(1080, 2400, true);
    AppConst::Init();
    QualityManager::SetResolution(engine::ScreenResolution::HighApproximately);
    EXPECT_EQ(Screen::Size(), (Vector2{1081, 2402}));
    QualityManager::SetResolution(static_cast<engine::ScreenResolution>(9));
    EXPECT_EQ(Screen::Width(), 1081);
}

TEST_F(GraphicsTest, TheVignetteReturnsToItsOriginHoweverOftenItIsShown) {
    CameraBrainRunner::CreateInstance();
    Profile().Vignette->Intensity = 0.1f;
    auto& volumes = ProcessVolumeManager::Instance();
    for (const double seconds : {0.3, 1.2}) {
        volumes.EnableVignette();
        game.Run(seconds);
    }
    EXPECT_FLOAT_EQ(Profile().Vignette->Intensity, ARPGBasicConfig::Instance().VignetteData.Intensity);
    volumes.DisableVignette();
    game.Run(0.6);
    EXPECT_FLOAT_EQ(Profile().Vignette->Intensity, 0.1f);
}

TEST_F(GraphicsTest, AClipSwitchesAndAnimatesItsFeature) {
    Made(R"({"Behaviours": [{"Type": "TimelineDirector", "Tracks": [{"Clips": [
        {"Type": "RenderFeatureClipAsset", "Duration": 1, "featureName": "Unknown"},
        {"Type": "RenderFeatureClipAsset", "Duration": 1, "featureName": "RadialBlur", "fields": [{"fieldName": "unknown"},
            {"fieldName": "blur", "from": 10, "to": 0, "curve": {"Keys": [{}, {"Time": 1, "Value": 1}]}}]}]}]}]})");
    const auto& blur = dynamic_cast<RadialBlur&>(*Utility::FindRenderFeature("RadialBlur"));
    game.Run(0.5);
    EXPECT_TRUE(blur.IsActive);
    EXPECT_NEAR(blur.settings.blur, 5, 1.1);
    game.Run(0.7);
    EXPECT_FALSE(blur.IsActive);
}

TEST_F(GraphicsTest, AModelIsPhotographedOnceOrFilmed) {
    auto& studio = RenderTextureManager::Instance();
    const auto middle = [&](BufferType buffer) { return studio.GetTexture(buffer)->Row(512)[512]; };
    const CameraSetting setting{.position = {0, 0, 9}, .lookAt = true};
    studio.TakeAPicture(setting, BufferType::Main);
    EXPECT_EQ(middle(BufferType::Main), Color::Clear());

    SceneObject& model =
        Made(R"({"Children": [{"Behaviours": [{"Type": "MeshRenderer", "Pieces": [{"Flat": true}]}]}]})");
    studio.PlaceModel(model.GetTransform(), {3, 0, 0}, {}, Vector3::One());
    studio.TakeAPicture(setting, BufferType::Main);
    model.GetBelow<MeshRenderer>()->Tint = Color::Hex(0xFF0000);
    game.Run(0.1);
    EXPECT_EQ(middle(BufferType::Main), Color::White());

    studio.Videotape(setting, BufferType::Back);
    game.Run(0.1);
    EXPECT_EQ(middle(BufferType::Back), Color::Hex(0xFF0000));
    const auto camera = studio.Owner().GetBelow<Camera>();
    EXPECT_EQ(CameraUtility::CaptureByCamera(camera, {0, 0, 80, 60})->Row(30)[40], Color::Hex(0xFF0000));
    EXPECT_FALSE(CameraUtility::CaptureByCamera(nullptr, {0, 0, 80, 60}));

    studio.Quit();
    const uint32_t version = studio.BackTexture()->Version();
    game.Run(0.1);
    EXPECT_EQ(studio.BackTexture()->Version(), version);
}

} // namespace
} // namespace client
