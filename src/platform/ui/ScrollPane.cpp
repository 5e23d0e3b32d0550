#include "platform/ui/ScrollPane.h"

#include "platform/tween/Ease.h"
#include "platform/ui/Controller.h"
#include "platform/ui/List.h"
#include "platform/ui/Root.h"

#include <algorithm>
#include <cmath>

namespace platform::ui {

ScrollFeel& ScrollFeel::Get() {
    static ScrollFeel feel;
    return feel;
}

ScrollPane::ScrollPane(Component* owner, ScrollAxis axis) : owner_(owner), axis_(axis) {
    viewSize_ = owner->Size();
}

const ScrollPane& ScrollPane::Settled() const {
    auto* list = dynamic_cast<List*>(owner_);
    // While a list places its items, its frame would measure it by their old places.
    if (list && list->isArranging_) return *this;
    static_cast<void>(owner_->Size()); // the frame that it stands in may resize it now
    if (list) list->EnsureLayout();
    return *this;
}

void ScrollPane::SetMargin(float left, float top, float right, float bottom) {
    margin_ = {left, top, right, bottom};
    OwnerResized();
}

void ScrollPane::SetForceSensitivity() {
    sensitivity_ = {ScrollFeel::Get().forcedDragStartX, ScrollFeel::Get().forcedDragStartY};
}

void ScrollPane::OwnerResized() {
    viewSize_ = {std::max(0.0f, owner_->Width() - margin_.left - margin_.right),
                 std::max(0.0f, owner_->Height() - margin_.top - margin_.bottom)};
    if (!isDragged_ && !isGliding_) MoveTo(Clamped(position_));
}

void ScrollPane::SetContentSize(Vector2 size) {
    if (contentSize_ == size) return;
    contentSize_ = size;
    if (!isDragged_ && !isGliding_) MoveTo(Clamped(position_));
}

void ScrollPane::FitContent() {
    Vector2 size;
    for (const Ref<Element>& child : owner_->Children()) {
        if (!child->IsVisible()) continue;
        const Vector2 end = child->TopLeft() + child->Size();
        size = {std::max(size.x, end.x), std::max(size.y, end.y)};
    }
    SetContentSize(size);
}

Vector2 ScrollPane::Farthest() const {
    return {axis_ == ScrollAxis::Vertical ? 0 : std::max(0.0f, contentSize_.x - viewSize_.x),
            axis_ == ScrollAxis::Horizontal ? 0 : std::max(0.0f, contentSize_.y - viewSize_.y)};
}

Vector2 ScrollPane::Clamped(Vector2 position) const {
    const Vector2 end = Farthest();
    return {std::clamp(position.x, 0.0f, end.x), std::clamp(position.y, 0.0f, end.y)};
}

bool ScrollPane::IsBottomMost() const {
    return PosY() >= Farthest().y - 0.5f;
}

bool ScrollPane::IsRightMost() const {
    return PosX() >= Farthest().x - 0.5f;
}

void ScrollPane::SetPosition(Vector2 position, bool isAnimated) {
    Settled();
    position = Clamped(position);
    if (isAnimated) {
        if (position != position_) GlideTo(position, ScrollFeel::Get().snapSeconds);
        return;
    }
    StopGliding();
    MoveTo(position);
}

void ScrollPane::ScrollToView(const Rect& place, bool isAnimated, bool isFirst) {
    Settled();
    const auto along = [&](float position, float view, float from, float size) {
        if (isFirst || size >= view || from < position) return from;
        return std::max(position, from + size - view);
    };
    SetPosition(
        {along(position_.x, viewSize_.x, place.x, place.width), along(position_.y, viewSize_.y, place.y, place.height)},
        isAnimated);
}

void ScrollPane::ScrollToView(const Element* child, bool isAnimated, bool isFirst) {
    if (!child || !child->IsInside(owner_) || child == owner_) return;
    Settled();
    const Vector2 corner = owner_->RootToLocal(child->LocalToRoot()) - ContentPlace();
    ScrollToView(Rect::Of(corner, child->Size()), isAnimated, isFirst);
}

bool ScrollPane::IsChildInView(const Element* child) const {
    const Vector2 corner = child->TopLeft() - Position();
    return Rect::Of(corner, child->Size()).Overlaps(Rect::Of({}, viewSize_));
}

int ScrollPane::CurrentPageX() const {
    return viewSize_.x > 0 ? static_cast<int>(std::lround(PosX() / viewSize_.x)) : 0;
}

int ScrollPane::CurrentPageY() const {
    return viewSize_.y > 0 ? static_cast<int>(std::lround(PosY() / viewSize_.y)) : 0;
}

void ScrollPane::SetCurrentPageX(int page, bool isAnimated) {
    SetPosX(static_cast<float>(page) * viewSize_.x, isAnimated);
}

void ScrollPane::SetCurrentPageY(int page, bool isAnimated) {
    SetPosY(static_cast<float>(page) * viewSize_.y, isAnimated);
}

void ScrollPane::SetPageController(Controller* controller) {
    pageController_ = Ref<Controller>(controller);
    TellPage();
}

void ScrollPane::TellPage() {
    if (!pageController_ || isTellingPage_) return;
    const int page = axis_ == ScrollAxis::Vertical ? CurrentPageY() : CurrentPageX();
    isTellingPage_ = true;
    pageController_->TrySetSelectedIndex(page);
    isTellingPage_ = false;
}

void ScrollPane::PageSelected() {
    if (isTellingPage_) return;
    if (axis_ == ScrollAxis::Vertical)
        SetCurrentPageY(pageController_->SelectedIndex());
    else
        SetCurrentPageX(pageController_->SelectedIndex());
}

void ScrollPane::MoveTo(Vector2 position) {
    if (position == position_) return;
    const Ref<ScrollPane> keep(this);
    position_ = position;
    if (auto* list = dynamic_cast<List*>(owner_)) list->Scrolled();
    owner_->Redraw();
    if (!isDragged_ && !isGliding_) TellPage();
    owner_->Raise(EventType::Scroll);
}

void ScrollPane::GlideTo(Vector2 position, float seconds) {
    glideFrom_ = position_;
    glideTo_ = position;
    glideTime_ = 0;
    glideSeconds_ = seconds;
    if (isGliding_) return;
    isGliding_ = true;
    Root::Inst().panes_.emplace_back(this);
}

void ScrollPane::StopGliding() {
    isGliding_ = false;
}

bool ScrollPane::Advance(float seconds) {
    if (!isGliding_ || !owner_) return false;
    glideTime_ = std::min(glideTime_ + seconds, glideSeconds_);
    const bool isOver = glideTime_ >= glideSeconds_;
    const ScrollFeel& feel = ScrollFeel::Get();
    const float share = isOver      ? 1
                        : feel.ease ? feel.ease(glideTime_, glideSeconds_)
                                    : Eased(Ease::OutQuint, glideTime_ / glideSeconds_);
    MoveTo(Vector2::Lerp(glideFrom_, glideTo_, share));
    // The scroll handlers may have started another animation.
    if (!isGliding_ || glideTime_ < glideSeconds_) return isGliding_;
    isGliding_ = false;
    TellPage();
    if (owner_) owner_->Raise(EventType::ScrollEnd);
    return isGliding_;
}

void ScrollPane::TouchBegin(Vector2 point) {
    StopGliding();
    touchFrom_ = dragPoint_ = point;
    speed_ = {};
    touchSeconds_ = 0;
}

Vector2 ScrollPane::DragDistance() const {
    const float usual = ScrollFeel::Get().dragStart;
    return {sensitivity_.x > 0 ? sensitivity_.x : usual, sensitivity_.y > 0 ? sensitivity_.y : usual};
}

// Requires more movement along its own axis than across it, so that nested lists with different axes both work.
bool ScrollPane::WouldDrag(Vector2 point) const {
    const Vector2 by{std::abs(point.x - touchFrom_.x), std::abs(point.y - touchFrom_.y)};
    const Vector2 least = DragDistance();
    if (!isTouchOn_) return false;
    if (axis_ == ScrollAxis::Vertical) return by.y >= least.y && by.y >= by.x;
    if (axis_ == ScrollAxis::Horizontal) return by.x >= least.x && by.x >= by.y;
    return by.x >= least.x || by.y >= least.y;
}

void ScrollPane::DragTo(Vector2 point, float seconds) {
    if (!isDragged_) {
        isDragged_ = true;
        dragFrom_ = position_;
    }
    const Vector2 by = dragPoint_ - point;
    dragPoint_ = point;
    if (seconds > 0) speed_ = speed_ * 0.4f + by / seconds * 0.6f;
    const Vector2 end = Farthest();
    // Beyond its ends the content follows at half the speed, or not at all.
    const auto follow = [&](float position, float step, float farthest) {
        const float next = position + step;
        if (next >= 0 && next <= farthest) return next;
        return bounces_ ? position + step / 2 : std::clamp(next, 0.0f, farthest);
    };
    MoveTo({axis_ == ScrollAxis::Vertical ? position_.x : follow(position_.x, by.x, end.x),
            axis_ == ScrollAxis::Horizontal ? position_.y : follow(position_.y, by.y, end.y)});
}

void ScrollPane::CancelDragging() {
    isDragged_ = false;
    speed_ = {};
}

void ScrollPane::TouchEnd() {
    if (!isDragged_) {
        // The touch may have stopped an animation between two positions.
        if (const Vector2 rest = Snapped(Clamped(position_)); rest != position_)
            GlideTo(rest, ScrollFeel::Get().snapSeconds);
        return;
    }
    const Ref<ScrollPane> keep(this);
    const ScrollFeel& feel = ScrollFeel::Get();
    Vector2 target = position_;
    float seconds = isPaged_ ? feel.pageSeconds : feel.snapSeconds;
    if (hasInertia_ && !isPaged_ && touchSeconds_ > 0) {
        const Vector2 further = speed_ * (20 / (damping_ > 0 ? damping_ : feel.damping));
        if (further.Length() > 10) {
            target += further;
            seconds = std::clamp(further.Length() / 1000, 0.4f, 1.6f);
        }
    }
    if (axis_ == ScrollAxis::Vertical) target.x = position_.x;
    if (axis_ == ScrollAxis::Horizontal) target.y = position_.y;
    target = Snapped(Clamped(target));
    isDragged_ = false;
    owner_->Raise(EventType::DragEnd);
    if (!owner_ || isGliding_) return;
    if (target != position_) return GlideTo(target, seconds);
    TellPage();
    owner_->Raise(EventType::ScrollEnd);
}

Vector2 ScrollPane::Snapped(Vector2 position) const {
    const Vector2 end = Farthest();
    if (isPaged_)
        return {SnappedToPage(position.x, viewSize_.x, end.x, dragFrom_.x),
                SnappedToPage(position.y, viewSize_.y, end.y, dragFrom_.y)};
    if (!snapsToItem_) return position;
    if (const auto* list = dynamic_cast<const List*>(owner_); list && list->IsVirtual()) return Clamped(list->NearestItem(position));
    // Snaps to the nearest child's corner.
    Vector2 best = position;
    float distance = 1e9f;
    for (const Ref<Element>& child : owner_->Children()) {
        const Vector2 corner = Clamped(child->TopLeft());
        const Vector2 by = corner - position;
        const float length = axis_ == ScrollAxis::Vertical ? std::abs(by.y) : std::abs(by.x);
        if (length >= distance) continue;
        distance = length;
        best = axis_ == ScrollAxis::Vertical ? Vector2{position.x, corner.y} : Vector2{corner.x, position.y};
    }
    return best;
}

float ScrollPane::SnappedToPage(float position, float page, float farthest, float began) const {
    if (page <= 0 || farthest <= 0) return std::clamp(position, 0.0f, farthest);
    const float first = std::floor(position / page) * page;
    const float next = std::min(page, farthest - first);
    const float into = position - first;
    const ScrollFeel& feel = ScrollFeel::Get();
    const float least = touchSeconds_ <= feel.quickDrag ? feel.pageTurnAfterQuickDrag : feel.pageTurnAfterSlowDrag;
    const float moved = position - began;
    const float share = std::abs(moved) > page ? 0.5f : moved > 0 ? least : 1 - least;
    return std::clamp(into > next * share ? first + page : first, 0.0f, farthest);
}

void ScrollPane::Wheel(float steps) {
    const float by = -steps * ScrollFeel::Get().wheelStep;
    SetPosition(axis_ == ScrollAxis::Horizontal ? Vector2{position_.x + by, position_.y}
                                                : Vector2{position_.x, position_.y + by});
}

} // namespace platform::ui
