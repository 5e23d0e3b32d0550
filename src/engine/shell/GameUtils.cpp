/*
 * Finds a moveable cell near a point by walking a spiral out from the point's cell and keeping the
 * candidate with the smallest squared distance.
 */
#include "engine/shell/GameUtils.h"

#include "engine/navigation/GridMap2D.h"

namespace engine {

using base::FPVector2;

bool GameUtils::FindMoveablePoint(const GridMap2D* map, FPVector2 desiredPoint, bool nearest, int32_t layerMask,
                                  FPVector2& outPos) {
    outPos = desiredPoint;
    if (!map || map->IsMoveable(desiredPoint, layerMask)) return true;

    constexpr int32_t mostCells = 1000;
    constexpr int32_t mostCandidates = 10;
    int32_t candidates = 0;
    base::FP bestDistance = base::FP::MaxValue;
    outPos = {};
    const CellCoordinate start = map->WorldSpaceToCellPos(desiredPoint);
    ForAllCells(mostCells, start.x, start.y, [&](int32_t x, int32_t y) {
        if (!map->IsMoveable(x, y, layerMask)) return false;
        const FPVector2 centre = map->CellToWorldSpacePos(x, y);
        const base::FP distance = SqrDistance(centre, desiredPoint);
        if (distance < bestDistance) {
            bestDistance = distance;
            outPos = centre;
        }
        // The spiral reaches the diagonal cell (1, 1) before (1, 0), so the first find may not be
        // the nearest. Returning false goes on to collect more candidates.
        return !nearest || ++candidates == mostCandidates;
    });
    return bestDistance < base::FP::MaxValue;
}

} // namespace engine
