// Which of some bodies a moving circle meets first, where, and how the surface faces there.
#pragma once

#include "engine/physics/SceneHitResult.h"

#include <vector>

namespace engine {

class CircleCaster {
public:
    // The circle goes from `position` along `dir` for `distance`. Of bodies met at the same distance, the earlier
    // counts.
    static bool GetNearestToCircleCaster(FPVector2 position, FP radius, FPVector2 dir, FP distance,
                                         const std::vector<SceneHitResult>& results, SceneHitResult& nearestHit,
                                         HitFilter filter = {});
};

} // namespace engine
