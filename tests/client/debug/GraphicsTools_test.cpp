// The developers' panels that measure and change how a run is drawn.
#include "base/Split.h"
#include "client/debug/ConsoleController.h"
#include "client/debug/DeveloperTest.h"
#include "client/debug/GraphicsSettingsConsole.h"
#include "client/debug/ProfilerCollector.h"
#include "client/presentation/EffectEvents.h"
#include "framework/common/PathUtils.h"
#include "framework/event/EventDispatcher.h"
#include "platform/render/MeshRenderer.h"
#include "platform/render/Volume.h"
#include "platform/scene/Animator.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Template.h"
#include "platform/scene/World.h"
#include "platform/screen/Screen.h"

namespace client {
namespace {

using GraphicsToolsTest = DeveloperTest;
using Setting = GraphicsSetting;

// Takes the first file in the account folder whose name ends this way. The result is empty if
// there is none or it can't be read, but the folder must exist, since the iterator throws
// otherwise.
std::string ReadProfilerFile() {
    for (const auto& entry : std::filesystem::directory_iterator(PathUtils::PersistentPath() / "account"))
        if (entry.path().string().ends_with("profiler.csv"))
            return PathUtils::SafeReadAllText(entry.path()).value_or("");
    return {};
}

TEST_F(GraphicsToolsTest, TheProfilerWritesWhatBattlesCost) {
    // The command is a switch: the first call creates the collector, and the second one, further
    // down, ends it and has the file written.
    ConsoleController::Instance().HandleAll("profiler");
    ASSERT_TRUE(ProfilerCollector::HasInstance());
    ProfilerCollector& profiler = ProfilerCollector::Instance();
    game.Run(0.5); // in the hall nothing is sampled
    EXPECT_TRUE(profiler.Samples().empty());

    ShownRun run(game);
    run.Play(1);
    ASSERT_GE(profiler.Samples().size(), 9u);
    // A copy, because the collector goes on adding samples and a reference into its list could
    // become invalid.
    const FrameSample last = profiler.Samples().back();
    EXPECT_GT(last.FPS, 0);
    EXPECT_GT(last.TriangleCount, last.DrawCall);
    // Several draws can share one set pass call, so there are never more of those than draws.
    EXPECT_GE(last.DrawCall, last.SetPassCall);

    int hidden = 0;
    std::vector<bool> shown;
    const auto listening =
        EventDispatcher::Listen(EventDef::ShowSceneModel, [&](bool isShown) { shown.push_back(isShown); });
    profiler.SetStatisticsEnabled(true);
    // Three rounds of 34 frames, 102 frames or 1.7 seconds in all. In each round the scene's model
    // is hidden once and shown again, which gives the three pairs of events expected below.
    for (int frame = 0; frame < 34 * 3; frame++) {
        run.Play(1.0 / 60);
        // Counts the frames that end with the model hidden. Before the first event the list is
        // empty, and back() must not be called on it.
        hidden += !shown.empty() && !shown.back();
    }
    EXPECT_EQ(shown, (std::vector<bool>{false, true, false, true, false, true}));
    EXPECT_GT(hidden, 0);
    EXPECT_LT(hidden, 3 * 5); // a few frames each time: two or three, depending on where a frame ends
    EXPECT_NE(profiler.StatsText().find("DynamicTriangles:"), std::string::npos);

    // Noted before the command that ends the collector, since its samples can't be read
    // afterwards. Nothing runs in between, so the file has to hold exactly these.
    const size_t count = profiler.Samples().size();
    const int64_t lastTriangles = profiler.Samples().back().TriangleCount;
    ConsoleController::Instance().HandleAll("profiler");
    game.Run(0.1);
    const std::string text = ReadProfilerFile();
    const auto lines = Split(text, "\n");
    // One heading and one row per sample, so lines[count] is the row of the last sample.
    ASSERT_EQ(lines.size(), count + 1);
    EXPECT_EQ(lines[0], "FPS,SetPass Call,Draw Call,Triangles");
    const auto values = Split(lines[count], ",");
    ASSERT_EQ(values.size(), 4u);
    EXPECT_EQ(values[3], std::to_string(lastTriangles));
}

// With the second number held at 20000, lowering the first from 80000 to 60000 raises the estimate
// by 0.57 frames per second.
TEST(GraphicsTools, AWeakerPhoneIsEstimatedFromItsTriangles) {
    EXPECT_NEAR(ProfilerCollector::EstimateFrameRate(80000, 20000), 34.15, 1e-9);
    EXPECT_NEAR(ProfilerCollector::EstimateFrameRate(60000, 20000), 34.72, 1e-9);
}

TEST_F(GraphicsToolsTest, GraphicsSettingsChangeTheRunningScene) {
    ShownRun run(game);
    run.Play(0.5);
    auto& console = GraphicsSettingsConsole::Instance();
    // Counts the enabled animators of the whole scene. The cast gives null for behaviours of other
    // kinds, and each enabled animator adds 1.
    const auto animators = [] {
        int count = 0;
        for (const auto& one : World::Get().Behaviours())
            if (const auto* animator = dynamic_cast<const Animator*>(one.Get())) count += animator->IsEnabled();
        return count;
    };
    ASSERT_GT(animators(), 0);
    console.Choose(Setting::Animation, 0);
    EXPECT_EQ(animators(), 0);
    console.Choose(Setting::Animation, 1);

    // A reference to the profile that the scene is using, so each choice below can be seen in it
    // without fetching it again.
    const Bloom& bloom = *SceneObject::Find("Post-process Volume")->Get<Volume>()->Profile().Bloom;
    console.Choose(Setting::BloomSize, 0);
    console.Choose(Setting::BloomIterations, 1);
    console.Choose(Setting::BloomQuality, 1);
    console.Choose(Setting::BloomQuality, 2); // there is no such option
    // The choices are positions in a list of options: 0 stands for half size here. The quality
    // stays at option 1, because a position outside the list changes nothing.
    EXPECT_EQ(bloom.StartSize, BloomSize::Half);
    EXPECT_EQ(bloom.SkipIterations, 1);
    EXPECT_TRUE(bloom.HighQualityFiltering);

    SceneObject& caster =
        Template::Parse(R"({"Behaviours": [{"Type": "MeshRenderer", "Pieces": [{"Size": 4}]}]})", "Test")
            ->Instantiate();
    caster.Get<MeshRenderer>()->CastsShadows = true;
    // Draws only the visuals that belong to the test's own object, into a list of their own. The
    // rest of the scene can't disturb the count, and a shadow shows up as additional vertices.
    const auto countVertices = [&] {
        DrawList list;
        Canvas canvas(list, Screen::Size());
        Camera::Main()->DrawVisuals(canvas, Screen::Size(), [&](const Visual& one) { return &one.Owner() == &caster; });
        return list.vertices.size();
    };
    // Placed on the ground in the middle of the picture. Out of the camera's view it might give no
    // vertices with or without a shadow, and the comparison would say nothing.
    caster.GetTransform().SetPosition(Camera::Main()->ScreenToGround(Screen::Size() / 2));
    console.Choose(Setting::Shadow, 0);
    const size_t without = countVertices();
    console.Choose(Setting::Shadow, 2);
    EXPECT_GT(countVertices(), without);

    // These settings can be chosen but change nothing in the picture, so each has to give a reason
    // that can be shown to the developer.
    for (const Setting setting : {Setting::ShadingModel, Setting::MSAA, Setting::FXAA, Setting::SMAA})
        EXPECT_NE(GraphicsSettingsConsole::WhyWithoutEffect(setting), "");

    // Three commands in one script: a valid choice, one outside the options, which leaves SMAA at
    // 0, and the bare name, which opens the panel.
    ConsoleController::Instance().HandleAll("graphicsSettings(Shadow, 1); graphicsSettings(SMAA, 9); graphicsSettings");
    EXPECT_EQ(console.Chosen(Setting::Shadow), 1);
    EXPECT_EQ(console.Chosen(Setting::SMAA), 0);
    run.Play(0.1);
    EXPECT_TRUE(game.IsOpen("BlankView"));
    DebuggerManager::DisableDebugger();
    // The panel and its view go away with the aids, but the run has to play on for a moment before
    // that is checked.
    run.Play(0.1);
    EXPECT_FALSE(GraphicsSettingsConsole::HasInstance());
    EXPECT_FALSE(game.IsOpen("BlankView"));
}

} // namespace
} // namespace client
