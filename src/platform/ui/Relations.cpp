/*
 * Moves and resizes an owner element when its parent or a sibling changes. Follow applies the
 * target's change from one rectangle to another, while OwnerResized corrects the position after
 * the owner's own size has changed. isFollowing_ keeps the two apart, so that a resize made by
 * Follow isn't corrected again.
 */
#include "platform/ui/Relations.h"

#include "platform/ui/Component.h"

namespace platform::ui {

namespace {

float Share(Edge edge) {
    return edge == Edge::Start ? 0.0f : edge == Edge::Middle ? 0.5f : 1.0f;
}

} // namespace

void Relations::Add(Element* target, Relation relation) {
    if (target) target->relatives_++;
    // isParent is stored separately, because the weak reference of a destroyed sibling is null
    // too.
    all_.push_back({target, !target, relation});
}

void Relations::Clear() {
    for (const One& one : all_)
        if (one.target) one.target->relatives_--;
    all_.clear();
}

void Relations::CopyFrom(const Relations& other) {
    Clear();
    for (const One& one : other.all_) Add(one.target.Get(), one.relation);
}

void Relations::Follow(const Element* target, const Rect& from, const Rect& to) {
    Vector2 place = owner_->Position();
    Vector2 size = owner_->Size();
    bool isPlaced = false;
    bool isSized = false;
    // Changes add up in `place` and `size`, so the owner is set once for several relations.
    for (const One& one : all_) {
        if (one.isParent ? target != nullptr : one.target.Get() != target || !target) continue;
        const Relation& relation = one.relation;
        const float before = relation.isVertical ? from.height : from.width;
        const float now = relation.isVertical ? to.height : to.width;
        const float moved = relation.isVertical ? to.y - from.y : to.x - from.x;
        float& own = relation.own == Edge::Size ? (relation.isVertical ? size.y : size.x)
                                                : (relation.isVertical ? place.y : place.x);
        if (relation.own == Edge::Size) {
            // If the target grows from 200 to 300, an own size of 50 becomes 75 as a share and 150
            // otherwise.
            own = relation.isShare && before > 0 ? own * now / before : own + now - before;
            isSized = true;
        } else {
            own += moved;
            if (relation.isShare && before > 0)
                own *= now / before;
            else
                own += (now - before) * Share(relation.to);
            isPlaced = true;
        }
    }
    isFollowing_ = true;
    if (isSized) owner_->SetSize(size);
    if (isPlaced) owner_->SetPosition(place);
    isFollowing_ = false;
}

// Keeps the attached edges in place when the owner is resized.
void Relations::OwnerResized(Vector2 from, Vector2 to) {
    if (isFollowing_) return;
    Vector2 place{owner_->x_, owner_->y_};
    const Vector2 anchor = owner_->isPivotAnchor_ ? owner_->pivot_ : Vector2();
    bool isDoneX = false;
    bool isDoneY = false;
    for (const One& one : all_) {
        const Relation& relation = one.relation;
        bool& isDone = relation.isVertical ? isDoneY : isDoneX;
        // The first relation on each axis that attaches an edge decides; later ones are skipped.
        // If the width grows from 100 to 140 with the end attached and no pivot anchor, x moves
        // back by 40 and the right edge stays.
        if (relation.own == Edge::Size || isDone) continue;
        isDone = true;
        if (relation.isVertical)
            place.y -= (to.y - from.y) * (Share(relation.own) - anchor.y);
        else
            place.x -= (to.x - from.x) * (Share(relation.own) - anchor.x);
    }
    if (isDoneX || isDoneY) owner_->SetPosition(place);
}

void Relations::ApplyForCurrentSize() {
    if (const Element* parent = owner_->parent_)
        Follow(nullptr, Rect::Of({}, parent->DesignSize()), Rect::Of({}, parent->Size()));
}

} // namespace platform::ui
