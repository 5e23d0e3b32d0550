// An actor's position, rotation and scale, with change notifications. There is no hierarchy.
//
// A smooth change is a step of continuous motion; any other change is a jump, after which views that interpolate
// positions discard their buffers (onPositionClear).
#pragma once

#include "base/Multicast.h"
#include "base/math/FPMatrix4x4.h"
#include "engine/core/Component.h"

namespace engine {

using base::FPMatrix4x4;
using base::FPQuaternion;
using base::FPVector3;

class ITransformInfo {
public:
    virtual ~ITransformInfo() = default;
    virtual const FPVector3& Position() const = 0;
    virtual const FPQuaternion& Rotation() const = 0;
    virtual const FPVector3& LocalScale() const = 0;
};

class Transform final : public Component, public ITransformInfo {
public:
    base::Multicast<> onPositionChanged;
    base::Multicast<> onRotationChanged;
    base::Multicast<> onPositionClear;

    // A shared transform at the origin, for callers that have no other.
    static Transform* Identity();

    std::string ToString() const override;
    bool NeedTick() const override { return false; }

    // Setting an equal value raises no event.
    const FPVector3& Position() const override { return position_; }
    void SetPosition(const FPVector3& value, bool smooth = false);
    const FPQuaternion& Rotation() const override { return rotation_; }
    void SetRotation(const FPQuaternion& value, bool smooth = false);
    const FPVector3& LocalScale() const override { return localScale_; }
    void SetLocalScale(const FPVector3& value);
    FPVector3 EulerAngles() const { return rotation_.EulerAngles(); }
    void SetEulerAngles(const FPVector3& degrees) { SetRotation(FPQuaternion::Euler(degrees)); }

    FPVector3 Forward();
    FPVector3 Up();
    FPVector3 Right();
    // Ignores a zero direction.
    void SetForward(const FPVector3& value, bool smooth = false);
    void LookAt(const FPVector3& point, const FPVector3& up = FPVector3::Up);
    void RotateAround(const FPVector3& point, const FPVector3& axis, FP degrees);

    const FPMatrix4x4& LocalToWorldMatrix();
    const FPMatrix4x4& WorldToLocalMatrix();
    FPVector3 TransformPoint(const FPVector3& point);
    FPVector3 TransformDirection(const FPVector3& direction);
    FPVector3 InverseTransformPoint(const FPVector3& point);
    FPVector3 InverseTransformDirection(const FPVector3& direction);

    void MakeAllDirty() { transformDirty_ = inverseDirty_ = true; }
    void UpdateTransform(bool force);
    void ClearPositionBuffer() { onPositionClear.Raise(); }

private:
    void TellRotation(bool smooth);

    bool transformDirty_ = true;
    bool inverseDirty_ = true;
    FPVector3 position_;
    FPVector3 localScale_ = FPVector3::One;
    FPQuaternion rotation_;
    FPMatrix4x4 localToWorldMatrix_;
    FPMatrix4x4 worldToLocalMatrix_;
};

} // namespace engine
