// The layer above all windows that carries flying icons, and the bag button that items fly to when the hall's own
// isn't in sight. It takes no input.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::General {
class UI_EntryKnapsack;
class UI_FlyTokenWnd;
} // namespace platform::ui::General

namespace client {

class FlyTokenRootView final : public FGUIBase {
public:
    // Opens the view unless it is open. Null if it can't be opened.
    static Maybe<FlyTokenRootView> Show();
    // Null while it is closed.
    static Maybe<FlyTokenRootView> Find();
    // The parent for flying icons; opens the view.
    static Maybe<ui::Component> Layer();

    Maybe<ui::General::UI_EntryKnapsack> BtnBag() const;
    // Slides the bag button in. A later call replaces `onShown`.
    void ShowKnapsack(Action onShown);
    bool IsBagComing() const;
    // Does nothing unless the bag button is on the screen.
    void HideKnapsack();

    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(ui::Component& pane) override;
    void OnCmd(const ViewCmd& cmd) override;

    Maybe<ui::General::UI_FlyTokenWnd> main_;
};

} // namespace client
