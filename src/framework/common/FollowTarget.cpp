/*
 * Keeps the object at a stored offset from a weakly held target. Follow records the offset and the
 * two switches, then places the object at once; after that each late update runs the same
 * placement, which compares the target's pose with the last one applied and ends early if nothing
 * moved. Scale is set only in Follow.
 */
#include "framework/common/FollowTarget.h"

namespace framework {

using platform::Quaternion;
using platform::Vector3;

void FollowTarget::Follow(platform::SceneObject* target, bool updatePosition, Vector3 localPosition,
                          bool updateRotation, Quaternion localRotation, Vector3 localScale) {
    // A null target leaves the current target and offset in force.
    if (!target) return;
    target_ = target;
    updatePosition_ = updatePosition;
    updateRotation_ = updateRotation;
    localPosition_ = localPosition;
    localRotation_ = localRotation;
    GetTransform().SetLocalScale(localScale);
    // The dot product of any rotation with four zeros is 0, so the closeness test can't pass.
    latestRotation_ = {0, 0, 0, 0}; // forces an update, because the offset may have changed
    Transform(false);
}

void FollowTarget::Transform(bool forceUpdate) {
    if (!target_) return;
    const platform::Transform& target = target_->GetTransform();
    const Vector3 position = target.Position();
    const Quaternion rotation = target.Rotation();
    // The distance is squared, so the limit is 0.00001 units.
    if ((position - latestPosition_).SquaredLength() < 1e-10f && Quaternion::Dot(rotation, latestRotation_) > 0.999999f)
        return;
    latestPosition_ = position;
    latestRotation_ = rotation;
    if (forceUpdate || updatePosition_) GetTransform().SetPosition(target.TransformPoint(localPosition_));
    if (forceUpdate || updateRotation_) GetTransform().SetRotation(rotation * localRotation_);
}

void FollowTarget::Transform(platform::Transform& transform, const platform::Transform& target, Vector3 localPosition,
                             Quaternion localRotation, Vector3 localScale) {
    transform.SetRotation(target.Rotation() * localRotation);
    transform.SetPosition(target.TransformPoint(localPosition));
    transform.SetLocalScale(localScale);
}

void FollowTarget::OnLateUpdate() {
    Transform(false);
}

} // namespace framework
