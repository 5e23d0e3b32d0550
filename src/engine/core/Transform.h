// Where an actor is in the world: position, rotation and scale, and who is told when they change. There is no
// hierarchy.
//
// A smooth change is a step of continuous motion; any other is a jump, after which whoever interpolates the actor's
// positions drops what it has (onPositionClear).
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

    // A pose of nobody's, at the origin: for callers that have no other.
    static Transform* Identity();

    std::string ToString() const override;
    bool NeedTick() const override { return false; }

    // Writing what is there already tells nobody.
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
    // A direction of no length is none: it changes nothing.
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
