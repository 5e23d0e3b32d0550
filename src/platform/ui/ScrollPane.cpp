/*
 * Keeps a scroll position for a component's content and moves it by touch, wheel, page or code.
 * Position changes made here pass through MoveTo, which updates a list owner, redraws and raises
 * Scroll. A touch runs from TouchBegin through DragTo to TouchEnd, which picks a resting place
 * with Clamped and Snapped and may start a glide that Advance carries to its end. Farthest,
 * derived from content size, view size and axis, limits the resting places. isDragged_ and
 * isGliding_ hold back clamping and page reports until the motion is over.
 */
#include "platform/ui/ScrollPane.h"

#include "platform/tween/Ease.h"
#include "platform/ui/Controller.h"
#include "platform/ui/List.h"
#include "platform/ui/Root.h"

#include <algorithm>
#include <cmath>

namespace platform::ui {

namespace {

constexpr float Tolerance = 0.5f;    // units, for sums of fractions
constexpr float LongestPause = 0.1f; // seconds between a finger's last move and its release, if it flicks the content

bool IsAcross(Vector2 by) {
    return std::abs(by.x) > std::abs(by.y);
}

} // namespace

ScrollFeel& ScrollFeel::Get() {
    static ScrollFeel feel;
    return feel;
}

ScrollPane::ScrollPane(Component* owner, ScrollAxis axis) : owner_(owner), axis_(axis) {
    viewSize_ = owner->Size();
}

// Brings pending sizes up to date before they are read. PosX, ContentWidth and SetPosition go
// through it, so a position isn't clamped against an old size.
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

// Copies the shared values of this moment; a later change of ScrollFeel doesn't reach this pane.
void ScrollPane::SetForceSensitivity() {
    sensitivity_ = {ScrollFeel::Get().forcedDragStartX, ScrollFeel::Get().forcedDragStartY};
}

void ScrollPane::OwnerResized() {
    viewSize_ = {std::max(0.0f, owner_->Width() - margin_.left - margin_.right),
                 std::max(0.0f, owner_->Height() - margin_.top - margin_.bottom)};
    // A drag may hold the content beyond its ends and a glide sets the position itself, so neither
    // is disturbed; TouchEnd clamps after a drag.
    if (!isDragged_ && !isGliding_) MoveTo(Clamped(position_));
}

void ScrollPane::SetContentSize(Vector2 size) {
    if (contentSize_ == size) return;
    contentSize_ = size;
    if (!isDragged_ && !isGliding_) MoveTo(Clamped(position_));
}

// Measures from the content's origin to the farthest right and lower edges of visible children:
// one at (50, 20) of size 100 x 40 needs at least 150 x 60.
void ScrollPane::FitContent() {
    Vector2 size;
    for (const Ref<Element>& child : owner_->Children()) {
        if (!child->IsVisible()) continue;
        const Vector2 end = child->TopLeft() + child->Size();
        size = {std::max(size.x, end.x), std::max(size.y, end.y)};
    }
    SetContentSize(size);
}

// The largest position on each axis: content of 500 in a view of 200 gives 300. It is 0 where the
// content fits or the axis is locked, so Clamped returns 0 there.
Vector2 ScrollPane::Farthest() const {
    return {axis_ == ScrollAxis::Vertical ? 0 : std::max(0.0f, contentSize_.x - viewSize_.x),
            axis_ == ScrollAxis::Horizontal ? 0 : std::max(0.0f, contentSize_.y - viewSize_.y)};
}

Vector2 ScrollPane::Clamped(Vector2 position) const {
    const Vector2 end = Farthest();
    return {std::clamp(position.x, 0.0f, end.x), std::clamp(position.y, 0.0f, end.y)};
}

// Content that fits the view counts as being at its end, since 0 >= 0 - Tolerance.
bool ScrollPane::IsBottomMost() const {
    return PosY() >= Farthest().y - Tolerance;
}

bool ScrollPane::IsRightMost() const {
    return PosX() >= Farthest().x - Tolerance;
}

void ScrollPane::SetPosition(Vector2 position, bool isAnimated) {
    Settled();
    position = Clamped(position);
    if (isAnimated) {
        if (position != position_) GlideTo(position, ScrollFeel::Get().snapSeconds);
        return;
    }
    // A glide left running would overwrite the new position in its next step, and MoveTo wouldn't
    // report the page.
    StopGliding();
    MoveTo(position);
}

void ScrollPane::ScrollToView(const Rect& place, bool isAnimated, bool isFirst) {
    Settled();
    // With position 100 and view 200, a place from 250 of size 100 ends at 350, so the result is
    // 150. A place before the view, or one too large for it, is shown from its start.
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
    // Subtracting ContentPlace takes the current scroll out again, which gives content coordinates
    // for descendants at any depth.
    const Vector2 corner = owner_->RootToLocal(child->LocalToRoot()) - ContentPlace();
    ScrollToView(Rect::Of(corner, child->Size()), isAnimated, isFirst);
}

bool ScrollPane::IsChildInView(const Element* child) const {
    const Vector2 corner = child->TopLeft() - Position();
    return Rect::Of(corner, child->Size()).Overlaps(Rect::Of({}, viewSize_));
}

// Rounds to the nearest page: in a view of 200, position 290 is page 1 and 310 is page 2.
int ScrollPane::CurrentPageX() const {
    return viewSize_.x > 0 ? static_cast<int>(std::lround(PosX() / viewSize_.x)) : 0;
}

int ScrollPane::CurrentPageY() const {
    return viewSize_.y > 0 ? static_cast<int>(std::lround(PosY() / viewSize_.y)) : 0;
}

// The page number isn't checked here; SetPosition clamps one that is too high or negative to an
// end.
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

// The flag breaks the circle between pane and controller: PageSelected does nothing while the pane
// itself is setting the index. A pane with both axes reports its horizontal page.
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
    // Handlers of Scroll may drop the last other reference to the pane.
    const Ref<ScrollPane> keep(this);
    position_ = position;
    if (auto* list = dynamic_cast<List*>(owner_)) list->Scrolled();
    owner_->Redraw();
    // In motion the page would change on the way; TouchEnd or Advance reports it at the end.
    if (!isDragged_ && !isGliding_) TellPage();
    owner_->Raise(EventType::Scroll);
}

