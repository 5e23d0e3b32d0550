/*
 * Times path searches across square grids of two sizes. The obstacles come from a fixed seed, so
 * each run searches the same maps.
 */
#include "benchmarks/Bench.h"
#include "engine/navigation/AStarMap.h"

namespace {

// A path from corner to corner, through scattered obstacles and around two long walls.
double FindPath(int32_t side) {
    const auto map = base::Make<engine::GridMap2D>(side, side);
    uint32_t seed = 1;
    for (int32_t y = 0; y < side; y++) {
        for (int32_t x = 0; x < side; x++) {
            seed = seed * 1664525 + 1013904223;
            // For side 64 the walls stand at x = 21 for y below 48 and at x = 42 for y above 16,
            // so the path has to wind between them.
            const bool isWall = (x == side / 3 && y < side * 3 / 4) || (x == side * 2 / 3 && y > side / 4);
            const bool isCorner = x + y < 4 || x + y > 2 * side - 6;
            // About a fifth of the cells (50 of 256) become obstacles, but none near the start and
            // the end.
            if (isWall || (seed >> 24 < 50 && !isCorner)) map->AddFlag(x, y, engine::MapObstacleType::Wall);
        }
    }
    engine::AStarMap paths(map);
    const base::FP far = base::FP(side) - 0.5;
    size_t points = 0;
    const double seconds = bench::Fastest(200, [&] {
        points = paths.FindPath({0.5, 0.5}, {far, far}, 0.3, -1, false, nullptr).size();
    });
    // An empty path gives -1, so that a failed search can't pass for a fast one.
    return points > 0 ? seconds * 1e6 : -1;
}

} // namespace

BENCH("path_64_us", "us") {
    return FindPath(64);
}
BENCH("path_256_us", "us") {
    return FindPath(256);
}
