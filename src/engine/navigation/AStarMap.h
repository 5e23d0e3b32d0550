// Paths between points of the world. Movers wider than a cell first search maps of half the resolution, so that the
// path leaves room for them.
//
//   AStarMap paths(map);
//   paths.FindPath(from, to, radius, layerMask, false, body)      the way points, `from` and `to` included; else none
#pragma once

#include "base/math/FPVector2.h"
#include "engine/navigation/AStar.h"
#include "engine/navigation/GridMap2D.h"

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

namespace engine {

class AStarMap {
public:
    using Maps = std::array<base::Ref<GridMap2D>, 4>;

    explicit AStarMap(const base::Ref<GridMap2D>& map) : AStarMap(map->Downsampling()) {}
    // Several searches can share what Downsampling gave.
    explicit AStarMap(const Maps& maps) : searches_{AStar(maps[0]), AStar(maps[1]), AStar(maps[2]), AStar(maps[3])} {}

    GridMap2D* FullMap() const { return searches_[3].Map(); }

    std::vector<base::FPVector2> FindPath(base::FPVector2 from, base::FPVector2 to, base::FP radius, int32_t layerMask,
                                          bool ignoreCorners, const base::Object* dynamicInfo);
    // One search, on its own map: the cells as the search gives them. A wide mover has to have room at its start, and
    // at its goal: `readjustTarget` lets it go to a free cell nearby instead.
    static std::optional<std::vector<IPoint>> FindPath(AStar& search, base::FPVector2 from, base::FPVector2 to,
                                                       base::FP radius, int32_t layerMask, bool ignoreCorners,
                                                       const base::Object* dynamicInfo, bool readjustTarget);

    // The cells of a path, goal first, as points of the world from the start on; `culling` leaves only its corners.
    static std::vector<base::FPVector2> GetDirectPath(const GridMap2D& map, base::FPVector2 from, base::FPVector2 to,
                                                      const std::vector<IPoint>& path, bool culling);

private:
    std::array<AStar, 4> searches_;
};

} // namespace engine
