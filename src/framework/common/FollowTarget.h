// Keeps an object at a fixed offset from a moving target.
//
//   effect.GetOrAdd<FollowTarget>().Follow(&hero, true, {0, 1, 0});
//
// It moves only when its target does.
#pragma once

#include "platform/scene/SceneObject.h"

namespace framework {

class FollowTarget final : public platform::Behaviour {
public:
    // Position, rotation and scale are relative to the target. Does nothing without a target.
    void Follow(platform::SceneObject* target, bool updatePosition = true, platform::Vector3 localPosition = {},
                bool updateRotation = true, platform::Quaternion localRotation = {},
                platform::Vector3 localScale = platform::Vector3::One());
    void Unfollow() { target_ = nullptr; }
    platform::SceneObject* Target() const { return target_.Get(); }
    FollowTarget& SetUpdatePosition(bool isOn) {
        updatePosition_ = isOn;
        return *this;
    }
    FollowTarget& SetUpdateRotation(bool isOn) {
        updateRotation_ = isOn;
        return *this;
    }
    // `forceUpdate` applies position and rotation even if they are switched off.
    void Transform(bool forceUpdate);
    // Places a transform once, without following.
    static void Transform(platform::Transform& transform, const platform::Transform& target,
                          platform::Vector3 localPosition, platform::Quaternion localRotation,
                          platform::Vector3 localScale);

private:
    void OnLateUpdate() override;

    base::WeakRef<platform::SceneObject> target_;
    platform::Vector3 localPosition_;
    platform::Quaternion localRotation_;
    platform::Vector3 latestPosition_;
    platform::Quaternion latestRotation_{0, 0, 0, 0};
    bool updatePosition_ = true;
    bool updateRotation_ = true;
};

} // namespace framework
