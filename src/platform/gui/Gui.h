// Developer panels, drawn over everything with ImGui. A behaviour draws its own in OnGui:
//
//   #include <imgui/imgui.h>
//   void Inspector::OnGui() {
//       ImGui::Begin("Inspector");
//       if (ImGui::Button("Kill all")) KillAll();
//       ImGui::End();
//   }
#pragma once

#include "platform/Application.h"
#include "platform/math/Vector2.h"

namespace platform {

class Gui {
public:
    // For code outside behaviours: called once a frame, when panels are drawn.
    [[nodiscard]] static Subscription OnDraw(Action draw);
    // Whether a panel takes a touch at this point, or the keyboard. The game and the UI then don't get that input.
    static bool WantsTouch(Vector2 point);
    static bool WantsKeys();
    static bool WantsText(); // a text field has the focus
    // Without a window, panels can only show Latin letters unless this is called.
    static void LoadAllLetters();

    // The windows that are begun while it exists have letters of this height, in whole pixels.
    class LetterSize {
    public:
        explicit LetterSize(float pixels);
        ~LetterSize();
        LetterSize(const LetterSize&) = delete;
        LetterSize& operator=(const LetterSize&) = delete;

    private:
        float scaleBefore_;
    };

private:
    friend class Application;
    static void Update();
    static void TakeInput();
};

} // namespace platform