// A running glide is redirected: it starts over from the current position with a new duration,
// without another entry in the root's list.
void ScrollPane::GlideTo(Vector2 position, float seconds) {
    glideFrom_ = position_;
    glideTo_ = position;
    glideTime_ = 0;
    glideSeconds_ = seconds;
    if (isGliding_) return;
    isGliding_ = true;
    Root::Inst().panes_.emplace_back(this);
}

// Leaves the content where it is and raises no ScrollEnd; Advance returns false at its next call.
void ScrollPane::StopGliding() {
    isGliding_ = false;
}

// Time is capped at the duration and the share is then exactly 1, so a custom ease function can't
// make the last step miss the target.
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
    // Cleared before the reports, so that handlers find the pane at rest and may start another
    // glide.
    isGliding_ = false;
    TellPage();
    if (owner_) owner_->Raise(EventType::ScrollEnd);
    return isGliding_;
}

void ScrollPane::TouchBegin(Vector2 point) {
    StopGliding();
    dragPoint_ = point;
    speed_ = {};
    touchSeconds_ = stillSeconds_ = 0;
}

// Compares the remaining way with the distance that would begin a drag, converted from screen
// pixels to units.
bool ScrollPane::IsAlmostAtRest() const {
    return !isGliding_ || (glideTo_ - position_).Length() < Root::Inst().UnitsOf(ScrollFeel::Get().dragStart);
}

// Only the larger component counts. A vertical pane refuses {30, 10}, because its horizontal limit
// is 0.
bool ScrollPane::TakesDrag(Vector2 by) const {
    const Vector2 end = Farthest();
    return isTouchOn_ && (IsAcross(by) ? end.x : end.y) > Tolerance;
}

// Here a positive distance needs room towards position 0, as when a finger moves down to see what
// is above. DragTo uses the opposite sign for its step.
bool ScrollPane::HasMore(Vector2 by) const {
    const Vector2 end = Farthest();
    const auto has = [](float by, float position, float end) {
        return by > 0 ? position > Tolerance : position < end - Tolerance;
    };
    return IsAcross(by) ? has(by.x, position_.x, end.x) : has(by.y, position_.y, end.y);
}

bool ScrollPane::IsDragStart(Vector2 by) const {
    const float sensitivity = IsAcross(by) ? sensitivity_.x : sensitivity_.y;
    return std::max(std::abs(by.x), std::abs(by.y)) >=
           Root::Inst().UnitsOf(sensitivity > 0 ? sensitivity : ScrollFeel::Get().dragStart);
}

void ScrollPane::DragTo(Vector2 point, float seconds) {
    if (!isDragged_) {
        isDragged_ = true;
        // SnappedToPage compares with this position to find the direction of the drag.
        dragFrom_ = position_;
    }
    const Vector2 by = dragPoint_ - point;
    dragPoint_ = point;
    // Smooths the speed over several moves: from rest, 12 units in 0.02 s are 600 per second and
    // give 360, the same move again 504. Zero seconds would divide by zero.
    if (seconds > 0) speed_ = speed_ * 0.4f + by / seconds * 0.6f;
    stillSeconds_ = 0;
    const Vector2 end = Farthest();
    // Beyond its ends the content follows at half the speed.
    const auto follow = [&](float position, float step, float farthest) {
        if (farthest <= Tolerance) return position;
        const float next = position + step;
        // The whole step is halved, even the part before the end: from 5, a step of -20 leads to
        // -5.
        return next >= 0 && next <= farthest ? next : position + step / 2;
    };
    MoveTo({axis_ == ScrollAxis::Vertical ? position_.x : follow(position_.x, by.x, end.x),
            axis_ == ScrollAxis::Horizontal ? position_.y : follow(position_.y, by.y, end.y)});
}

