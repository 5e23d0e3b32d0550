// Path search on 300 random maps, with a checksum of all cells.
#include "engine/navigation/AStar.h"
#include "engine/navigation/GridMap2D.h"
#include "exact/Repeatable.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(PathSearch, GivesTheSameCellsEverywhere) {
    exact::Dice dice;
    // The null entry serves only as a search argument. Cells get one of the other two, so a search
    // may name no occupant or one that stands on the map.
    const base::Ref<GridMap2D> occupants[] = {nullptr, base::Make<GridMap2D>(0, 0), base::Make<GridMap2D>(0, 0)};
    exact::Checksum sum;
    int64_t paths = 0;
    int64_t cells = 0;
    for (int32_t i = 0; i < 300; i++) {
        const int32_t columns = 2 + dice(38);
        const int32_t rows = 2 + dice(38);
        const int32_t density = dice(45);
        const auto map = base::Make<GridMap2D>(columns, rows);
        for (int32_t cell = 0; cell < columns * rows; cell++) {
            const int32_t x = cell % columns;
            const int32_t y = cell / columns;
            // The kind is drawn only when the draw before it succeeds, so an added or reordered
            // draw here shifts the later maps and the totals below.
            if (dice(100) < density) map->AddFlag(x, y, static_cast<MapObstacleType>(1 << dice(3)));
            if (dice(100) < density / 4) map->SetDynamicData(x, y, occupants[1 + dice(2)]);
        }
        AStar search(map);
        for (int32_t j = 0; j < 4; j++) {
            // Separate declarators are evaluated in order. As arguments of one call, the four
            // draws could come in a different order with each compiler.
            const int32_t fromX = dice(columns), fromY = dice(rows), toX = dice(columns), toY = dice(rows);
            // -1 has all bits set; 1, 3 and 7 cover the first one, two and three of the flags
            // drawn above.
            constexpr int32_t masks[] = {-1, 1, 3, 7};
            const int32_t mask = masks[dice(4)];
            const bool ignoreCorners = dice(4) == 0;
            const auto path = search.FindPath(fromX, fromY, toX, toY, mask, ignoreCorners, occupants[dice(3)])
                                  .value_or(std::vector<IPoint>());
            paths += !path.empty();
            cells += static_cast<int64_t>(path.size());
            // The length goes in before the cells, so a search without a path also leaves its
            // mark, as a 0.
            sum.Add(static_cast<int64_t>(path.size()));
            for (const IPoint cell : path) {
                sum.Add(cell.X);
                sum.Add(cell.Y);
            }
        }
    }
    EXPECT_EQ(paths, 968);
    EXPECT_EQ(cells, 12625);
    EXPECT_EQ(sum.Value(), 8828997032144230015u);
}

} // namespace
} // namespace engine
