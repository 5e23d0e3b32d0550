#include "client/features/progress/guide/GuidePointer.h"

#include "base/ParseNumber.h"
#include "base/Split.h"
#include "platform/loop/Loop.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Root.h"

#include <algorithm>

namespace platform::ui::General {

COMPONENT(UI_GuidePointer)

namespace {

Maybe<Element> ChildAt(const Component& parent, std::string_view name) {
    const auto number = base::ParseNumber<int>(name);
    if (!number) return parent.GetChild(name);
    const int index = *number < 0 ? parent.NumChildren() + *number : *number;
    return index >= 0 && index < parent.NumChildren() ? parent.GetChildAt(index) : nullptr;
}

// Pages that were scrolled away are still shown.
bool IsOnScreenAt(Vector2 point) {
    const Vector2 screen = Root::Inst().Size();
    return point.x > 0 && point.y > 0 && point.x < screen.x && point.y < screen.y;
}

} // namespace

void UI_GuidePointer::OnConstruct() {
    UI_GuidePointerBase::OnConstruct();
    SetTouchable(false);
}

void UI_GuidePointer::OnVisibleChanged() {
    UI_GuidePointerBase::OnVisibleChanged();
    Follow();
}

void UI_GuidePointer::OnAdded() {
    UI_GuidePointerBase::OnAdded();
    Follow();
}

void UI_GuidePointer::OnRemoved() {
    following_.Cancel();
    UI_GuidePointerBase::OnRemoved();
}

void UI_GuidePointer::Follow() {
    if (!IsOnScreen() || !IsVisibleInParent()) return following_.Cancel();
    if (following_) return;
    Parent()->SetChildIndex(this, Parent()->NumChildren() - 1); // in front of what it points at
    SetAlpha(0);                                                // until it stands at its place
    following_ = Loop::On(Phase::Layout, base::Bind<&UI_GuidePointer::Place>(this));
}

Maybe<Element> UI_GuidePointer::FindTarget() const {
    const Maybe<Component> home = Parent();
    if (!home) return nullptr;
    for (const std::string_view path : base::Split(CustomData(), "|")) {
        Element* found = home;
        for (const std::string_view name : base::Split(path, "/")) {
            Component* parent = found ? found->AsComponent() : nullptr;
            found = parent ? ChildAt(*parent, name).Get() : nullptr;
        }
        if (found && found->IsShown() && IsOnScreenAt(found->GetMiddlePos())) return found;
    }
    return nullptr;
}

void UI_GuidePointer::Place() {
    constexpr float Margin = 24;
    constexpr float Gap = 150; // between the target's middle and the bubble; the hand is there
    const Maybe<Element> target = FindTarget();
    SetAlpha(target ? 1 : 0);
    if (!target) return;
    const Vector2 middle = target->GetMiddlePos();
    const Vector2 screen = Root::Inst().Size();
    SetPosition(Parent()->RootToLocal(middle));
    const bool isAbove = middle.y > screen.y / 2;
    const Vector2 size = m_bubble->Size();
    const float free = std::max(Margin, screen.x - size.x - Margin);
    const float left = std::clamp(middle.x - size.x / 2, Margin, free) - middle.x;
    m_bubble->SetTopLeft({left, isAbove ? -Gap - size.y : Gap});
    m_title->SetTopLeft({left + (size.x - m_title->Width()) / 2, m_bubble->Y() + (size.y - m_title->Height()) / 2});
    m_bubble->SetSize({size.x, m_title->Height() + 56});
    m_finger->SetRotation(isAbove ? 180 : 0);
    m_finger->SetTopLeft({-m_finger->Width() / 2, isAbove ? -m_finger->Height() - 20 : 20});
}

} // namespace platform::ui::General