// Chooses where the content comes to rest. A drag ends with DragEnd, then either a glide, whose
// end raises ScrollEnd, or ScrollEnd at once if the content is already in place.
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
    if (!isPaged_ && stillSeconds_ <= LongestPause) {
        // With a damping of 60 the content goes on for a third of its speed: 3000 units per second
        // carry it 1000 units in 1 s. Ways of 10 units or less don't count as a flick.
        const Vector2 further = speed_ * (20 / feel.damping);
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
    // Handlers of DragEnd may have detached the owner or started their own glide, which must not
    // be replaced.
    if (!owner_ || isGliding_) return;
    if (target != position_) return GlideTo(target, seconds);
    TellPage();
    owner_->Raise(EventType::ScrollEnd);
}

// Paging takes precedence over snapping to items; without either the position stays as it is.
Vector2 ScrollPane::Snapped(Vector2 position) const {
    const Vector2 end = Farthest();
    if (isPaged_)
        return {SnappedToPage(position.x, viewSize_.x, end.x, dragFrom_.x),
                SnappedToPage(position.y, viewSize_.y, end.y, dragFrom_.y)};
    if (!snapsToItem_) return position;
    if (const auto* list = dynamic_cast<const List*>(owner_); list && list->IsVirtual())
        return Clamped(list->NearestItem(position));
    // Snaps to the nearest child's corner.
    Vector2 best = position;
    float distance = 1e9f;
    for (const Ref<Element>& child : owner_->Children()) {
        // Clamping makes the end reachable: if the farthest position is 300, a child at 350 counts
        // as 300 and wins from 290 over one at 250.
        const Vector2 corner = Clamped(child->TopLeft());
        const Vector2 by = corner - position;
        const float length = axis_ == ScrollAxis::Vertical ? std::abs(by.y) : std::abs(by.x);
        if (length >= distance) continue;
        distance = length;
        best = axis_ == ScrollAxis::Vertical ? Vector2{position.x, corner.y} : Vector2{corner.x, position.y};
    }
    return best;
}

// Turns the page once enough of the next one shows. With pages of 200 and a quick drag from 200 to
// 230, 30 exceeds 6% of 200, so it rests at 400; after a slow drag it needs 100 and returns to
// 200.
float ScrollPane::SnappedToPage(float position, float page, float farthest, float began) const {
    if (page <= 0 || farthest <= 0) return std::clamp(position, 0.0f, farthest);
    const float first = std::floor(position / page) * page;
    // The last page may be partial: with farthest 500, only 100 remain after 400, and the share
    // applies to those.
    const float next = std::min(page, farthest - first);
    const float into = position - first;
    const ScrollFeel& feel = ScrollFeel::Get();
    const float least = touchSeconds_ <= feel.quickDrag ? feel.pageTurnAfterQuickDrag : feel.pageTurnAfterSlowDrag;
    const float moved = position - began;
    // Dragging back mirrors the share: from 200 to 170 quickly, 170 stays below 94% of 200, so
    // page 0 wins. Beyond a whole page the nearest one is taken.
    const float share = std::abs(moved) > page ? 0.5f : moved > 0 ? least : 1 - least;
    return std::clamp(into > next * share ? first + page : first, 0.0f, farthest);
}

// A pane with both axes turns to the horizontal one only if there is nothing to scroll vertically.
bool ScrollPane::IsAlongX() const {
    return axis_ == ScrollAxis::Horizontal || (axis_ == ScrollAxis::Both && Farthest().y <= Tolerance);
}

// Pages turn, and lists that snap move by whole items, also if several steps follow quickly.
void ScrollPane::Wheel(float steps) {
    if (isDragged_) return;
    const bool isAlongX = IsAlongX();
    const Vector2 from = isGliding_ ? glideTo_ : Position();
    if (isPaged_) {
        // A change of direction drops the collected part. Otherwise three steps of 0.4 add up to
        // 1.2, which turns one page and keeps 0.2.
        if (steps * wheelRest_ < 0) wheelRest_ = 0;
        wheelRest_ += steps;
        const float pages = std::trunc(wheelRest_);
        if (pages == 0) return;
        wheelRest_ -= pages;
        const int page = static_cast<int>(std::lround(isAlongX ? from.x / viewSize_.x : from.y / viewSize_.y) - pages);
        return isAlongX ? SetCurrentPageX(page, true) : SetCurrentPageY(page, true);
    }
    const float length = -steps * ScrollFeel::Get().wheelStep;
    const Vector2 by = isAlongX ? Vector2{length, 0} : Vector2{0, length};
    if (!snapsToItem_) return SetPosition(from + by);
    Vector2 target = from;
    // Lengthens the way until another item is nearest: with items of 300 and steps of 120, 120
    // still snaps to 0 but 240 to 300. At the end of the content no try succeeds, so the count is
    // limited.
    for (float i = 1; target == from && i < 32; i++) target = Snapped(Clamped(from + by * i));
    SetPosition(target, true);
}

} // namespace platform::ui
