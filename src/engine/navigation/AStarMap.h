// Finds paths between world positions. Movers wider than a cell first search maps of half the resolution, so that the
// path leaves room for them.
//
//   AStarMap paths(map);
//   paths.FindPath(from, to, radius, layerMask, false, body)      way points including `from` and `to`, or empty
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
    // Several searches can share the maps that Downsampling returned.
    explicit AStarMap(const Maps& maps) : searches_{AStar(maps[0]), AStar(maps[1]), AStar(maps[2]), AStar(maps[3])} {}

    GridMap2D* FullMap() const { return searches_[3].Map(); }

    std::vector<base::FPVector2> FindPath(base::FPVector2 from, base::FPVector2 to, base::FP radius, int32_t layerMask,
                                          bool ignoreCorners, const base::Object* dynamicInfo);
    // Runs one search and returns its cells. A wide mover needs room at its start and at its goal; `readjustTarget`
    // allows a free cell near the goal instead.
    static std::optional<std::vector<IPoint>> FindPath(AStar& search, base::FPVector2 from, base::FPVector2 to,
                                                       base::FP radius, int32_t layerMask, bool ignoreCorners,
                                                       const base::Object* dynamicInfo, bool readjustTarget);

    // Converts the cells of a path (goal first) to world positions (start first). `culling` keeps only the corners.
    static std::vector<base::FPVector2> GetDirectPath(const GridMap2D& map, base::FPVector2 from, base::FPVector2 to,
                                                      const std::vector<IPoint>& path, bool culling);

private:
    std::array<AStar, 4> searches_;
};

} // namespace engine
