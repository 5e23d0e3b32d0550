// Rays through what is seen, for effects and pointing. The battle core has a physics of its own.
#pragma once

#include "platform/scene/Camera.h"

#include <vector>

namespace platform {

struct RayHit {
    SceneObject* object;
    Vector3 point;
    float distance;
};

// The nearest first.
std::vector<RayHit> RaycastAll(const Ray& ray, float mostDistance = 1e6f, uint32_t layerMask = 0xFFFFFFFF);

} // namespace platform
