/*
 * Holds an ordered list of child elements and passes drawing, touches and layout changes down to
 * them. Drawing goes through the list forwards and hit testing backwards, so what is drawn on top
 * is hit first; both apply the same scroll offset. Size and page changes reach the children's
 * relations and gears from here. Children, controllers and transitions are held by reference and
 * point back at their component, and these links must be cleared when the two part.
 */
#include "platform/ui/Component.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "platform/draw/Canvas.h"
#include "platform/ui/Controller.h"
#include "platform/ui/Flow.h"
#include "platform/ui/Gears.h"
#include "platform/ui/Package.h"
#include "platform/ui/Relations.h"
#include "platform/ui/Root.h"
#include "platform/ui/ScrollPane.h"
#include "platform/ui/Skin.h"
#include "platform/ui/Transition.h"
#include "platform/ui/Window.h"

#include <algorithm>

namespace platform::ui {

Component::Component() = default;

// Others may still hold references to these objects, so their links back are cleared before the
// component is gone.
Component::~Component() {
    for (const Ref<Element>& child : children_) child->parent_ = nullptr;
    for (const Ref<Controller>& controller : controllers_) controller->owner_ = nullptr;
    for (const Ref<Transition>& transition : transitions_) transition->owner_ = nullptr;
    if (scroll_) scroll_->owner_ = nullptr;
}

Maybe<Element> Component::GetChildAt(int index) const {
    return index >= 0 && index < NumChildren() ? children_[static_cast<size_t>(index)].Get() : nullptr;
}

Maybe<Element> Component::GetChild(std::string_view name) const {
    for (const Ref<Element>& child : children_)
        if (child->Name() == name) return child.Get();
    return nullptr;
}

int Component::GetChildIndex(const Element* child) const {
    for (size_t i = 0; i < children_.size(); i++)
        if (children_[i].Get() == child) return static_cast<int>(i);
    return -1;
}

// A child that is already here is just moved. One from elsewhere leaves its old parent first. The
// index is clamped, so 99 with three children appends. Taking in an element that this one is
// inside of would make a cycle, hence the exception.
Element* Component::AddChildAt(Ref<Element> child, int index) {
    if (!child) throw base::ArgumentNullException("There is no child to add to " + Name());
    if (child->parent_ == this) {
        SetChildIndex(child, index);
        return child;
    }
    if (IsInside(child)) throw base::ArgumentException(Name() + " can't hold what it is part of");
    child->RemoveFromParent();
    // The reference is moved into the list below, so a plain pointer is kept for the calls after
    // it.
    Element* added = child;
    child->parent_ = this;
    children_.insert(children_.begin() + std::clamp(index, 0, NumChildren()), std::move(child));
    if (IsOnScreen()) added->TellScreen(true);
    Redraw();
    return added;
}

// The child is out of the list and has no parent before it hears that it left the screen, so code
// run by that sees the finished removal. The local reference keeps it alive after the erase.
Ref<Element> Component::RemoveChildAt(int index) {
    if (index < 0 || index >= NumChildren()) base::ThrowOutOfRange(index, children_.size());
    const Ref<Element> child = std::move(children_[static_cast<size_t>(index)]);
    children_.erase(children_.begin() + index);
    child->parent_ = nullptr;
    child->SetGroup(nullptr);
    child->isUnsettled_ = child->AsComponent() && child->AsComponent()->flow_;
    child->TellScreen(false);
    Redraw();
    return child;
}

void Component::RemoveChild(Element* child) {
    if (const int index = GetChildIndex(child); index >= 0) RemoveChildAt(index);
}

void Component::RemoveChildren() {
    while (!children_.empty()) RemoveChildAt(NumChildren() - 1);
}

// Rotating shifts only the children between the two places and keeps their order: in A B C D,
// moving 0 to 2 gives B C A D, and moving 3 to 1 gives A D B C.
void Component::SetChildIndex(Element* child, int index) {
    const int from = GetChildIndex(child);
    if (from < 0) throw base::ArgumentException(Name() + " has no such child");
    const int to = std::clamp(index, 0, NumChildren() - 1);
    if (from == to) return;
    const auto begin = children_.begin();
    if (from < to)
        std::rotate(begin + from, begin + from + 1, begin + to + 1);
    else
        std::rotate(begin + to, begin + from, begin + from + 1);
    Redraw();
}

Maybe<Controller> Component::GetController(std::string_view name) const {
    for (const Ref<Controller>& controller : controllers_)
        if (controller->Name() == name) return controller.Get();
    return nullptr;
}

void Component::AddController(Ref<Controller> controller) {
    controller->owner_ = this;
    controllers_.push_back(std::move(controller));
}

Maybe<Transition> Component::GetTransition(std::string_view name) const {
    for (const Ref<Transition>& transition : transitions_)
        if (transition->Name() == name) return transition.Get();
    return nullptr;
}

void Component::AddTransition(Ref<Transition> transition) {
    transition->owner_ = this;
    transitions_.push_back(std::move(transition));
}

void Component::SetClipped(bool isClipped) {
    isClipped_ = isClipped;
    Redraw();
}

void Component::SetSkin(std::shared_ptr<const Skin> skin) {
    skin_ = std::move(skin);
    Redraw();
}

void Component::Dispose() {
    if (IsDisposed()) return;
    const Ref<Element> keep(this);
    Element::Dispose();
    for (const Ref<Transition>& transition : transitions_) transition->Stop(false);
    for (const Ref<Controller>& controller : controllers_) controller->OnChanged().Clear();
    if (scroll_) scroll_->StopGliding();
    // A child's Dispose may itself change the list, so the last child is compared again before it
    // is removed.
    while (!children_.empty()) {
        const Ref<Element> child = children_.back();
        child->Dispose();
        if (!children_.empty() && children_.back().Get() == child.Get()) RemoveChildAt(NumChildren() - 1);
    }
}

Vector2 Component::ContentOffset() const {
    return scroll_ ? scroll_->ContentPlace() : Vector2();
}

bool Component::IsHitInside(Vector2 local) const {
    return isOpaque_ && SpreadOf(*this).Contains(local);
}

// The point is brought into this component's coordinates by undoing its placement, then into the
// content's by taking off the scroll offset: with an offset of -300, a touch at y = 50 meets the
// content at 350.
Element* Component::HitTest(Vector2 pointInParent) {
    if (!IsTouchable() || !IsVisibleInParent()) return nullptr;
    const Vector2 local = PlaceInParent().Inverse().Apply(pointInParent);
    const bool isInside = Rect::Of({}, Size()).Contains(local);
    if ((isClipped_ || scroll_) && !isInside) return nullptr;
    const Vector2 inContent = local - ContentOffset();
    // The surfaces of a page span the screen, but take no touches from the pages beside it.
    const auto isBeside = [&](const Element& child) {
        // Applies only to children at least as wide as the view. With a view 500 wide, a point at
        // x = 620 skips the page at 0 to 500, even if something in it reaches that far.
        return scroll_ && scroll_->IsPaged() && child.Width() >= scroll_->ViewWidth() &&
               !Rect::Of(child.TopLeft(), child.Size()).Contains(inContent);
    };
    for (size_t i = children_.size(); i > 0; i--) {
        if (isBeside(*children_[i - 1])) continue;
        if (Element* hit = children_[i - 1]->HitTest(inContent)) return hit;
    }
    // A scrolling component takes the touches that scroll it.
    return IsHitInside(local) || (scroll_ && scroll_->TouchEffect() && isInside) ? this : nullptr;
}

// The background is drawn before the clip and the offset, so it stays in place while the content
// scrolls.
void Component::Draw(Canvas& canvas) {
    DrawBehind(canvas);
    if (children_.empty()) return;
    if (scroll_)
        canvas.Clip({0, 0, Width(), Height()});
    else if (isClipped_)
        canvas.Clip(SpreadOf(*this));
    if (const Vector2 offset = ContentOffset(); offset != Vector2()) canvas.Move(offset);
    for (const Ref<Element>& child : children_) child->DrawInParent(canvas);
}

void Component::DrawBehind(Canvas& canvas) {
    if (skin_) skin_->Draw(canvas, SpreadOf(*this));
}

void Component::SetGreyed(bool isGreyed) {
    Element::SetGreyed(isGreyed); // drawing applies it to the children
}

// Applying gears may change the list, so the loop goes by index and holds a reference to the child
// at work. The component's own gears come after those of its children, and the scroll pane last.
void Component::PageChanged(Controller* controller) {
    const Ref<Element> keep(this);
    for (size_t i = 0; i < children_.size(); i++) {
        const Ref<Element> child = children_[i];
        if (child->gears_) child->gears_->Apply(controller);
    }
    if (gears_) gears_->Apply(controller);
    if (scroll_ && scroll_->pageController_.Get() == controller) scroll_->PageSelected();
    Redraw();
}

void Component::SiblingChanged(Element* child, const Rect& from, const Rect& to) {
    for (size_t i = 0; i < children_.size(); i++)
        if (children_[i]->relations_) children_[i]->relations_->Follow(child, from, to);
}

void Component::InvalidateFlow() {
    if (flow_) flow_->Invalidate();
}

void Component::ChildResized(Element*) {
    InvalidateFlow();
    if (scroll_) scroll_->FitContent();
}

// Null in place of a sibling stands for this component: the children's relations follow its own
// size change, given as two rectangles at the origin.
void Component::OnSizeSet(Vector2 before) {
    const Vector2 now{width_, height_};
    InvalidateFlow();
    if (scroll_) scroll_->OwnerResized();
    for (size_t i = 0; i < children_.size(); i++)
        if (children_[i]->relations_)
            children_[i]->relations_->Follow(nullptr, Rect::Of({}, before), Rect::Of({}, now));
}

// An autoTimes_ of 0 means no automatic start. The temporary reference keeps a child alive during
// the call, even if it leaves the list meanwhile.
void Component::OnAdded() {
    for (size_t i = 0; i < transitions_.size(); i++)
        if (transitions_[i]->autoTimes_)
            transitions_[i]->Play(transitions_[i]->autoTimes_, transitions_[i]->autoDelay_);
    for (size_t i = 0; i < children_.size(); i++) Ref<Element>(children_[i])->TellScreen(true);
}

void Component::OnRemoved() {
    for (size_t i = 0; i < transitions_.size(); i++)
        if (transitions_[i]->autoTimes_) transitions_[i]->Stop();
    for (size_t i = 0; i < children_.size(); i++) Ref<Element>(children_[i])->TellScreen(false);
}

Element* Component::MemberAt(int index) const {
    return index < static_cast<int>(members_.size()) ? members_[static_cast<size_t>(index)].Get() : nullptr;
}

// The member must have the expected class name and come from the same package as this component;
// otherwise an error is logged and null returned. The void* is made from an Element*, so it has to
// be cast back to that type first.
void* Component::ComponentMember(int index, std::string_view className) const {
    Element* element = MemberAt(index);
    auto* member = element ? element->AsComponent() : nullptr;
    const Package* package = Item() ? Item()->Owner : nullptr;
    if (member && member->className_ == className && member->Item() && member->Item()->Owner == package) return element;
    ReportMember(index, className);
    return nullptr;
}

// If the index is past the end, the member keeps its value and an error is logged.
void Component::BindMember(Maybe<Controller>& member, int index) {
    if (index < static_cast<int>(memberControllers_.size()))
        member = memberControllers_[static_cast<size_t>(index)].Get();
    else
        ReportMember(index, "Controller");
}

void Component::BindMember(Maybe<Transition>& member, int index) {
    if (index < static_cast<int>(memberTransitions_.size()))
        member = memberTransitions_[static_cast<size_t>(index)].Get();
    else
        ReportMember(index, "Transition");
}

// An element is described by its class name if it has one, else by its C++ type.
void Component::ReportMember(int index, std::string_view expected) const {
    const Element* found = MemberAt(index);
    const auto* component = dynamic_cast<const Component*>(found);
    base::EngineLog::Error(base::Format("Member {0} of {1}/{2} ({3}) is {4}, not {5}.", index,
                                        Item() ? Item()->Owner->Name() : std::string(), Item() ? Item()->Name : Name(),
                                        found ? found->Name() : std::string(),
                                        !found                                        ? "missing"
                                        : component && !component->className_.empty() ? component->className_
                                                                                      : base::TypeName(typeid(*found)),
                                        expected));
}

} // namespace platform::ui
