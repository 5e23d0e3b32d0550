// The floor of a room as a grid of equal cells. A cell has obstacle flags, and possibly an occupant: a creature that
// others have to walk around.
//
//   Ref<GridMap2D> map = Make<GridMap2D>(columns, rows);
//   map->AddFlag(3, 4, MapObstacleType::Wall);
//   map->IsMoveable(position, GameUtils::GetNavLayerMask(CrossType::Pit))
//
// A layer mask contains the obstacles that a mover can cross; -1 means none, like 0. Unless a comment says otherwise,
// cells outside the grid throw ArgumentOutOfRangeException.
#pragma once

#include "base/Enum.h"
#include "base/Object.h"
#include "base/math/FPVector2.h"

#include <array>
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <vector>

namespace base {
struct FieldInfo;
}

namespace engine {

struct AABB2D;
template <class T>
class SharedList;

enum class MapObstacleType : int32_t {
    None = 0,
    Pit = 1,
    Parapet = 2,
    Wall = 4,
    Border = 8,
    Pit_Parapet_Wall = 7,
    All = 15,
};
BASE_ENUM(MapObstacleType, None, Pit, Parapet, Wall, Border, Pit_Parapet_Wall, All)

struct CellCoordinate {
    int16_t x = 0; // column
    int16_t y = 0; // row

    bool IsZero() const { return x == 0 && y == 0; }
    void SetXY(int16_t column, int16_t row) { *this = {column, row}; }
    void MakeZero() { *this = {}; }
    bool operator==(const CellCoordinate&) const = default;
    static std::span<const base::FieldInfo> DescribeFields();
};
std::string ToText(CellCoordinate cell);

class GridCell {
public:
    base::Ref<base::Object> dynamic; // the occupant

    void AddFlag(MapObstacleType flag) { flag_ |= static_cast<int32_t>(flag); }
    void RemoveFlag(MapObstacleType flag) { flag_ &= ~static_cast<int32_t>(flag); }
    bool HasFlag(MapObstacleType flag) const { return (flag_ & static_cast<int32_t>(flag)) != 0; }
    int32_t GetFlag() const { return flag_; }
    void ClearFlags() { flag_ = 0; }

    // Returns true if a mover can enter. `dynamicInfo` is the mover itself, so that it doesn't block its own cell.
    bool IsMoveable(int32_t layerMask, const base::Object* dynamicInfo) const {
        const int32_t crossed = layerMask == -1 ? 0 : layerMask;
        return (flag_ & ~crossed) == 0 && (!dynamic || dynamic == dynamicInfo);
    }

private:
    int32_t flag_ = 0;
};

class GridMap2D : public base::Object {
public:
    const int32_t RowCount;
    const int32_t ColCount;
    base::FPVector2 worldOffset; // position of the corner of cell (0, 0)

    // Throws ArgumentOutOfRangeException for a negative or unreasonably large size.
    GridMap2D(int32_t colCount, int32_t rowCount, base::FP cellLength = 1, base::FP cellWidth = 1);

    base::FP CellLength() const { return cellLength_; } // along x
    base::FP CellWidth() const { return cellWidth_; }
    base::FP TotalLength() const { return cellLength_ * ColCount; }
    base::FP TotalWidth() const { return cellWidth_ * RowCount; }
    AABB2D Bounds() const;

    GridCell& At(int32_t x, int32_t y) { return cells_[Index(x, y)]; }
    const GridCell& At(int32_t x, int32_t y) const { return cells_[Index(x, y)]; }
    // The cells, row by row.
    const GridCell* RawArray() const { return cells_.data(); }

    bool Inside(int32_t x, int32_t y) const {
        return static_cast<uint32_t>(x) < static_cast<uint32_t>(ColCount) &&
               static_cast<uint32_t>(y) < static_cast<uint32_t>(RowCount);
    }
    void AddFlag(int32_t x, int32_t y, MapObstacleType flag) { At(x, y).AddFlag(flag); }
    void RemoveFlag(int32_t x, int32_t y, MapObstacleType flag) { At(x, y).RemoveFlag(flag); }
    // Cells outside the grid have no flags.
    int32_t GetFlag(int32_t x, int32_t y) const { return Inside(x, y) ? At(x, y).GetFlag() : 0; }
    bool HasFlag(int32_t x, int32_t y, MapObstacleType flag) const { return Inside(x, y) && At(x, y).HasFlag(flag); }
    base::Object* GetDynamicData(int32_t x, int32_t y) const { return At(x, y).dynamic; }
    void SetDynamicData(int32_t x, int32_t y, base::Object* occupant) { At(x, y).dynamic = occupant; }

    // Cells outside the grid are never moveable.
    bool IsMoveable(int32_t x, int32_t y, int32_t layerMask, const base::Object* dynamicInfo = nullptr) const {
        return Inside(x, y) && At(x, y).IsMoveable(layerMask, dynamicInfo);
    }
    bool IsMoveable(base::FPVector2 position, int32_t layerMask, const base::Object* dynamicInfo = nullptr) const;

    CellCoordinate WorldSpaceToCellPos(base::FPVector2 position) const;
    // Also returns the position within the cell.
    CellCoordinate WorldSpaceToCellPos(base::FPVector2 position, base::FP& biasX, base::FP& biasY) const;
    // Returns the centre of a cell, which may lie outside the grid.
    base::FPVector2 CellToWorldSpacePos(int32_t x, int32_t y) const;

    // Returns true if there is room for a circle of this radius around a cell. `cells` receives the covered cells, up
    // to the first blocked one.
    bool Overlap(int32_t x, int32_t y, base::FP radius, SharedList<CellCoordinate>& cells, int32_t layerMask) const;

    void Clear();
    void InitAllCell() { Clear(); }

    // Returns three maps of half the resolution, each with a different offset, and the map itself. The copies have no
    // occupants, and don't receive later changes.
    std::array<base::Ref<GridMap2D>, 4> Downsampling();

private:
    size_t Index(int32_t x, int32_t y) const {
        if (!Inside(x, y)) [[unlikely]]
            ThrowOutside(x, y);
        return static_cast<size_t>(x + y * ColCount);
    }
    [[noreturn]] void ThrowOutside(int32_t x, int32_t y) const;

    base::FP cellLength_;
    base::FP cellWidth_;
    std::vector<GridCell> cells_;
};

} // namespace engine

template <>
struct std::hash<engine::CellCoordinate> {
    size_t operator()(engine::CellCoordinate cell) const {
        return std::hash<int32_t>()(cell.x << 16 | static_cast<uint16_t>(cell.y));
    }
};
