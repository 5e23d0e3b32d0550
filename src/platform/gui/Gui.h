// Panels for developers, drawn over everything with ImGui. A behaviour draws its own in OnGui:
//
//   #include <imgui/imgui.h>
//   void Inspector::OnGui() {
//       ImGui::Begin("Inspector");
//       if (ImGui::Button("Kill all")) KillAll();
//       ImGui::End();
//   }
#pragma once

#include "platform/Application.h"

namespace platform {

class Gui {
public:
    // For those who are no behaviour: called once a frame, among the panels.
    [[nodiscard]] static Subscription OnDraw(Action draw);
    // The pointer is over a panel, or a panel takes the keys: the game and the UI don't see them then.
    static bool WantsPointer();
    static bool WantsKeys();
    // Without a window, panels have Latin letters only unless this is called.
    static void LoadAllLetters();

private:
    friend class Application;
    static void Update();
    static void TakeInput();
};

} // namespace platform
