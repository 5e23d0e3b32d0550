// The developers' console on the device.
#include "framework/EngineLogCapture.h"
#include "framework/common/EngineExtension.h"
#include "framework/common/EngineGuiConsole.h"
#include "framework/common/IMGUIManager.h"
#include "platform/Application.h"
#include "platform/input/Devices.h"
#include "platform/scene/SceneObject.h"

#include <gtest/gtest.h>
#include <imgui/imgui.h>

#include <cmath>

namespace framework {
namespace {

using base::EngineLog;
using base::LogKind;

// Members are built in this order, so the application exists before the console is added to a
// scene object.
struct ConsoleTest : testing::Test {
    platform::Application application;
    EngineGuiConsole& console = platform::SceneObject::Create("console").Add<EngineGuiConsole>();
    EngineLogCapture log;
};

TEST_F(ConsoleTest, KeepsTheLastMessagesOfEachKind) {
    EngineLog::Write(LogKind::Warning, "warned", "stack");
    EngineLog::Write(LogKind::Log, "logged", "stack");
    // Of 150 errors the last 100 stay, so the oldest one left is "50". The limit holds for each
    // kind separately: the earlier warning and log line are not pushed out.
    for (int i = 0; i < 150; i++) EngineLog::Error(std::to_string(i));
    application.Step();
    // Warnings keep their stack as a line of its own; plain log lines drop it.
    EXPECT_EQ(console.Lines(LogKind::Warning), (std::deque<std::string>{"warned", "stack"}));
    EXPECT_EQ(console.Lines(LogKind::Log), std::deque<std::string>{"logged"});
    EXPECT_EQ(console.Lines(LogKind::Error).size(), 100u);
    EXPECT_EQ(console.Lines(LogKind::Error).front(), "50");
    console.Owner().DestroyNow();
    // Writing after the console is destroyed must no longer reach it.
    EngineLog::Error("nobody listens");
    EXPECT_FALSE(EngineGuiConsole::Instance());
}

TEST_F(ConsoleTest, ShowsWhileThreeFingersAreHeld) {
    const auto hold = [&](double seconds) {
        // The margin of half a step absorbs rounding errors in the sum of tenths, so hold(3) makes
        // exactly 30 steps.
        for (double passed = 0; passed < seconds - 0.05; passed += 0.1) application.Step(0.1);
    };
    const auto touch = [](platform::TouchPhase phase) {
        for (int finger = 0; finger < 3; finger++) platform::Devices::Touch(finger, phase, {10.0f * finger, 10});
    };
    hold(3);
    touch(platform::TouchPhase::Began);
    hold(1.8);
    // Lifting the fingers starts the count again: 1.8 seconds twice do not open the console, but
    // 1.8 + 0.7 in one go do. Held on, it is still open after 5.5 seconds and closed again after
    // 7.
    touch(platform::TouchPhase::Ended);
    hold(0.2);
    touch(platform::TouchPhase::Began);
    hold(1.8);
    EXPECT_FALSE(console.Visible);
    hold(0.7);
    EXPECT_TRUE(console.Visible);
    hold(3);
    EXPECT_TRUE(console.Visible);
    hold(1.5);
    EXPECT_FALSE(console.Visible);
}

TEST(DeveloperPanels, GrowWithTheScreen) {
    struct Panel final : IIMGUI {
        void DrawIMGUI() override {
            ImGui::Begin("panel");
            letters = ImGui::GetFontSize();
            ImGui::End();
        }
        float letters = 0;
    };
    for (const int width : {540, 720, 1080}) {
        platform::Application application({.width = width, .height = width * 16 / 9});
        Panel panel;
        IMGUIManager::Instance().Add(&panel);
        auto& console = platform::SceneObject::Create("console").Add<EngineGuiConsole>();
        console.Visible = true;
        float consoleLetters = 0;
        console.DrawMoreTabs = [&] { consoleLetters = ImGui::GetFontSize(); };
        application.Step();
        // Letters are 26 high at a width of 1080 and scale with the width, rounded to whole
        // pixels: 13 at 540, and 17 for 17.33 at 720.
        EXPECT_FLOAT_EQ(panel.letters, std::round(static_cast<float>(width) / 1080 * 26));
        EXPECT_GE(consoleLetters, panel.letters);
    }
}

TEST(EngineExtension, KeepsBoxesOnTheScreen) {
    platform::Application application({.width = 100, .height = 200});
    // The first argument is the centre of the box. Half the size, 10 and 20, must fit on each
    // side, so 5 moves to 10 and 190 to 180.
    EXPECT_EQ(StrictInScreen({5, 190}, {20, 40}), (platform::Vector2{10, 180}));
    EXPECT_EQ(StrictInScreen({50, 60}, {20, 40}), (platform::Vector2{50, 60}));
}

} // namespace
} // namespace framework
