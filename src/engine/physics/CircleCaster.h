// Finds the first body that a moving circle hits, with the point and normal of the contact.
#pragma once

#include "engine/physics/SceneHitResult.h"

#include <string>
#include <vector>

namespace engine {

class CircleCaster {
public:
    enum class ResultTarget : int32_t { Edge, Circle };
    // The first part of the sweep that touches the target: the band between the circle's start and end positions, the
    // circle at its end (head) or the circle at its start (tail).
    enum class OverlayType : int32_t { OverlayWithMainObb, OverlayWithHeadCircle, OverlayWithTailCircle };

    struct CastResult {
        ResultTarget target = ResultTarget::Edge;
        Circle circle; // the body that was hit, or its side
        Edge edge;
        FP nearestDistance = FP::MaxValue; // along the sweep; MaxValue if nothing was hit
        const SceneHitResult* hitResult = nullptr;
        OverlayType overlayType = OverlayType::OverlayWithMainObb;

        std::string ToString() const; // empty if nothing was hit
    };

    // Moves the circle from `position` along `dir` by `distance`. If several bodies are hit at the same distance, the
    // first in `results` wins.
    static bool GetNearestToCircleCaster(FPVector2 position, FP radius, FPVector2 dir, FP distance,
                                         const std::vector<SceneHitResult>& results, SceneHitResult& nearestHit,
                                         HitFilter filter = {});
    // The same, without computing the point of contact.
    static CastResult Cast(FPVector2 position, FP radius, FPVector2 dir, FP distance,
                           const std::vector<SceneHitResult>& results, HitFilter filter = {});
};

} // namespace engine
