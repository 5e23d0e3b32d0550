// Covers the screen while its content changes.
//
//   TransitionView::Show(false, Bind<&Run::EnterRoom>(this));     called once the screen is covered
//   TransitionView::Close();                                      uncovers it, when the room is there
//
// With autoClose it uncovers the screen by itself.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::General {
class UI_TransitionWnd;
}

namespace client {

class TransitionView : public FGUIBase {
public:
    static void Show(bool autoClose, Action callback = {});
    // If the screen isn't covered yet, the transition is reversed and its callback never runs.
    static void Close();
    // Whether it is on the screen.
    static bool Exit();

    bool OnEscapeButtonDown() override { return false; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    void OnCovered();
    void PlayReverse();
    void OnUncovered();

    Maybe<ui::General::UI_TransitionWnd> main_;
    Action callback_;
    bool autoClose_ = false;
};

} // namespace client
