// The grid of a room, as provided by the presentation: its size, the cell of its gate, and its obstacles.
#pragma once

#include "base/TypeInfo.h"
#include "battle/config/Points.h"
#include "engine/navigation/GridMap2D.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace battle {

struct MapObstacle {
    CellCoordinate Coord;
    MapObstacleType Type = MapObstacleType::None;
    int32_t Group = 0; // obstacles of the same non-zero group form one object
    BASE_RECORD(MapObstacle, Coord, Type, Group)
};

struct MapData {
    int32_t EffectiveRowCount = 0; // number of rows used in battle; 0: RowCount
    int32_t RowCount = 0;
    int32_t ColCount = 0;
    std::string TerrainSet;
    std::string GateName;
    Point2DF GateCell = {6, 20};
    std::vector<MapObstacle> Obstacles;

    MapData() = default;
    MapData(int32_t rowCount, int32_t colCount) : RowCount(rowCount), ColCount(colCount) {}

    int32_t GetRowCount() const { return EffectiveRowCount != 0 ? EffectiveRowCount : RowCount; }

    // If a cell has several obstacles, the first one applies.
    bool Contains(CellCoordinate coord) const;
    MapObstacleType GetObstacleType(CellCoordinate coord) const;
    int32_t GetObstacleGroup(CellCoordinate coord) const;                 // -1 if there is none
    std::vector<CellCoordinate> GetGroupCell(CellCoordinate coord) const; // all cells of the same group

    bool AddObstacle(CellCoordinate coord, MapObstacleType type, int32_t group);
    std::optional<MapObstacle> RemoveObstacle(CellCoordinate coord);
    // Removes the obstacle with its group. Returns an empty list if it has no group.
    std::vector<MapObstacle> RemoveObstacleAndGroup(CellCoordinate coord);
    void ClearAll() { Obstacles.clear(); }

    bool ContainsPit(CellCoordinate coord) const;
    void AddPit(CellCoordinate coord);
    void RemovePit(CellCoordinate coord);
    void GetAllPits(std::vector<CellCoordinate>& pits) const;
    void ClearPits();
    void ClearAndSetPits(const std::vector<CellCoordinate>& pits);

    BASE_RECORD(MapData, EffectiveRowCount, RowCount, ColCount, TerrainSet, GateName, GateCell, Obstacles)
};

} // namespace battle
