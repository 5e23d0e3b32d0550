// Which of some bodies a moving circle meets first, where, and how the surface faces there.
#pragma once

#include "engine/physics/SceneHitResult.h"

#include <string>
#include <vector>

namespace engine {

class CircleCaster {
public:
    enum class ResultTarget : int32_t { Edge, Circle };
    // The part of the sweep that touches the target, the first that does: the band between the circle's start and its
    // end, or the circle there.
    enum class OverlayType : int32_t { OverlayWithMainObb, OverlayWithHeadCircle, OverlayWithTailCircle };

    struct CastResult {
        ResultTarget target = ResultTarget::Edge;
        Circle circle; // the body that is met, or its side
        Edge edge;
        FP nearestDistance = FP::MaxValue; // along the sweep; the largest number when nothing is met
        const SceneHitResult* hitResult = nullptr;
        OverlayType overlayType = OverlayType::OverlayWithMainObb;

        std::string ToString() const; // empty when nothing is met
    };

    // The circle goes from `position` along `dir` for `distance`. Of bodies met at the same distance, the earlier
    // counts.
    static bool GetNearestToCircleCaster(FPVector2 position, FP radius, FPVector2 dir, FP distance,
                                         const std::vector<SceneHitResult>& results, SceneHitResult& nearestHit,
                                         HitFilter filter = {});
    // The same, before the point of contact is worked out.
    static CastResult Cast(FPVector2 position, FP radius, FPVector2 dir, FP distance,
                           const std::vector<SceneHitResult>& results, HitFilter filter = {});
};

} // namespace engine
