/*
 * Keeps a body's position and heading, the geometry of its collider and its listeners in step. A
 * new position is applied at once: the shape moves, then the graph's tree is updated, then the
 * listeners are called. A new heading only marks the collider as stale, and a box turns with the
 * next UpdateTransformation. The size accessors work on the collider directly and accept just the
 * shape they belong to.
 */
#include "engine/physics/Body.h"

#include "base/Logger.h"
#include "engine/physics/PhysicsGraph.h"

#include <algorithm>

namespace engine {

void Body::Move(FPVector2 position, bool smooth) {
    position_ = position;
    NoticePositionChanged(smooth);
}

void Body::SetHeading(FPVector2 heading, bool smooth) {
    if (heading == heading_) return;
    heading_ = heading;
    collider_.isStale_ = true;
    NoticeRotationChanged(smooth);
}

void Body::SetShape(Shape shape) {
    if (shape != collider_.shape && base::IsNamed(shape)) collider_.Reset(shape);
}

namespace {
void Require(const Body& body, Shape shape, const char* message) {
    if (body.GetShape() == shape) return;
    // The throw also stops the call where the assertion lets the program go on.
    GAME_ASSERT(false, message);
    throw base::InvalidCastException(message);
}
void RequireCircle(const Body& body) {
    Require(body, Shape::Circle, "shape isn't circle");
}
void RequireObb(const Body& body) {
    Require(body, Shape::Obb, "shape isn't obb");
}
} // namespace

FP Body::Radius() const {
    RequireCircle(*this);
    return collider_.GetCircle().radius;
}
void Body::SetRadius(FP radius) {
    RequireCircle(*this);
    collider_.SetCircle({collider_.GetCircle().center, radius});
}
FP Body::Width() const {
    RequireObb(*this);
    return collider_.GetObb().Width();
}
void Body::SetWidth(FP width) {
    RequireObb(*this);
    // The box is changed in a copy and set as a whole, because SetObb also renews the bounds and
    // the stale mark.
    Obb2D obb = collider_.GetObb();
    obb.SetWidth(width);
    collider_.SetObb(obb);
}
FP Body::Height() const {
    RequireObb(*this);
    return collider_.GetObb().Height();
}
void Body::SetHeight(FP height) {
    RequireObb(*this);
    Obb2D obb = collider_.GetObb();
    obb.SetHeight(height);
    collider_.SetObb(obb);
}

void Body::RemoveListener(IBodyListener* listener) {
    // Removes one registration: a listener added twice is still called once afterwards.
    const auto at = std::find(listeners_.begin(), listeners_.end(), listener);
    if (at != listeners_.end()) listeners_.erase(at);
}

void Body::UpdateTransformation() {
    // Unchanged geometry isn't set again, which saves recomputing the bounds. A circle ignores the
    // heading.
    if (collider_.shape == Shape::Circle) {
        if (collider_.GetCircle().center != position_) collider_.SetCircle({position_, collider_.GetCircle().radius});
    } else if (collider_.shape == Shape::Obb) {
        const Obb2D& obb = collider_.GetObb();
        if (obb.center != position_ || obb.heading != heading_) collider_.SetObb({position_, obb.extents, heading_});
    }
    // Comes last, because SetCircle and SetObb set the mark.
    collider_.isStale_ = false;
}

void Body::NoticePositionChanged(bool smooth) {
    UpdateTransformation();
    if (isInPhysics_ && PhysicsGraph::HasInstance()) PhysicsGraph::Instance().UpdateRectInTree(this, true);
    // By index, because a callback may add a listener and make the vector reallocate; the new one
    // is called in the same pass.
    for (size_t i = 0; i < listeners_.size(); i++) listeners_[i]->OnBodyPositionChanged(this, smooth);
}

void Body::NoticeRotationChanged(bool smooth) {
    for (size_t i = 0; i < listeners_.size(); i++) listeners_[i]->OnBodyHeadingChanged(this, smooth);
}

void Body::ClearPositionBuffer() {
    for (size_t i = 0; i < listeners_.size(); i++) listeners_[i]->OnBodyPositionClear();
}

std::string Body::ToString() const {
    const std::string shape = base::EnumName(GetShape());
    if (GetShape() == Shape::Obb)
        return base::Format("tag:{0} shape:{1} center:{2} extents:{3}", tag, shape, collider_.GetObb().center,
                            collider_.GetObb().extents);
    if (GetShape() == Shape::Circle)
        return base::Format("tag:{0} shape:{1} center:{2} radius:{3}", tag, shape, collider_.GetCircle().center,
                            collider_.GetCircle().radius);
    return Identified::ToString();
}

} // namespace engine
