/*
 * Stores the cells of a room in one array and converts between world positions and cells. The
 * conversions don't check the range, so their results may lie outside the grid, where IsMoveable
 * returns false and At throws. Downsampling derives the coarse maps that AStarMap searches for
 * wide movers, and Overlap tests the room around a cell for AStar.
 */
#include "engine/navigation/GridMap2D.h"

#include "base/Exceptions.h"
#include "base/Text.h"
#include "base/TypeInfo.h"
#include "engine/containers/SharedList.h"
#include "engine/physics/Shapes.h"

namespace engine {

using base::FP;
using base::FPVector2;

BASE_RECORD_FIELDS(CellCoordinate, x, y)

std::string ToText(CellCoordinate cell) {
    return base::Format("x:{0}\ty:{1}", cell.x, cell.y);
}

GridMap2D::GridMap2D(int32_t colCount, int32_t rowCount, FP cellLength, FP cellWidth)
    : RowCount(rowCount), ColCount(colCount), cellLength_(cellLength), cellWidth_(cellWidth) {
    constexpr int64_t mostCells = 1 << 20; // limits sizes from map records
    // CellCoordinate holds 16-bit numbers, hence the limit for each side; the product is limited
    // separately, so 1024 × 1024 cells just pass. A side of 0 is valid and gives a map without
    // cells.
    if (colCount < 0 || rowCount < 0 || colCount > INT16_MAX || rowCount > INT16_MAX ||
        static_cast<int64_t>(colCount) * rowCount > mostCells)
        throw base::ArgumentOutOfRangeException(base::Format("A map can't have {0} × {1} cells.", colCount, rowCount));
    cells_.resize(static_cast<size_t>(colCount) * static_cast<size_t>(rowCount));
}

void GridMap2D::ThrowOutside(int32_t x, int32_t y) const {
    throw base::ArgumentOutOfRangeException(
        base::Format("A map of {0} × {1} cells has no cell ({2}, {3}).", ColCount, RowCount, x, y));
}

AABB2D GridMap2D::Bounds() const {
    const FPVector2 half = {TotalLength() * 0.5, TotalWidth() * 0.5};
    return {worldOffset + half, half};
}

bool GridMap2D::IsMoveable(FPVector2 position, int32_t layerMask, const base::Object* dynamicInfo) const {
    const CellCoordinate cell = WorldSpaceToCellPos(position);
    return IsMoveable(cell.x, cell.y, layerMask, dynamicInfo);
}

CellCoordinate GridMap2D::WorldSpaceToCellPos(FPVector2 position) const {
    const FPVector2 inMap = position - worldOffset;
    // Rounds down, not towards zero: with cells of length 1, -0.25 becomes column -1, which is
    // outside, and not column 0.
    return {static_cast<int16_t>(FloorToInt(inMap.x / cellLength_)),
            static_cast<int16_t>(FloorToInt(inMap.y / cellWidth_))};
}

CellCoordinate GridMap2D::WorldSpaceToCellPos(FPVector2 position, FP& biasX, FP& biasY) const {
    const FPVector2 inMap = position - worldOffset;
    biasX = inMap.x % cellLength_;
    biasY = inMap.y % cellWidth_;
    return WorldSpaceToCellPos(position);
}

FPVector2 GridMap2D::CellToWorldSpacePos(int32_t x, int32_t y) const {
    // The added half cell leads to the centre: with cells of length 2 and an offset of 1, column 2
    // gives 4 + 1 + 1 = 6, and WorldSpaceToCellPos turns 6 back into column 2.
    return FPVector2(x * cellLength_ + cellLength_ * 0.5, y * cellWidth_ + cellWidth_ * 0.5) + worldOffset;
}

bool GridMap2D::Overlap(int32_t x, int32_t y, FP radius, SharedList<CellCoordinate>& cells, int32_t layerMask) const {
    cells.Clear();
    // Counts half cells, so with cells of length 1 a radius of 0.4 covers the cell alone, 0.5 a
    // block of 3 × 3 and 1 a block of 5 × 5. Blocks that extend beyond the grid fail.
    const int32_t reach = Truncate(radius / (cellLength_ * 0.5)).ToInt();
    for (int32_t i = -reach; i <= reach; i++) {
        for (int32_t j = -reach; j <= reach; j++) {
            if (!IsMoveable(x + i, y + j, layerMask)) return false;
            cells.Add({static_cast<int16_t>(x + i), static_cast<int16_t>(y + j)});
        }
    }
    return true;
}

void GridMap2D::Clear() {
    for (GridCell& cell : cells_) cell = {};
}

std::array<base::Ref<GridMap2D>, 4> GridMap2D::Downsampling() {
    std::array<base::Ref<GridMap2D>, 4> maps;
    constexpr CellCoordinate offsets[] = {{0, 0}, {0, 1}, {1, 0}};
    for (size_t k = 0; k < std::size(offsets); k++) {
        const auto [left, low] = offsets[k];
        // Rounds down, so that each coarse cell has four full cells beneath it. Of 7 columns,
        // offset 0 covers 0 to 5 and offset 1 covers 1 to 6.
        const auto coarse = base::Make<GridMap2D>(std::max(ColCount - left, 0) / 2, std::max(RowCount - low, 0) / 2,
                                                  cellLength_ * 2, cellWidth_ * 2);
        coarse->worldOffset = {cellLength_ * left, cellWidth_ * low};
        for (int32_t y = 0; y < coarse->RowCount; y++) {
            for (int32_t x = 0; x < coarse->ColCount; x++) {
                const int32_t fromX = left + 2 * x;
                const int32_t fromY = low + 2 * y;
                // Merges the flags and not a verdict, so that a layer mask still applies to the
                // coarse cell. With `left` 1 and `low` 0, coarse cell (1, 0) combines columns 3
                // and 4 of rows 0 and 1.
                const int32_t flags = GetFlag(fromX, fromY) | GetFlag(fromX + 1, fromY) | GetFlag(fromX, fromY + 1) |
                                      GetFlag(fromX + 1, fromY + 1);
                coarse->AddFlag(x, y, static_cast<MapObstacleType>(flags));
            }
        }
        maps[k] = coarse;
    }
    // AStarMap::FullMap relies on this index.
    maps[3] = this;
    return maps;
}

} // namespace engine
