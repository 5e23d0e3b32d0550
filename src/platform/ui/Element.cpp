/*
 * Holds the placement, appearance and listeners that UI elements share, and passes their changes
 * on. Most setters return early for an unchanged value; otherwise they store it, let the gears
 * remember it and call Redraw. Moves and resizes also reach relations and the parent, after any
 * pending layout has been settled. Drawing, hit tests and conversions to and from the root all
 * build on PlaceInParent, so they agree on where an element is.
 */
#include "platform/ui/Element.h"

#include "platform/draw/Canvas.h"
#include "platform/draw/Painter.h"
#include "platform/ui/Component.h"
#include "platform/ui/Flow.h"
#include "platform/ui/FrameDrawing.h"
#include "platform/ui/Gears.h"
#include "platform/ui/List.h"
#include "platform/ui/Package.h"
#include "platform/ui/Relations.h"
#include "platform/ui/Root.h"
#include "platform/ui/Shapes.h"

namespace platform::ui {

Element::Element() = default;

Element::~Element() {
    // The group lists its members by plain address, which must not outlive the element.
    if (group_) std::erase(group_->members_, this);
}

bool Element::IsNameStartWith(std::string_view text) const {
    const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
    // The length test comes first because std::equal reads text.size() characters of the name.
    // Only A to Z are folded, and an empty text matches every name.
    return name_.size() >= text.size() &&
           std::equal(text.begin(), text.end(), name_.begin(), [&](char a, char b) { return lower(a) == lower(b); });
}

const std::string& Element::Id() const {
    static uint64_t last = 0;
    // Ids are assigned on first request from a counter shared by all elements: "e1", then "e2".
    if (id_.empty()) id_ = "e" + std::to_string(++last);
    return id_;
}

std::string Element::ResourceUrl() const {
    return item_ ? item_->Url() : std::string();
}

void Element::SetGroup(ui::Group* group) {
    if (group_ == group) return;
    if (group_) std::erase(group_->members_, this);
    group_ = group;
    if (group_) group_->members_.push_back(this);
    Redraw();
}

bool Element::IsInside(const Element* ancestor) const {
    for (const Element* one = this; one; one = one->parent_)
        if (one == ancestor) return true;
    return false;
}

void Element::RemoveFromParent() {
    if (Component* parent = Parent()) parent->RemoveChild(this);
}

bool Element::IsOnScreen() const {
    return wasOnScreen_;
}

bool Element::IsShown() const {
    // Each ancestor is tested along with its groups. Alpha isn't considered, so a fully
    // transparent element still counts as shown.
    if (!wasOnScreen_) return false;
    for (const Element* one = this; one; one = one->parent_)
        if (!one->IsVisibleInParent()) return false;
    return true;
}

void Element::Dispose() {
    if (isDisposed_) return;
    // Leaving the parent may drop the last other reference, and members are still used afterwards.
    const Ref<Element> keep(this);
    isDisposed_ = true;
    // StopDrag acts only while wasOnScreen_ is set, so it has to run before the element leaves its
    // parent.
    StopDrag();
    RemoveFromParent();
    for (auto& [type, listener] : listeners_) listener->Clear();
    if (relations_) relations_->Clear();
    data_ = {};
}

void Element::SetPosition(Vector2 position) {
    // Settling first makes the comparison, and the old position passed on, use the laid-out place
    // instead of a stale one.
    if (isUnsettled_) Settle();
    if (position == Vector2{x_, y_}) return;
    const Vector2 from{x_, y_};
    x_ = position.x;
    y_ = position.y;
    if (gears_) gears_->Remember(GearKind::Position);
    Placed(from);
}

// Expects x_ and y_ to hold the new position already. After a move from (10, 20) to (40, 20),
// OnMoved gets (30, 0). The parent is told only if some relation follows this element.
void Element::Placed(Vector2 from) {
    OnMoved(Vector2{x_, y_} - from);
    if (relatives_ > 0)
        if (Component* parent = Parent())
            parent->SiblingChanged(this, Rect::Of(from, {width_, height_}), {x_, y_, width_, height_});
    if (HasListener(EventType::PositionChanged)) Raise(EventType::PositionChanged);
    Redraw();
}

void Element::SetTopLeft(Vector2 corner) {
    // With the pivot (0.5, 0.5) as anchor and a size of 100 by 40, the corner (10, 10) gives the
    // position (60, 30).
    SetPosition(corner + AnchorOffset());
}

Vector2 Element::TopLeft() const {
    return Position() - AnchorOffset();
}

void Element::SetSize(Vector2 size) {
    if (isUnsettled_) Settle();
    // Negative sizes become zero: (-5, 30) is stored as (0, 30).
    size = {std::max(0.0f, size.x), std::max(0.0f, size.y)};
    const Vector2 before{width_, height_};
    if (size == before) return;
    SetSizeQuietly(size);
    if (gears_) gears_->Remember(GearKind::Size);
}

void Element::SetSizeQuietly(Vector2 size) {
    const Vector2 before{width_, height_};
    if (size == before) return;
    // Taken before the hooks and relations run, since they may move the element; the parent then
    // gets the true old rectangle along with the current one.
    const Vector2 place{x_, y_};
    width_ = size.x;
    height_ = size.y;
    OnSizeSet(before);
    if (relations_) relations_->OwnerResized(before, size);
    if (Component* parent = Parent()) {
        if (relatives_ > 0) parent->SiblingChanged(this, Rect::Of(place, before), {x_, y_, width_, height_});
        parent->ChildResized(this);
    }
    if (HasListener(EventType::SizeChanged)) Raise(EventType::SizeChanged);
    Redraw();
}

void Element::Center() {
    if (parent_) SetTopLeft((parent_->Size() - Size()) / 2);
}

void Element::SetPivot(Vector2 share, bool isAnchor) {
    // The top left corner stays where it is while the position is rewritten for the new anchor. No
    // move is reported, because the unscaled, unrotated rectangle is the same.
    const Vector2 corner{x_ - AnchorOffset().x, y_ - AnchorOffset().y};
    pivot_ = share;
    isPivotAnchor_ = isAnchor;
    x_ = corner.x + AnchorOffset().x;
    y_ = corner.y + AnchorOffset().y;
    Redraw();
}

void Element::SetScale(Vector2 scale) {
    if (scale_ == scale) return;
    scale_ = scale;
    if (gears_) gears_->Remember(GearKind::Scale);
    Redraw();
}

void Element::SetRotation(float degrees) {
    if (rotation_ == degrees) return;
    rotation_ = degrees;
    if (gears_) gears_->Remember(GearKind::Rotation);
    Redraw();
}

void Element::SetAlpha(float alpha) {
    if (alpha_ == alpha) return;
    alpha_ = alpha;
    if (gears_) gears_->Remember(GearKind::Alpha);
    Redraw();
}

void Element::SetVisible(bool isVisible) {
    if (isVisible_ == isVisible) return;
    isVisible_ = isVisible;
    OnVisibleChanged();
    // The parent hears of this as it does of a resize, so that it can react to a child that
    // appears or disappears.
    if (Component* parent = Parent()) parent->ChildResized(this);
    Redraw();
}

bool Element::IsVisibleInParent() const {
    if (!isVisible_ || !isShownByPages_) return false;
    return !group_ || group_->IsVisibleInParent();
}

void Element::SetGreyed(bool isGreyed) {
    if (isGreyed_ == isGreyed) return;
    isGreyed_ = isGreyed;
    if (gears_) gears_->Remember(GearKind::Greyed);
    Redraw();
}

EventListener& Element::On(EventType type) {
    for (auto& [one, listener] : listeners_)
        if (one == type) return *listener;
    // Each listener has its own allocation, so a returned reference stays valid when the vector
    // grows.
    return *listeners_.emplace_back(type, std::make_unique<EventListener>(this)).second;
}

bool Element::HasListener(EventType type) const {
    for (const auto& [one, listener] : listeners_)
        if (one == type) return !listener->IsEmpty();
    return false;
}

void Element::Raise(EventType type, Value data) {
    if (isDisposed_ || !HasListener(type)) return;
    const Ref<Element> keep(this);
    EventContext context;
    context.Type = type;
    context.sender = keep;
    context.initiator = keep;
    context.data = std::move(data);
    On(type).Run(context);
}

void Element::RaiseUpwards(EventType type, Value data) {
    // The path is collected before any handler runs, and its references keep those elements alive
    // throughout.
    const std::vector<Ref<Element>> path = Root::PathOf(this);
    EventContext context;
    context.Type = type;
    context.initiator = Ref<Element>(this);
    context.data = std::move(data);
    context.path = &path;
    Root::Bubble(context);
}

void Element::FireClick(bool, bool runHandlers) {
    if (runHandlers) RaiseUpwards(EventType::Click);
}

void Element::StopDrag() {
    if (isDraggable_ && wasOnScreen_) Root::Inst().StopDragOf(this);
}

Vector2 Element::LocalToRoot(Vector2 point) const {
    const Element* one = this;
    while (one->parent_) {
        // The parent's offset is added after the placement. A child at (10, 80) in a parent
        // scrolled by (0, -50) has its corner at (10, 30).
        point = one->PlaceInParent().Apply(point) + one->parent_->ContentOffset();
        one = one->parent_;
    }
    return one == &Root::Inst() ? point : one->PlaceInParent().Apply(point);
}

Vector2 Element::RootToLocal(Vector2 point) const {
    if (this == &Root::Inst()) return point;
    // Undoes LocalToRoot from the outermost ancestor inwards, so the offset is subtracted before
    // the placement is inverted.
    if (parent_) point = parent_->RootToLocal(point) - parent_->ContentOffset();
    return PlaceInParent().Inverse().Apply(point);
}

Vector2 Element::LocalTo(const Element* other, Vector2 point) const {
    return other->RootToLocal(LocalToRoot(point));
}

Vector2 Element::GetMiddlePos() const {
    return LocalToRoot(Size() / 2);
}

ui::Relations& Element::Relations() {
    if (!relations_) relations_ = std::make_unique<ui::Relations>(this);
    return *relations_;
}

ui::Gears& Element::Gears() {
    if (!gears_) gears_ = std::make_unique<ui::Gears>(this);
    return *gears_;
}

std::optional<std::vector<int>> Element::DisplayPages() const {
    if (gears_)
        if (const std::vector<int>* pages = gears_->ShownOn()) return *pages;
    return std::nullopt;
}

Element* Element::HitTest(Vector2 pointInParent) {
    if (!isTouchable_ || !IsVisibleInParent()) return nullptr;
    return IsHitInside(PlaceInParent().Inverse().Apply(pointInParent)) ? this : nullptr;
}

bool Element::IsHitInside(Vector2 local) const {
    return Rect{0, 0, width_, height_}.Contains(local);
}

Placement Element::PlaceInParent() const {
    if (isUnsettled_) Settle();
    const Vector2 pivot = pivot_ * Vector2{width_, height_};
    const Vector2 at = isPivotAnchor_ ? Vector2{x_, y_} : Vector2{x_, y_} + pivot;
    // The pivot must land on at. For size 100 by 40, pivot (0.5, 0.5), position (10, 10) without
    // anchor and scale 2, at is (60, 30) and the origin (-40, -10).
    if (rotation_ == 0) return {{scale_.x, 0}, {0, scale_.y}, at - pivot * scale_};
    Placement placement = Placement::Of(at, rotation_, scale_);
    placement.origin = placement.Apply(-pivot);
    return placement;
}

void Element::DrawInParent(Canvas& canvas) {
    if (!IsVisibleInParent() || alpha_ <= 0) return;
    const Canvas::Scope scope(canvas);
    canvas.Place(PlaceInParent());
    // A group's alpha multiplies its member's own: 0.5 and 0.5 draw at 0.25.
    const float alpha = group_ ? alpha_ * group_->ShownAlpha() : alpha_;
    if (alpha < 1) canvas.Fade(alpha);
    if (isGreyed_) canvas.SetGrey();
    Root::Inst().frame_->Draw(*this, canvas);
}

Ref<Picture> Element::Capture(float pixelsPerUnit) {
    Root::Inst().Arrange();
    const Vector2 size = Size() * pixelsPerUnit;
    DrawList list;
    Canvas canvas(list, Size(), pixelsPerUnit);
    // Calling Draw directly leaves out the element's own position, scale, rotation, alpha and
    // visibility.
    Draw(canvas);
    auto picture = base::Make<Picture>(static_cast<int>(std::ceil(size.x)), static_cast<int>(std::ceil(size.y)),
                                       platform::Color::Clear());
    PaintOn(*picture, list);
    return picture;
}

// What the last frame doesn't show, such as the inside of a hidden component, isn't drawn again for its changes.
void Element::Redraw() {
    isChanged_ = true;
    if (!wasOnScreen_) return;
    Root& root = Root::Inst();
    const Element* window = this;
    // Marks the way up to the root's direct child, which ends up in window. A detached chain or an
    // ancestor the last frame didn't show ends the walk without a new frame. The element itself is
    // exempt from that test, so one that has just become visible still gets drawn.
    for (Element* one = this; one != &root; one = one->parent_) {
        if (!one || (one != this && !root.frame_->Shows(*one))) return;
        one->isChanged_ = true;
        window = one;
    }
    // Changes below the cover are marked but don't request a frame: with the cover at index 3, a
    // window at 1 doesn't, while one at 3 or above does.
    const Element* cover = root.cover_.Get();
    if (!cover || window == &root || root.GetChildIndex(window) >= root.GetChildIndex(cover)) root.needsDrawing_ = true;
}

void Element::Settle() const {
    // Cleared first, because arranging may read this element's geometry and would otherwise settle
    // it again without end.
    isUnsettled_ = false;
    if (const Component* parent = Parent(); parent && parent->flow_) parent->flow_->Arrange();
    if (const auto* self = dynamic_cast<const Component*>(this); self && self->flow_) self->flow_->Arrange();
    if (auto* list = dynamic_cast<List*>(parent_)) list->EnsureLayout();
}

void Element::TellScreen(bool isOnScreen) {
    if (wasOnScreen_ == isOnScreen) return;
    const Ref<Element> keep(this);
    // Set before the hooks, so that code they call already sees the new state.
    wasOnScreen_ = isOnScreen;
    isChanged_ = true;
    if (isOnScreen)
        OnAdded();
    else
        OnRemoved();
}

} // namespace platform::ui
