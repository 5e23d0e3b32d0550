/*
 * Stores position, rotation and scale, and derives the two matrices from them on demand. A change
 * marks both matrices dirty; the first read afterwards rebuilds the local-to-world matrix, and the
 * inverse is computed from that one. Changes of position and rotation are then reported to the
 * actor and after it to the event's listeners, while a change of scale is reported to neither.
 */
#include "engine/core/Transform.h"

#include "engine/core/Actor.h"
#include "engine/core/MathExtensions.h"

namespace engine {

Transform* Transform::Identity() {
    struct Neutral {
        base::Ref<Transform> transform = base::Make<Transform>();
    };
    return base::Context::Local<Neutral>().transform;
}

std::string Transform::ToString() const {
    return (actor ? actor->name : std::string()) + std::string(base::FullTypeName<Transform>());
}

void Transform::SetPosition(const FPVector3& value, bool smooth) {
    if (value == position_) return;
    position_ = value;
    // Precedes the notifications, since their receivers may read the matrices.
    MakeAllDirty();
    if (actor) {
        if (!smooth) ClearPositionBuffer();
        actor->PositionChange(smooth);
    }
    onPositionChanged.Raise();
}

void Transform::SetRotation(const FPQuaternion& value, bool smooth) {
    if (value == rotation_) return;
    rotation_ = value;
    TellRotation(smooth);
}

void Transform::TellRotation(bool smooth) {
    MakeAllDirty();
    if (actor) actor->RotationChange(smooth);
    onRotationChanged.Raise();
}

void Transform::SetLocalScale(const FPVector3& value) {
    if (value == localScale_) return;
    localScale_ = value;
    MakeAllDirty();
}

FPVector3 Transform::Forward() {
    // The matrix columns carry the scale, so a scale of 2 would give a vector of length 2.
    return Column3(LocalToWorldMatrix()).Normalized();
}
FPVector3 Transform::Up() {
    return Column2(LocalToWorldMatrix()).Normalized();
}
FPVector3 Transform::Right() {
    return Column1(LocalToWorldMatrix()).Normalized();
}

void Transform::SetForward(const FPVector3& value, bool smooth) {
    // Forward() is normalized, so only a unit vector can equal it: when facing (0, 0, 1), the
    // value (0, 0, 2) is still applied and reported.
    if (value == FPVector3::Zero || value == Forward()) return;
    rotation_ = FPQuaternion::LookRotation(value);
    TellRotation(smooth);
}

void Transform::LookAt(const FPVector3& point, const FPVector3& up) {
    const FPVector3 direction = point - position_;
    if (direction == FPVector3::Zero) return;
    rotation_ = FPQuaternion::LookRotation(direction, up);
    TellRotation(false);
}

void Transform::RotateAround(const FPVector3& point, const FPVector3& axis, FP degrees) {
    // Only the position moves, the rotation stays: (1, 0, 0) turned by 90 degrees about +y around
    // the origin becomes (0, 0, -1).
    SetPosition(FPQuaternion::AngleAxis(degrees, axis) * (position_ - point) + point);
    MakeAllDirty();
}

const FPMatrix4x4& Transform::LocalToWorldMatrix() {
    UpdateTransform(false);
    return localToWorldMatrix_;
}

void Transform::UpdateTransform(bool force) {
    if (!force && !transformDirty_) return;
    localToWorldMatrix_ = FPMatrix4x4::TRS(position_, rotation_, localScale_);
    // inverseDirty_ stays set until WorldToLocalMatrix inverts the new matrix.
    transformDirty_ = false;
}

const FPMatrix4x4& Transform::WorldToLocalMatrix() {
    if (inverseDirty_) {
        worldToLocalMatrix_ = LocalToWorldMatrix().Inverse();
        inverseDirty_ = false;
    }
    return worldToLocalMatrix_;
}

FPVector3 Transform::TransformPoint(const FPVector3& point) {
    return MathExtensions::TransformPoint(LocalToWorldMatrix(), point);
}
FPVector3 Transform::TransformDirection(const FPVector3& direction) {
    // Leaves out the translation but applies the scale, so the length may change.
    return MathExtensions::TransformDirection(LocalToWorldMatrix(), direction);
}
FPVector3 Transform::InverseTransformPoint(const FPVector3& point) {
    return MathExtensions::TransformPoint(WorldToLocalMatrix(), point);
}
FPVector3 Transform::InverseTransformDirection(const FPVector3& direction) {
    return MathExtensions::TransformDirection(WorldToLocalMatrix(), direction);
}

} // namespace engine
