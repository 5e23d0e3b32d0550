/*
 * Checks that ImGui panels are drawn, take touches before the game does, and survive a panel that
 * throws. Panels come from a Behaviour's OnGui or from a function given to Gui::OnDraw, and run
 * once in each Step.
 */
#include "platform/gui/Gui.h"

#include "base/EngineLog.h"
#include "platform/input/Devices.h"
#include "platform/scene/SceneObject.h"
#include "platform/screen/Screen.h"

#include <gtest/gtest.h>
#include <imgui/imgui.h>

using namespace platform;

namespace {

TEST(Gui, PanelsAreDrawnAndClicked) {
    Application application({.width = 400, .height = 400});
    struct Panel : Behaviour {
        int clicks = 0;
        void OnGui() override {
            ImGui::SetNextWindowPos({50, 50});
            ImGui::SetNextWindowSize({200, 200});
            ImGui::Begin("Panel");
            // Button returns true only in the frame in which it is clicked, so adding its result
            // counts clicks.
            clicks += ImGui::Button("Press", {180, 100});
            ImGui::End();
        }
    };
    const Panel& panel = SceneObject::Create("Panel").Add<Panel>();
    application.Step();
    application.Step();
    EXPECT_NE(Screen::Capture()->Row(150)[150], Color::Black());
    // The panel covers this pixel on the whole screen but isn't part of the Ui layer.
    EXPECT_EQ(Screen::Capture(Layer::Ui)->Row(150)[150], Color::Black());
    // ImGui counts y from the top, so the point is flipped for the touch.
    const Vector2 button = Screen::Flip({150, 130});
    Devices::Touch(0, TouchPhase::Began, button);
    application.Step();
    EXPECT_TRUE(Input::Touches().empty()); // hidden from the game
    Devices::Touch(0, TouchPhase::Ended, button);
    application.Step();
    application.Step();
    EXPECT_EQ(panel.clicks, 1);
    // Outside the panel, so the game gets this touch.
    Devices::Touch(0, TouchPhase::Began, {5, 5});
    application.Step();
    EXPECT_EQ(Input::Touches().size(), 1);
}

TEST(Gui, AFailingPanelLeavesTheOthers) {
    Application application({.width = 400, .height = 400});
    base::EngineLog::SetQuiet(true);
    const auto broken = Gui::OnDraw([] {
        ImGui::Begin("Broken");
        ImGui::BeginChild("Inside");
        ImGui::PushID(1);
        // Leaves a window, a child and an id open. They must be closed for it, or the next panel
        // would be drawn inside them.
        throw std::runtime_error("broken");
    });
    int drawn = 0;
    const auto sound = Gui::OnDraw([&drawn] {
        ImGui::Begin("Sound");
        drawn++;
        ImGui::End();
    });
    application.Step();
    application.Step();
    // One for each step, so the failure stops neither the other panel nor the next frame.
    EXPECT_EQ(drawn, 2);
    base::EngineLog::SetQuiet(false);
}

} // namespace
