/*
 * Adds the registered tabs to the engine's ImGui console and follows which one is shown. OnCreate
 * makes the content of each declared tab and hands DrawTabs to the console. Show only stores a
 * title in wanted_; the next DrawTabs selects that tab and clears the request. shown_ holds the
 * tab drawn last, so that OnShow runs once for each selection.
 */
#include "client/debug/DebugPanel.h"

#include "client/debug/DeveloperCommands.h"
#include "framework/common/EngineGuiConsole.h"
#include "platform/input/Input.h"
#include "platform/scene/SceneObject.h"

#include <imgui/imgui.h>

#include <algorithm>

namespace client {

std::vector<DebugTab::Declaration>& DebugTab::All() {
    // A local static is built on first use, so tabs can register during static initialization in
    // whatever order the source files come.
    static std::vector<Declaration> tabs;
    return tabs;
}

void DebugPanel::OnCreate() {
    for (const DebugTab::Declaration& tab : DebugTab::All()) tabs_.push_back({tab.title, tab.make()});
    // Registration order across source files is not fixed; sorting by the title's text, not its
    // pointer, keeps the tabs in place.
    std::ranges::sort(tabs_, {}, [](const Tab& tab) { return std::string_view(tab.title); });
    Owner().GetOrAdd<EngineGuiConsole>().DrawMoreTabs = Bind<&DebugPanel::DrawTabs>(this);
}

void DebugPanel::OnUpdate() {
    EngineGuiConsole& console = Owner().GetOrAdd<EngineGuiConsole>();
    if (Input::IsKeyDown(Key::F12)) console.Visible = !console.Visible;
    // Forgetting the tab makes OnShow run again when the panel reappears.
    if (!console.Visible) shown_ = nullptr;
}

void DebugPanel::DrawTabs() {
    bool isAnyShown = false;
    for (const Tab& tab : tabs_) {
        const ImGuiTabItemFlags flags = tab.title == wanted_ ? ImGuiTabItemFlags_SetSelected : 0;
        if (!ImGui::BeginTabItem(tab.title, nullptr, flags)) continue;
        isAnyShown = true;
        if (std::exchange(shown_, tab.content.get()) != tab.content.get()) tab.content->OnShow();
        ImGui::BeginChild(tab.title);
        tab.content->Draw();
        ImGui::EndChild();
        ImGui::EndTabItem();
    }
    if (!isAnyShown) shown_ = nullptr;
    wanted_.clear();
}

void DebugPanel::Show(std::string_view title) {
    const auto console = EngineGuiConsole::Instance();
    const auto panel = console ? console->Owner().Get<DebugPanel>() : nullptr;
    if (!panel) return;
    console->Visible = true;
    panel->wanted_ = title;
}

DEVELOPER_COMMAND(panel) {
    const std::string* title = arguments.empty() ? nullptr : arguments[0].As<std::string>();
    DebugPanel::Show(title ? *title : "Tools");
}

} // namespace client
