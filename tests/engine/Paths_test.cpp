// Path search with exact expected cells.
#include "base/Exceptions.h"
#include "base/Text.h"
#include "engine/navigation/AStarMap.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using base::FP;
using base::FPVector2;
using base::Make;
using base::Ref;
using testing::IsEmpty;

// Draws small maps as text, searches them and compares the paths with exact cells or points. MapOf
// turns the rows into a grid in which y grows upwards as in the picture, and CellsOf turns a
// search result back into text. The AStar tests look at the cells themselves; the AStarMap tests
// look mostly at world positions, with the mover's radius taken into account.
Ref<GridMap2D> MapOf(const std::vector<std::string>& rows) { // the last string is row 0; # is a wall, o a pit
    const auto map = Make<GridMap2D>(static_cast<int32_t>(rows[0].size()), static_cast<int32_t>(rows.size()));
    for (int32_t y = 0; y < map->RowCount; y++) {
        const std::string& row = rows[rows.size() - 1 - static_cast<size_t>(y)];
        for (int32_t x = 0; x < map->ColCount; x++) {
            if (row[static_cast<size_t>(x)] == '#') map->AddFlag(x, y, MapObstacleType::Wall);
            if (row[static_cast<size_t>(x)] == 'o') map->AddFlag(x, y, MapObstacleType::Pit);
        }
    }
    return map;
}

// Keeps two failures apart: no path object gives blocked, and an empty path gives an empty string.
// The cells run from the goal back to the start.
std::string CellsOf(const std::optional<std::vector<IPoint>>& path) {
    if (!path) return "blocked";
    std::string text;
    for (const IPoint cell : *path) text += base::Format("{0},{1} ", cell.X, cell.Y);
    return text;
}

TEST(AStar, FindsTheSameCellsAlways) {
    const auto open = MapOf({".....", ".....", ".....", ".....", "....."});
    const auto wall = MapOf({".....", "..#..", "..#..", "..#..", "..#.."});
    const auto corner = MapOf({"...", ".#.", "..."});
    // The goal (3, 3) is free, but walls close it in.
    const auto enclosed = MapOf({"..#.", "..##", "....", "...."});
    struct Case {
        GridMap2D* map;
        IPoint from, to;
        bool ignoreCorners;
        const char* cells;
    };
    // A goal that is a wall or off the map is blocked; a free one that cannot be reached gives an
    // empty path. Diagonal steps don't cut past a wall, so corner goes through 0,2, and the case
    // with ignoreCorners has no diagonal steps. A start just beyond the right or upper side works,
    // such as 5,0, but 5,5 touches the map only by a corner and finds nothing.
    const Case cases[] = {
        {open, {0, 0}, {3, 0}, false, "3,0 2,0 1,0 0,0 "},
        {open, {0, 0}, {2, 2}, false, "2,2 1,1 0,0 "},
        {open, {0, 0}, {4, 1}, false, "4,1 3,1 2,1 1,1 0,0 "},
        {open, {3, 2}, {3, 2}, false, "3,2 "},
        {wall, {0, 0}, {4, 0}, false, "4,0 4,1 4,2 4,3 3,4 2,4 1,4 1,3 1,2 1,1 0,0 "},
        {wall, {0, 0}, {4, 0}, true, "4,0 4,1 4,2 4,3 4,4 3,4 2,4 1,4 1,3 1,2 1,1 1,0 0,0 "},
        {corner, {0, 1}, {1, 2}, false, "1,2 0,2 0,1 "},
        {corner, {0, 0}, {1, 1}, false, "blocked"},
        {enclosed, {0, 0}, {3, 3}, false, ""},
        {open, {-1, 0}, {2, 0}, false, ""},
        {open, {5, 0}, {3, 0}, false, "3,0 4,0 5,0 "},
        {open, {4, 5}, {4, 3}, false, "4,3 4,4 4,5 "},
        {open, {5, 5}, {3, 3}, false, ""},
        {open, {0, 0}, {5, 0}, false, "blocked"},
    };
    for (const Case& one : cases) {
        AStar search(one.map);
        for (int time = 0; time < 2; time++) // twice, because a search must not leave any state
            EXPECT_EQ(
                CellsOf(search.FindPath(one.from.X, one.from.Y, one.to.X, one.to.Y, -1, one.ignoreCorners, nullptr)),
                one.cells);
    }
}

