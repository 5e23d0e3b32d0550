/*
 * Shows and hides windows as children of Root, ties a content pane to the window's size, and lets
 * a modal window dim and block what lies behind it. SpreadOf serves elements that reach across a
 * window: it widens their area to the full width of the root.
 */
#include "platform/ui/Window.h"

#include "platform/draw/Canvas.h"
#include "platform/ui/List.h"
#include "platform/ui/Relations.h"
#include "platform/ui/Root.h"
#include "platform/ui/Theme.h"

namespace platform::ui {

namespace {

bool IsAcrossParent(const Element& element) {
    const Element* parent = Relations::HolderOf(element);
    return parent && element.X() <= 0 && element.X() + element.Width() >= parent->Width();
}

// A window's content, a component across it, a page in a loader that spans it, or one of a list that does.
bool SpansWindow(const Element& element) {
    const Element* holder = Relations::HolderOf(element);
    if (dynamic_cast<const Window*>(holder)) return true;
    if (holder && holder->Kind() == ElementKind::Loader)
        return IsAcrossParent(element) && IsAcrossParent(*holder) && SpansWindow(*holder->Parent());
    const Component* parent = element.Parent();
    if (!parent) return false;
    if (parent->Kind() != ElementKind::List)
        return element.Kind() == ElementKind::Component && IsAcrossParent(element) && SpansWindow(*parent);
    // An item of a paged list may lie beside the visible page, so its width is checked but not its
    // position.
    if (element.Width() < parent->Width()) return false;
    return parent->ScrollPane() && parent->ScrollPane()->IsPaged() && IsAcrossParent(*parent) &&
           SpansWindow(*parent->Parent());
}

} // namespace

Rect SpreadOf(const Element& element) {
    const Rect own{0, 0, element.Width(), element.Height()};
    if (!SpansWindow(element) && !(IsAcrossParent(element) && SpansWindow(*Relations::HolderOf(element)))) return own;
    const float left = element.LocalToRoot().x;
    // In the element's own coordinates, the root's left edge is at -left. For an element 800 wide
    // at 100 in a root 1000 wide, from is -100 and the width max(800, 900) + 100 = 1000.
    const float from = std::min(0.0f, -left);
    return {from, 0, std::max(own.width, Root::Inst().Width() - left) - from, own.height};
}

void Window::SetContentPane(Ref<Component> pane) {
    if (pane_ == pane) return;
    if (const Ref<Component> before = std::exchange(pane_, pane)) RemoveChild(before);
    if (!pane) return;
    AddChildAt(pane, 0);
    pane->SetTopLeft({});
    SetSize(pane->Size());
    // Added after the window has taken over the pane's size; from here on the pane's size is tied
    // to the window's.
    pane->Relations().Add(nullptr, {.isVertical = false, .own = Edge::Size});
    pane->Relations().Add(nullptr, {.isVertical = true, .own = Edge::Size});
}

void Window::Show() {
    const Ref<Window> keep(this);
    if (IsShowing()) return BringToFront();
    Root::Inst().AddChild(keep);
    if (!std::exchange(isInitialized_, true)) OnInit();
    // OnInit runs once, at the first Show, with the window already added. It may hide the window
    // again, and then OnWindowShown is skipped.
    if (IsShowing()) OnWindowShown();
}

void Window::Hide() {
    if (!IsShowing()) return;
    // Removal may release the last other reference, and OnWindowHidden still has to run.
    const Ref<Window> keep(this);
    RemoveFromParent();
    OnWindowHidden();
}

bool Window::IsTop() const {
    const Component* parent = Parent();
    return parent && parent->Children().back() == this;
}

void Window::BringToFront() {
    if (Component* parent = Parent()) parent->SetChildIndex(this, parent->NumChildren() - 1);
}

void Window::Dispose() {
    Hide();
    Component::Dispose();
}

void Window::SetModal(bool isModal) {
    isModal_ = isModal;
    Redraw();
}

Element* Window::HitTest(Vector2 pointInParent) {
    if (Element* hit = Component::HitTest(pointInParent)) return hit;
    // A modal window claims points that its content doesn't, even outside its bounds, so they
    // don't reach elements behind it.
    return isModal_ && IsVisibleInParent() ? this : nullptr;
}

void Window::DrawBehind(Canvas& canvas) {
    if (isModal_) {
        const Vector2 corner = LocalToRoot();
        // Drawing uses the window's coordinates: for a window at (100, 50), the root's corner is
        // at (-100, -50).
        canvas.Fill(Rect::Of(-corner, Root::Inst().Size()), Theme::Get().Color("dim"));
    }
    Component::DrawBehind(canvas);
}

} // namespace platform::ui
