// A window: a top-level component that is shown and hidden as a whole.
//
//   Ref<Window> window = Make<Window>();
//   window->SetContentPane(Package::Create<Mail::UI_MailWnd>());
//   window->Show();                          in front of the others; calls OnInit the first time
#pragma once

#include "platform/ui/Component.h"

namespace platform::ui {

// The rectangle in which an element is drawn, in local units. An element that spans its window's content is extended to
// span the screen, since windows are narrower than a wide screen.
Rect SpreadOf(const Element& element);

class Window : public Component {
public:
    Maybe<Component> ContentPane() const { return pane_.Get(); }
    void SetContentPane(Ref<Component> pane);

    void Show();
    void Hide();
    bool IsShowing() const { return Parent() != nullptr; }
    bool IsTop() const;
    void BringToFront();
    // A modal window darkens everything below it and blocks touches there.
    void SetModal(bool isModal);

    void Dispose() override;
    Element* HitTest(Vector2 pointInParent) override;

protected:
    virtual void OnInit() {}
    virtual void OnWindowShown() {}
    virtual void OnWindowHidden() {}
    void DrawBehind(Canvas& canvas) override;

private:
    Ref<Component> pane_;
    bool isInitialized_ = false;
    bool isModal_ = false;
};

} // namespace platform::ui
