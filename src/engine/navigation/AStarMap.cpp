#include "engine/navigation/AStarMap.h"

#include <algorithm>

namespace engine {

using base::FP;
using base::FPVector2;

std::vector<FPVector2> AStarMap::FindPath(FPVector2 from, FPVector2 to, FP radius, int32_t layerMask,
                                          bool ignoreCorners, const base::Object* dynamicInfo) {
    if (!FullMap()->IsMoveable(to, layerMask, dynamicInfo)) return {};
    const bool isWide = radius > FP(0.5);
    for (size_t i = isWide ? 0 : 3; i < searches_.size(); i++) {
        const GridMap2D& map = *searches_[i].Map();
        const CellCoordinate start = map.WorldSpaceToCellPos(from);
        const CellCoordinate goal = map.WorldSpaceToCellPos(to);
        if (isWide && !map.IsMoveable(start.x, start.y, layerMask, dynamicInfo)) continue;
        const auto path =
            searches_[i].FindPath(start.x, start.y, goal.x, goal.y, layerMask, ignoreCorners, dynamicInfo);
        if (!path.empty()) return GetDirectPath(map, from, to, path, false);
    }
    return {};
}

std::vector<FPVector2> AStarMap::GetDirectPath(const GridMap2D& map, FPVector2 from, FPVector2 to,
                                               const std::vector<IPoint>& path, bool culling) {
    std::vector<FPVector2> points = {from};
    points.reserve(path.size() + 1);
    for (size_t i = path.size() - 1; i > 1; i--) {
        const size_t cell = i - 1;
        if (culling && path[cell] - path[cell + 1] == path[cell - 1] - path[cell]) continue;
        points.push_back(map.CellToWorldSpacePos(path[cell].X, path[cell].Y));
    }
    points.push_back(to);
    return points;
}

} // namespace engine
