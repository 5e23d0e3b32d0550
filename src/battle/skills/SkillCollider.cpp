/*
 * Places the flat hit shapes of a skill relative to its main body, tests pairs of shapes for
 * overlap and collects hits in a sorted list. UpdatetTransform has to run before a shape is read,
 * because GetShape builds it from the center and heading stored there. Touch and BoundsOf then
 * need only the shape, not the collider.
 */
#include "battle/skills/SkillCollider.h"

#include "battle/creatures/BattleCreature.h"
#include "battle/sparks/TriggerParam.h"
#include "engine/physics/PhysicsUtils.h"

#include <algorithm>

namespace battle {

namespace {

bool Meet(const Circle& a, const Circle& b) {
    return PhysicsUtils::OverlayCircleWithCircle(a, b);
}
bool Meet(const Circle& circle, FPVector2 point) {
    return circle.Inside(point);
}
bool Meet(const Circle& circle, const Obb2D& box) {
    return PhysicsUtils::OverlayOBBWithCircle(box, circle);
}
bool Meet(FPVector2 a, FPVector2 b) {
    return a == b;
}
bool Meet(FPVector2 point, const Obb2D& box) {
    return box.Inside(point);
}
bool Meet(const Obb2D& a, const Obb2D& b) {
    return PhysicsUtils::OverlayOBBWithOBB(a, b);
}

} // namespace

bool Touch(const SkillShape& a, const SkillShape& b) {
    return std::visit(
        [](const auto& one, const auto& other) {
            // Each mixed pair has just one Meet overload, so a pair in the other order, such as
            // box and circle, is swapped.
            if constexpr (requires { Meet(one, other); })
                return Meet(one, other);
            else
                return Meet(other, one);
        },
        a, b);
}

AABB2D BoundsOf(const SkillShape& shape) {
    if (const FPVector2* point = std::get_if<FPVector2>(&shape)) return {*point, {}};
    if (const Circle* circle = std::get_if<Circle>(&shape)) return circle->Bounds();
    return std::get<Obb2D>(shape).Bounds();
}

SkillShape SkillCollider::GetShape() const {
    if (Shape() == ColliderShape::Fan) return Cirle();
    if (Shape() == ColliderShape::Point) return center;
    return Box();
}

FP SkillCollider::HalfWidth() const {
    // `size_x` is a radius for a fan but a full width otherwise: a cube of width 3 gives 1.5.
    return Shape() == ColliderShape::Fan ? collider.Radius() : collider.size_x * 0.5;
}

void SkillCollider::UpdatetTransform(Transform& mainBody) {
    // Only the main body is compared. A change to `collider` after the first call has no effect
    // until the body moves, turns or is scaled.
    if (isPlaced_ && mainBody.Position() == position_ && mainBody.Rotation() == rotation_ &&
        mainBody.LocalScale() == scale_)
        return;
    isPlaced_ = true;
    position_ = mainBody.Position();
    rotation_ = mainBody.Rotation();
    scale_ = mainBody.LocalScale();

    const FPVector3 anchor = mainBody.TransformPoint(collider.Position());
    center = XZToVector2(anchor);
    // A point has no direction, so its heading is left as it was.
    if (Shape() == ColliderShape::Point) return;
    const FPVector3 forward = rotation_ * FPQuaternion::Euler(0, collider.angleOffset, 0) * FPVector3::Forward;
    heading = XZToVector2(forward);
    // The anchor is the middle of the cube's near edge: with length 4, the center lies 2 units
    // ahead of it.
    if (Shape() != ColliderShape::Fan) center = XZToVector2(anchor + forward * collider.size_z * 0.5);
}

int32_t SkillHitResult::Key() const {
    return collider ? creature->ID + collider->ID : 0;
}

void SkillHits::Add(const SkillHitResult& hit) {
    const int32_t key = hit.Key();
    // Finds the first key that isn't smaller, which is also where insertion keeps the order. With
    // keys 3 and 8, a hit with key 5 goes between them and another 8 is dropped.
    const auto at = std::ranges::lower_bound(*hits_, key, {}, &SkillHitResult::Key);
    if (at == hits_->end() || at->Key() != key) hits_->insert(at, hit);
}

} // namespace battle
