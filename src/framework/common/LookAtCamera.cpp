/*
 * Each update turns the object to the main camera, then keeps only the local x angle; without a
 * camera nothing changes.
 */
#include "framework/common/LookAtCamera.h"

#include "platform/scene/Camera.h"

namespace framework {

void LookAtCamera::OnUpdate() {
    const auto camera = platform::Camera::Main();
    if (!camera) return;
    platform::Transform& transform = GetTransform();
    transform.LookAt(camera->GetTransform().Position());
    transform.SetLocalEuler({transform.LocalEuler().x, 0, 0});
}

} // namespace framework
