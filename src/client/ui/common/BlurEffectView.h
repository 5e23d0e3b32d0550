// A blurred still of the screen, shown behind a window that has a child named "Blur". FGUIBase opens and places it.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::General {
class UI_BlurWnd;
}

namespace client {

class BlurEffectView final : public FGUIBase {
public:
    // Pixels per UI unit that a capture needs. Blurring hides the missing detail.
    static constexpr float CaptureScale = 0.2f;

    // `screen` is a capture of the whole UI root. A blur that is already open is replaced.
    static Maybe<BlurEffectView> Show(Ref<Picture> screen);
    // False after the player has resized the game's window.
    static bool FitsScreen(const Picture& screen);
    bool Shows(const Picture& screen) const { return Param<Ref<Picture>>(0).Get() == &screen; }

    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void CoverScreen();

    Maybe<ui::General::UI_BlurWnd> main_;
    Subscription refresh_;
};

} // namespace client
