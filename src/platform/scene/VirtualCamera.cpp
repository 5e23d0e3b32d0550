/*
 * Keeps the enabled virtual cameras in a list shared through an application service, and computes
 * the view of each from its target. OnEnable adds to the list, and Top() cleans it when asked for
 * the live camera.
 */
#include "platform/scene/VirtualCamera.h"

#include "platform/Application.h"

#include <cmath>

namespace platform {

namespace {

struct EnabledVirtualCameras {
    std::vector<WeakRef<VirtualCamera>> inOrder;
};

} // namespace

VirtualCamera* VirtualCamera::Top() {
    auto& enabled = Application::Service<EnabledVirtualCameras>().inOrder;
    std::erase_if(enabled, [](const WeakRef<VirtualCamera>& one) { return !one || !one->IsRunning(); });
    return enabled.empty() ? nullptr : enabled.back().Get();
}

void VirtualCamera::OnEnable() {
    auto& enabled = Application::Service<EnabledVirtualCameras>().inOrder;
    // Enabling a camera again moves it to the end, without a second entry.
    std::erase(enabled, this);
    enabled.emplace_back(this);
}

void VirtualCamera::OnDisable() {
    SnapToTarget();
}

void VirtualCamera::SetTarget(SceneObject* target) {
    target_ = target;
    SnapToTarget();
}

CameraView VirtualCamera::Advance(float seconds) {
    Transform& transform = GetTransform();
    if (target_) {
        const Vector3 goal = target_->GetTransform().Position() + settings.TargetOffset;
        const bool isDamped = tracked_ && settings.Damping > 0;
        // The exponential is the share of the distance that remains: with damping 2, half a second
        // leaves exp(-1), about 37%. Splitting the time into more frames gives the same result for
        // a resting target.
        tracked_ = isDamped ? Vector3::Lerp(goal, *tracked_, std::exp(-settings.Damping * seconds)) : goal;
        transform.SetPosition(*tracked_ + settings.FollowOffset);
        transform.LookAt(*tracked_);
    }
    return {transform.Position(), transform.Rotation(), settings.FieldOfView};
}

} // namespace platform
