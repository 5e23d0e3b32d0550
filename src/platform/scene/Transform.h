// Position, rotation and scale of an object, relative to its parent and in the world.
#pragma once

#include "platform/math/Frame.h"

namespace platform {

class SceneObject;

// Keeps three values relative to the parent and caches nothing derived from them. A change to a
// parent therefore shows in the world values of its descendants at once, but each world getter
// costs a walk up the chain. Only SceneObject can construct one.
class Transform {
public:
    Vector3 LocalPosition() const { return position_; }
    Quaternion LocalRotation() const { return rotation_; }
    Vector3 LocalEuler() const { return rotation_.ToEuler(); }
    Vector3 LocalScale() const { return scale_; }
    void SetLocalPosition(Vector3 position) { position_ = position; }
    void SetLocalRotation(Quaternion rotation) { rotation_ = rotation; }
    void SetLocalEuler(Vector3 degrees) { rotation_ = Quaternion::Euler(degrees); }
    void SetLocalScale(Vector3 scale) { scale_ = scale; }
    void SetLocalScale(float scale) { scale_ = {scale, scale, scale}; }

    Vector3 Position() const;
    Quaternion Rotation() const;
    Vector3 Euler() const { return Rotation().ToEuler(); }
    // Multiplies the scales of the chain component by component, without regard to the rotations
    // between them.
    Vector3 Scale() const;
    void SetPosition(Vector3 position);
    void SetRotation(Quaternion rotation);
    // Goes through a quaternion, so Euler() may return different angles for the same rotation.
    void SetEuler(Vector3 degrees) { SetRotation(Quaternion::Euler(degrees)); }

    Vector3 Forward() const { return Rotation() * Vector3::Forward(); }
    Vector3 Right() const { return Rotation() * Vector3::Right(); }
    Vector3 Up() const { return Rotation() * Vector3::Up(); }
    void SetForward(Vector3 direction) { SetRotation(Quaternion::Look(direction)); }
    // Uses the current world position, so move the object before calling this.
    void LookAt(Vector3 point, Vector3 up = Vector3::Up()) { SetRotation(Quaternion::Look(point - Position(), up)); }
    // The new turn is on the right, so `axis` is relative to the object as it is already rotated.
    // RotateAround multiplies from the left instead, for world axes.
    void RotateLocal(Vector3 axis, float degrees) { rotation_ = rotation_ * Quaternion::About(axis, degrees); }
    void RotateAround(Vector3 point, Vector3 axis, float degrees);

    // The object's coordinate system, relative to its parent and in the world.
    Frame LocalFrame() const { return Frame::Of(position_, rotation_, scale_); }
    Frame WorldFrame() const;
    // Converts between local and world space.
    Vector3 TransformPoint(Vector3 point) const;
    Vector3 InverseTransformPoint(Vector3 point) const;

    SceneObject& Object() const { return object_; }

private:
    friend class SceneObject;
    explicit Transform(SceneObject& object) : object_(object) {}
    // Returns the parent's transform, or null for an object without a parent.
    const Transform* Above() const;

    SceneObject& object_;
    Vector3 position_;
    Quaternion rotation_;
    // One is the neutral scale: the object and its children keep their size until it is set.
    Vector3 scale_ = Vector3::One();
};

} // namespace platform
