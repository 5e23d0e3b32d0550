/*
 * Converts positions, rotations and points between an object's own space and the world by walking
 * up the chain of parents. Only local values are stored, so world values are computed on each
 * call, and the world setters turn their argument into a value relative to the parent. Above()
 * supplies the next step of these walks and ends them with null at a root.
 */
#include "platform/scene/Transform.h"

#include "platform/scene/SceneObject.h"

namespace platform {

namespace {
constexpr float Divide(float a, float b) {
    // A scale of zero flattens an axis, so there is no way back from it. The result is then 0
    // instead of infinity or NaN.
    return b == 0 ? 0 : a / b;
}
constexpr Vector3 Divide(Vector3 a, Vector3 b) {
    return {Divide(a.x, b.x), Divide(a.y, b.y), Divide(a.z, b.z)};
}
} // namespace

const Transform* Transform::Above() const {
    const SceneObject* parent = object_.Parent();
    return parent ? &parent->GetTransform() : nullptr;
}

Frame Transform::WorldFrame() const {
    Frame frame = LocalFrame();
    // The parent goes on the left, so that the innermost frame is applied to a point first.
    for (const Transform* at = Above(); at; at = at->Above()) frame = at->LocalFrame() * frame;
    return frame;
}

Vector3 Transform::TransformPoint(Vector3 point) const {
    // At position 1 with scale 2 and no rotation, 3 becomes 1 + 2 * 3 = 7.
    for (const Transform* at = this; at; at = at->Above()) point = at->position_ + at->rotation_ * (at->scale_ * point);
    return point;
}

Vector3 Transform::InverseTransformPoint(Vector3 point) const {
    // The outermost parent must be undone first, so the recursion runs before this object's own
    // step. That step reverses TransformPoint: (7 - 1) / 2 = 3.
    if (const Transform* above = Above()) point = above->InverseTransformPoint(point);
    return Divide(rotation_.Inverse() * (point - position_), scale_);
}

Vector3 Transform::Position() const {
    const Transform* above = Above();
    return above ? above->TransformPoint(position_) : position_;
}

Quaternion Transform::Rotation() const {
    Quaternion rotation = rotation_;
    for (const Transform* at = Above(); at; at = at->Above()) rotation = at->rotation_ * rotation;
    return rotation;
}

Vector3 Transform::Scale() const {
    Vector3 scale = scale_;
    for (const Transform* at = Above(); at; at = at->Above()) scale = at->scale_ * scale;
    return scale;
}

void Transform::SetPosition(Vector3 position) {
    const Transform* above = Above();
    position_ = above ? above->InverseTransformPoint(position) : position;
}

void Transform::SetRotation(Quaternion rotation) {
    const Transform* above = Above();
    // Solves parent * local = world for the local rotation. Normalizing removes the rounding
    // errors of the product.
    rotation_ = above ? (above->Rotation().Inverse() * rotation).Normalized() : rotation;
}

void Transform::RotateAround(Vector3 point, Vector3 axis, float degrees) {
    const Quaternion turn = Quaternion::About(axis, degrees);
    // The turn is on the left, so `axis` is in world space. An object at (1, 0, 0) that is turned
    // by 180 degrees around the origin and the Y axis ends at (-1, 0, 0).
    const Quaternion rotation = turn * Rotation();
    SetPosition(point + turn * (Position() - point));
    SetRotation(rotation);
}

} // namespace platform