TEST(AStar, CrossesWhatTheMoverMayAndWalksAroundOccupants) {
    const auto map = MapOf({"..o..", "..o..", "..o.."});
    // Serves as the occupant of a cell; only its identity matters here, not its being a map.
    const auto body = Make<GridMap2D>(0, 0);
    AStar search(map);
    EXPECT_EQ(CellsOf(search.FindPath(0, 1, 4, 1, 1, false, nullptr)), "4,1 3,1 2,1 1,1 0,1 ");
    EXPECT_EQ(CellsOf(search.FindPath(0, 1, 4, 1, -1, false, nullptr)), "");
    // With the middle pit occupied, the way leads through row 0. An occupant that is passed as the
    // last argument doesn't block its own way.
    map->SetDynamicData(2, 1, body);
    EXPECT_EQ(CellsOf(search.FindPath(0, 1, 4, 1, 1, false, nullptr)), "4,1 3,0 2,0 1,0 0,1 ");
    EXPECT_EQ(CellsOf(search.FindPath(0, 1, 4, 1, 1, false, body)), "4,1 3,1 2,1 1,1 0,1 ");
    EXPECT_EQ(CellsOf(search.FindPathWithRadius(0, 1, 4, 1, 0.5, 1, false, body)), "");
    EXPECT_THROW(map->SetDynamicData(0, 3, body), base::ArgumentOutOfRangeException);
    // 257 columns are already too many, even in a single row.
    EXPECT_THROW(AStar(Make<GridMap2D>(257, 1)), base::ArgumentOutOfRangeException);
}

TEST(AStarMap, GivesWayPointsOfTheWorld) {
    AStarMap open(MapOf({"...", "...", "..."}));
    // The first and last points are the given positions, not cell centres; between them comes the
    // centre of the cell passed, 1,0.
    EXPECT_EQ(open.FindPath({0.2, 0.3}, {2.7, 0.4}, 0.3, -1, false, nullptr),
              (std::vector<FPVector2>{{0.2, 0.3}, {1.5, 0.5}, {2.7, 0.4}}));
    // Both ends lie in cell 0,0, so no centre comes between them.
    EXPECT_EQ(open.FindPath({0.2, 0.3}, {0.7, 0.4}, 0.3, -1, false, nullptr),
              (std::vector<FPVector2>{{0.2, 0.3}, {0.7, 0.4}}));
    EXPECT_THAT(open.FindPath({0.2, 0.3}, {3.7, 0.4}, 0.3, -1, false, nullptr), IsEmpty());

    const std::vector<IPoint> path = {{3, 2}, {2, 1}, {1, 0}, {0, 0}};
    // The cells run from goal to start and the result from start to goal. 2,1 is dropped because
    // it lies on the line from 1,0 to 3,2, and the end cells give way to the exact positions.
    EXPECT_EQ(AStarMap::GetDirectPath(*open.FullMap(), {0, 0}, {4, 3}, path, true),
              (std::vector<FPVector2>{{0, 0}, {1.5, 0.5}, {4, 3}}));
}

TEST(AStarMap, KeepsWideMoversAwayFromWallsWhereItCan) {
    const std::vector<std::string> rows = {"......", "......", "..##..", "..##..", "......", "......"};
    AStarMap around(MapOf(rows));
    // In the low-resolution map, a way point is the centre of four free cells.
    EXPECT_EQ(around.FindPath({0.5, 2.5}, {5.5, 2.5}, 0.6, -1, false, nullptr),
              (std::vector<FPVector2>{{0.5, 2.5}, {1, 5}, {3, 5}, {5, 5}, {5.5, 2.5}}));

    // The gap is one cell wide, too narrow for a way point between four free cells, so a radius of
    // 0.6 must give the same way as 0.5: through the centre of the gap.
    AStarMap gap(MapOf({"..#..", "..#..", ".....", "..#..", "..#.."}));
    const auto path = gap.FindPath({0.5, 0.5}, {4.5, 0.5}, 0.6, -1, false, nullptr);
    EXPECT_EQ(path, gap.FindPath({0.5, 0.5}, {4.5, 0.5}, 0.5, -1, false, nullptr));
    EXPECT_THAT(path, testing::Contains(FPVector2(2.5, 2.5)));
}

TEST(AStarMap, LetsAWideMoverGoBesideABlockedGoal) {
    AStar search(MapOf({".....", "...#.", "....."}));
    // The goal lies in the wall cell 3,1. With readjustTarget, a radius of 0.6 ends in the free
    // cell 2,1 before it; at 0.5 the goal stays blocked.
    const auto path = [&](FPVector2 from, FP radius, bool readjustTarget) {
        return CellsOf(AStarMap::FindPath(search, from, {3.4, 1.5}, radius, -1, false, nullptr, readjustTarget));
    };
    EXPECT_EQ(path({0.5, 1.5}, 0.6, false), "blocked");
    EXPECT_EQ(path({0.5, 1.5}, 0.6, true), "2,1 1,1 0,1 ");
    EXPECT_EQ(path({0.5, 1.5}, 0.5, true), "blocked");
    EXPECT_EQ(path({3.5, 1.5}, 0.6, true), "blocked"); // not enough room at its start
}

} // namespace
} // namespace engine
