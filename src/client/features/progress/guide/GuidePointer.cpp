#include "client/features/progress/guide/GuidePointer.h"

#include "base/ParseNumber.h"
#include "base/Split.h"
#include "platform/loop/Loop.h"
#include "platform/ui/Button.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Loader.h"
#include "platform/ui/Root.h"
#include "platform/ui/TextField.h"

#include <algorithm>
#include <limits>
#include <utility>
#include <vector>

namespace platform::ui::General {

COMPONENT(UI_GuidePointer)

namespace {

constexpr int LongestRequest = 12; // in frames. Its mask covers the screen, too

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

// Texts, and buttons but for rows, cards and others that fill a part of the screen.
void CollectContents(const Component& parent, const Element* except, std::vector<Rect>& contents) {
    constexpr Vector2 LargestButton{700, 200};
    constexpr float Margin = 8;
    for (const Ref<Element>& child : parent.Children()) {
        if (child.Get() == except || !child->IsVisibleInParent()) continue;
        const auto text = child->As<TextField>();
        const bool isButton =
            child->As<Button>() && child->Width() <= LargestButton.x && child->Height() <= LargestButton.y;
        const int weight = isButton ? 3 : text && !text->Text().empty() ? 1 : 0; // a button has a caption, too
        contents.insert(contents.end(), weight, Rect::Of(child->LocalToRoot(), child->Size()).Grown(Margin));
        const auto loader = child->As<Loader>();
        const Component* inner = loader ? loader->Component().Get() : child->AsComponent();
        if (inner) CollectContents(*inner, except, contents);
    }
}

const Component* WindowOf(const Element& element) {
    const Component* window = element.Parent();
    while (window->Parent() && window->Parent().Get() != &Root::Inst()) window = window->Parent();
    return window;
}

float CoveredArea(const Rect& a, const Rect& b) {
    const float width = std::min(a.Right(), b.Right()) - std::max(a.x, b.x);
    const float height = std::min(a.Bottom(), b.Bottom()) - std::max(a.y, b.y);
    return std::max(0.0f, width) * std::max(0.0f, height);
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
    frames_ = 0;
    coveredFrames_ = LongestRequest; // doesn't flash up behind a window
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

// The bubble's place, from the target's middle, at which it covers the least. It stays near the target and towards the
// middle of the screen if that makes no difference.
Vector2 UI_GuidePointer::BestPlace(Vector2 middle, float targetHeight) const {
    constexpr float Margin = 24;
    const float gap = targetHeight / 2 + 70; // the hand is there
    const float farthest = gap + 450;
    constexpr float Step = 15;
    constexpr float DistanceWeight = 25; // in covered units of area
    constexpr float OtherSideWeight = 4000;
    constexpr float AsideWeight = 1000;
    constexpr float TouchWeight = 12000; // a caption that is half covered can't be read either
    std::vector<Rect> contents;
    CollectContents(*WindowOf(*this), this, contents);
    const Vector2 screen = Root::Inst().Size();
    const float bottom =
        std::min(screen.y, Parent()->LocalToRoot(Parent()->Size()).y); // a page ends above the hall's buttons
    const Vector2 size = m_bubble->Size();
    const bool isAbove = middle.y > screen.y / 2;
    const float free = std::max(Margin, screen.x - size.x - Margin);
    const auto leftFor = [&](float share) { return std::clamp(middle.x - size.x * share, Margin, free) - middle.x; };
    Vector2 best{leftFor(0.5f), isAbove ? -gap - size.y : gap};
    float leastCost = std::numeric_limits<float>::max();
    for (const float share : {0.5f, 0.05f, 0.95f}) // of the bubble that lies to the left of the target's middle
        for (const bool goesUp : {isAbove, !isAbove})
            for (float distance = gap; distance < farthest; distance += Step) {
                const Vector2 place{leftFor(share), goesUp ? -distance - size.y : distance};
                const Rect bubble = Rect::Of(middle + place, size);
                if (bubble.y < 0 || bubble.Bottom() > bottom) break;
                float cost = (distance - gap) * DistanceWeight + (goesUp == isAbove ? 0 : OtherSideWeight) +
                             (share == 0.5f ? 0 : AsideWeight);
                for (const Rect& content : contents)
                    if (const float covered = CoveredArea(bubble, content); covered > 0) cost += TouchWeight + covered;
                if (cost < leastCost) {
                    leastCost = cost;
                    best = place;
                }
            }
    return best;
}

// The hand comes from the bubble's side and, near the screen's edge, from the middle of the screen. It touches the
// target's rim, as captions and prices stand in the middle. Its picture points to the lower right, and turns around the
// fingertip.
void UI_GuidePointer::PlaceFinger(float middleX, float targetHeight, bool isAbove) const {
    constexpr float RimDepth = 12;
    const float tipDistance = std::max(targetHeight / 2 - RimDepth, 0.0f);
    const float handWidth = m_finger->Width();
    if (isAbove)
        m_finger->SetRotation(middleX > handWidth ? 0 : 90);
    else
        m_finger->SetRotation(middleX < Root::Inst().Size().x - handWidth ? 180 : -90);
    const Vector2 tip{m_finger->Width() * m_finger->Pivot().x, m_finger->Height() * m_finger->Pivot().y};
    m_finger->SetTopLeft({-tip.x, (isAbove ? -tipDistance : tipDistance) - tip.y});
}

// As narrow as the lines allow, so that none holds a single word.
void UI_GuidePointer::FitBubble() const {
    constexpr float LongestLine = 620;
    constexpr float Step = 20;
    constexpr Vector2 Padding{60, 56};
    const auto heightFor = [this](float width) {
        m_title->SetSize({width, m_title->Height()});
        return m_title->TextHeight();
    };
    const float height = heightFor(LongestLine);
    float width = LongestLine;
    while (width > Step && heightFor(width - Step) <= height) width -= Step;
    heightFor(width);
    m_bubble->SetSize(m_title->Size() + Padding);
}

void UI_GuidePointer::PlaceRing(Vector2 middle, Vector2 targetSize) const {
    constexpr float Gap = 10;
    const Rect ring =
        Rect::Of(middle - targetSize / 2, targetSize).Grown(Gap).Common(Rect::Of({}, Root::Inst().Size()));
    m_ring->SetSize(ring.Size());
    m_ring->SetTopLeft(ring.Corner() - middle);
}

void UI_GuidePointer::Place() {
    constexpr int FramesBetweenSearches = 15;
    const Maybe<Element> target = FindTarget();
    if (!target) return SetAlpha(0);
    const Vector2 middle = target->GetMiddlePos();
    const Element* touched = Root::Inst().HitTest(middle);
    coveredFrames_ = touched && !touched->IsInside(WindowOf(*this)) ? coveredFrames_ + 1 : 0;
    SetAlpha(coveredFrames_ > LongestRequest ? 0 : 1);
    SetPosition(Parent()->RootToLocal(middle));
    if (std::exchange(screen_, Root::Inst().Size()) != Root::Inst().Size()) frames_ = 0;
    if (frames_ == 0) FitBubble();
    const Vector2 size = m_bubble->Size();
    const Vector2 targetSize = target->LocalToRoot(target->Size()) - target->LocalToRoot();
    if (frames_++ % FramesBetweenSearches == 0) place_ = BestPlace(middle, targetSize.y);
    const bool isAbove = place_.y < 0;
    m_bubble->SetTopLeft(place_);
    m_title->SetTopLeft({place_.x + (size.x - m_title->Width()) / 2, m_bubble->Y() + (size.y - m_title->Height()) / 2});
    PlaceRing(middle, targetSize);
    PlaceFinger(middle.x, targetSize.y, isAbove);
}

} // namespace platform::ui::General
