// The developers' panel, drawn over the game with ImGui: F12, or three fingers held for two seconds, show and hide it.
// It holds the engine's log, and tabs that tools register in their source files:
//
//   class HierarchyTab final : public DebugTab { void Draw() override { ImGui::Text("..."); } };
//   DEBUG_TAB(HierarchyTab, "Hierarchy")
//
// The panel exists only while the developer aids are on (DebuggerManager).
#pragma once

#include "client/Names.h"
#include "platform/scene/Behaviour.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace client {

class DebugTab {
public:
    virtual ~DebugTab() = default;
    // Each time the tab is selected, or the panel is shown with it.
    virtual void OnShow() {}
    virtual void Draw() = 0;

    struct Declaration {
        const char* title;
        std::unique_ptr<DebugTab> (*make)();
    };
    static std::vector<Declaration>& All();
};

class DebugPanel final : public Behaviour {
public:
    // Shows the panel with a tab; an unknown title leaves the tab as it is. The console command "panel" leads here.
    static void Show(std::string_view title);

private:
    struct Tab {
        const char* title;
        std::unique_ptr<DebugTab> content;
    };

    void OnCreate() override;
    void OnUpdate() override;
    void DrawTabs();

    std::vector<Tab> tabs_;
    const DebugTab* shown_ = nullptr;
    std::string wanted_; // the title of a tab that is to be selected
};

} // namespace client

#define DEBUG_TAB(type, title) \
    [[maybe_unused]] static const bool type##_is_registered = \
        (client::DebugTab::All().push_back( \
             {title, +[]() -> std::unique_ptr<client::DebugTab> { return std::make_unique<type>(); }}), \
         true);
