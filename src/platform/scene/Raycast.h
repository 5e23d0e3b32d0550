// Raycasts against visuals, for effects and picking. The battle core has its own physics.
#pragma once

#include "platform/scene/Camera.h"

#include <vector>

namespace platform {

struct RayHit {
    SceneObject* object;
    Vector3 point;
    float distance;
};

// Returns all hits, nearest first.
std::vector<RayHit> RaycastAll(const Ray& ray, float mostDistance = 1e6f, uint32_t layerMask = 0xFFFFFFFF);

} // namespace platform
