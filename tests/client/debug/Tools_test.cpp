/*
 * Tests the smaller developer tools: the aids' start, the log switches, the list of scene objects,
 * the frame statistics and the inspectors over a run. Some tests work on a tool's data alone or
 * build a bare client, while those on the fixture log in and start the tools through console
 * commands. Tools that are still open must disappear when the aids are switched off, and the
 * game's speed has to return to normal. The inspectors must neither start a run in the hall nor
 * block one that is being played.
 */
#include "base/Files.h"
#include "battle/shell/GameEnvironment.h"
#include "client/debug/ARPGLogConfig.h"
#include "client/debug/AutoTest.h"
#include "client/debug/ConsoleController.h"
#include "client/debug/Debuggers.h"
#include "client/debug/DeveloperTest.h"
#include "client/debug/HierarchyTab.h"
#include "client/debug/LogTag.h"
#include "client/debug/SceneAids.h"
#include "client/run/RogueLikeGame.h"
#include "client/support/Client.h"
#include "client/support/TouchPlayer.h"
#include "framework/common/EngineGuiConsole.h"
#include "platform/scene/SceneObject.h"
#include "platform/time/TimeScale.h"

namespace client {
namespace {

TEST(Aids, AreOnFromTheStartWithAFile) {
    // The process number keeps test processes that run at the same time out of each other's
    // folder.
    const auto folder = std::filesystem::temp_directory_path() / ("client-aids-" + std::to_string(getpid()));
    for (const std::string content : {"", " "}) {
        WriteFile(folder / "enable.txt", content);
        Client client({.temporaryFolder = folder});
        client.Run(1);
        EXPECT_EQ(DebuggerManager::IsEnabled(), !content.empty());
        for (const Key key : {Key::F12, Key::F1, Key::Return, Key::Digit1, Key::Space}) Devices::Press(key, true);
        client.Run(1);
        // The console doesn't exist while the aids are off, so the pointer is tested before
        // Visible is read.
        EXPECT_EQ(EngineGuiConsole::Instance() && EngineGuiConsole::Instance()->Visible, !content.empty());
        EXPECT_FALSE(client.HasLogged("Exception"));
        // The switch outlives the client, so it is put back before the next round and the next
        // test.
        DebuggerManager::DisableDebugger();
    }
    std::filesystem::remove_all(folder);
}

TEST(LogConfig, KeepsStoredSwitchesOfTheTagsThatExist) {
    ARPGLogConfigData config{{{"网络", false}, {"gone", false}, {"红点", true}, {"红点", false}}};
    // Brings the stored list in line with the tags that exist. "gone" is dropped, missing tags are
    // added with their defaults, and of the two entries for 红点 the first one counts, so it stays
    // on.
    config.SelfCheck();
    EXPECT_EQ(config.LogTags.size(), LogTag::All().size());
    EXPECT_FALSE(config.IsEnabled(LogTag::Network));
    EXPECT_TRUE(config.IsEnabled(LogTag::RedPoint));
    EXPECT_FALSE(config.IsEnabled(LogTag::Guide)); // by default
    EXPECT_TRUE(config.IsEnabled(LogTag::Shop));
    // A tag that the list doesn't know counts as enabled, so its messages aren't lost.
    EXPECT_TRUE(config.IsEnabled("gone"));
}

TEST(Debuggers, FilterBuffsByTheNumbersInAText) {
    // The text is split at the bars. "x" and the empty part between two bars are passed over
    // without an error, and 12 and 34 remain.
    EXPECT_EQ(BuffDebugger::ParseFilters("12|x||34"), (std::vector<int32_t>{12, 34}));
}

TEST(Hierarchy, ListsObjectsByPathAndFiltersThem) {
    Client client;
    client.Run(0.1);
    SceneObject& root = SceneObject::Create("Wood");
    SceneObject& tree = SceneObject::Create("Tree", &root);
    SceneObject::Create("Crown", &tree);
    SceneObject::Create("Hidden", &root).SetActive(false);
    tree.Add<Rot>();

    HierarchyTab tab;
    // Sets the filter and returns copies of the paths. The tab keeps the filter afterwards, so the
    // entries read after a call belong to the last filter set.
    const auto paths = [&tab](std::optional<std::string> filter) {
        tab.SetFilter(std::move(filter));
        std::vector<std::string> all;
        for (const HierarchyEntry& entry : tab.Entries()) all.push_back(entry.HierarchyPath);
        return all;
    };
    // The filter ignores case and looks at the whole path: the tree and its crown match only
    // through "Wood" in front of them. The inactive object is left out although its path would
    // match.
    EXPECT_EQ(paths("wOOd"), (std::vector<std::string>{"Wood", "Wood/Tree", "Wood/Tree/Crown"}));
    EXPECT_EQ(HierarchyTab::Describe(tab.Entries()[1]), "Wood/Tree\n-- Attached Components --\nRot");
    EXPECT_GT(paths(std::nullopt).size(), 3u);
    // Long paths are cut: of 200 characters, 180 remain in the preview.
    EXPECT_EQ((HierarchyEntry{std::string(200, 'x')}.PathPreview().size()), 180u);
}

TEST(AutoTestProfile, CountsTheFramesOfEachSecond) {
    Client client;
    const auto owned = Make<AutoTestProfile>();
    AutoTestProfile& profile = *owned;
    // Before the first second is counted, the minimum is the largest number there is, so that any
    // count lowers it. The average is 0, as there is nothing to divide by yet.
    EXPECT_EQ(profile.GetMinFps(), std::numeric_limits<int32_t>::max());
    EXPECT_EQ(profile.GetAvergeFps(), 0);
    for (const int32_t frames : {30, 30, 60}) {
        // Update counts one frame and Count closes a second. The seconds have 30, 30 and 60
        // frames, so the average is 120 / 3 = 40.
        for (int32_t i = 0; i < frames; i++) profile.Update();
        profile.Count();
    }
    EXPECT_EQ(profile.GetMaxFps(), 60);
    EXPECT_EQ(profile.GetMinFps(), 30);
    EXPECT_EQ(profile.GetAvergeFps(), 40);
}

using ToolsTest = DeveloperTest;

TEST_F(ToolsTest, EndWithTheAids) {
    ConsoleController::Instance().HandleAll(
        "doubleSpeed;buffDebugger;quadTreeDebugger;sharedMemoryDebugger;skillDebugger;threadDebugger;fpsProfile");
    game.Run(2.5);
    EXPECT_EQ(TimeScale::Speed(), 2);
    EXPECT_TRUE(BuffDebugger::HasInstance() && ThreadDebugger::HasInstance());
    ConsoleController::Instance().HandleAll("fpsProfile");
    // The tools were never closed one by one. Switching the aids off has to end them and take back
    // the doubled speed.
    DebuggerManager::DisableDebugger();
    game.Run(0.1);
    EXPECT_EQ(TimeScale::Speed(), 1);
    EXPECT_FALSE(BuffDebugger::HasInstance() || ThreadDebugger::HasInstance());
}

TEST_F(ToolsTest, InspectorsAreHarmlessInTheHall) {
    ConsoleController::Instance().HandleAll("performance");
    game.Run(0.5);
    game.Tap("PerformanceInspectorView/Toggle");
    // In the hall there is no run to pause. The button must not create the run's object merely by
    // asking for it.
    game.Tap("PerformanceInspectorView/BtnPause");
    game.Run(1);
    EXPECT_TRUE(game.Text("PerformanceInspectorView/textBox").starts_with("FPS:"));
    EXPECT_FALSE(RogueLikeGame::HasInstance()); // guides and quests would take it for a run
}

TEST_F(ToolsTest, TheRunGoesOnUnderTheInspectors) {
    ShownRun run(game);
    ConsoleController::Instance().HandleAll("inspector;performance");
    game.Run(0.5);
    game.Tap("PerformanceInspectorView/Toggle");
    game.PressBack();
    game.Tap("BattleInspectorWnd/BtnCollapse");
    TouchPlayer player(game);
    // The player works through touches on the screen, so an inspector that caught them would keep
    // the level from being cleared in time.
    EXPECT_TRUE(
        player.PlayUntil([] { return battle::GameEnvironment::Status() >= battle::GameStatus::ClearEvent; }, 60));
    EXPECT_TRUE(game.IsOpen("BattleInspectorWnd"));

    game.Tap("BattleInspectorWnd/BtnPause");
    game.PressBack(); // does nothing while it is frozen
    EXPECT_FALSE(game.IsOpen("PauseView"));
    // The same button lets the game go on, and from then on the back button opens the pause menu
    // again.
    game.Tap("BattleInspectorWnd/BtnPause");
    game.PressBack();
    EXPECT_TRUE(game.IsOpen("PauseView"));
}

} // namespace
} // namespace client
