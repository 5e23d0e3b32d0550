/*
 * Turns a request in world units into cell searches, and the cells back into way points. One
 * FindPath goes through the searches and takes the first that yields cells; the static one
 * converts the positions and runs a single search. The radius isn't passed on to the search: room
 * for wide movers comes from the larger cells of the coarse maps.
 */
#include "engine/navigation/AStarMap.h"

#include "engine/shell/GameUtils.h"

#include <algorithm>

namespace engine {

using base::FP;
using base::FPVector2;

namespace {
bool IsWide(FP radius) {
    return radius > FP(0.5);
}
} // namespace

std::vector<FPVector2> AStarMap::FindPath(FPVector2 from, FPVector2 to, FP radius, int32_t layerMask,
                                          bool ignoreCorners, const base::Object* dynamicInfo) {
    if (!FullMap()->IsMoveable(to, layerMask, dynamicInfo)) return {};
    // Wide movers use the full map only when the three coarse ones yield nothing.
    for (size_t i = IsWide(radius) ? 0 : 3; i < searches_.size(); i++) {
        const auto path = FindPath(searches_[i], from, to, radius, layerMask, ignoreCorners, dynamicInfo, false);
        if (path && !path->empty()) return GetDirectPath(*searches_[i].Map(), from, to, *path, false);
    }
    return {};
}

std::optional<std::vector<IPoint>> AStarMap::FindPath(AStar& search, FPVector2 from, FPVector2 to, FP radius,
                                                      int32_t layerMask, bool ignoreCorners,
                                                      const base::Object* dynamicInfo, bool readjustTarget) {
    const GridMap2D& map = *search.Map();
    const CellCoordinate start = map.WorldSpaceToCellPos(from);
    CellCoordinate goal = map.WorldSpaceToCellPos(to);
    if (IsWide(radius)) {
        // The search itself would accept a blocked start.
        if (!map.IsMoveable(start.x, start.y, layerMask, dynamicInfo)) return std::nullopt;
        FPVector2 nearby;
        if (readjustTarget && !map.IsMoveable(goal.x, goal.y, layerMask, dynamicInfo) &&
            GameUtils::FindMoveablePoint(&map, to, true, layerMask, nearby))
            goal = map.WorldSpaceToCellPos(nearby);
    }
    return search.FindPath(start.x, start.y, goal.x, goal.y, layerMask, ignoreCorners, dynamicInfo);
}

std::vector<FPVector2> AStarMap::GetDirectPath(const GridMap2D& map, FPVector2 from, FPVector2 to,
                                               const std::vector<IPoint>& path, bool culling) {
    std::vector<FPVector2> points = {from};
    points.reserve(path.size() + 1);
    // Omits both end cells, which `from` and `to` replace; `path` mustn't be empty. The path (3,
    // 1), (2, 1), (1, 1), (0, 0) adds (1, 1) and (2, 1); culling drops (2, 1), where the step (1,
    // 0) repeats.
    for (size_t i = path.size() - 1; i > 1; i--) {
        const size_t cell = i - 1;
        if (culling && path[cell] - path[cell + 1] == path[cell - 1] - path[cell]) continue;
        points.push_back(map.CellToWorldSpacePos(path[cell].X, path[cell].Y));
    }
    points.push_back(to);
    return points;
}

} // namespace engine
