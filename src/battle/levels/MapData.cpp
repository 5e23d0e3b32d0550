/*
 * Keeps a room's obstacles in one flat list and finds cells by scanning it, so list order decides
 * which obstacle a cell shows. Pits are ordinary entries of the pit type with group 0, and the pit
 * methods filter that same list. Adding an obstacle refuses an occupied cell, whereas replacing
 * the pits appends without that test.
 */
#include "battle/levels/MapData.h"

#include <algorithm>

namespace battle {

namespace {

auto FindAt(auto& obstacles, CellCoordinate coord) {
    return std::ranges::find(obstacles, coord, &MapObstacle::Coord);
}

bool IsPit(const MapObstacle& obstacle) {
    return obstacle.Type == MapObstacleType::Pit;
}

} // namespace

bool MapData::Contains(CellCoordinate coord) const {
    return FindAt(Obstacles, coord) != Obstacles.end();
}

MapObstacleType MapData::GetObstacleType(CellCoordinate coord) const {
    const auto found = FindAt(Obstacles, coord);
    return found == Obstacles.end() ? MapObstacleType::None : found->Type;
}

int32_t MapData::GetObstacleGroup(CellCoordinate coord) const {
    const auto found = FindAt(Obstacles, coord);
    return found == Obstacles.end() ? -1 : found->Group;
}

std::vector<CellCoordinate> MapData::GetGroupCell(CellCoordinate coord) const {
    const int32_t group = GetObstacleGroup(coord);
    std::vector<CellCoordinate> cells;
    for (const MapObstacle& one : Obstacles)
        if (one.Group == group) cells.push_back(one.Coord);
    return cells;
}

bool MapData::AddObstacle(CellCoordinate coord, MapObstacleType type, int32_t group) {
    if (Contains(coord)) return false;
    Obstacles.push_back({coord, type, group});
    return true;
}

std::optional<MapObstacle> MapData::RemoveObstacle(CellCoordinate coord) {
    const auto found = FindAt(Obstacles, coord);
    if (found == Obstacles.end()) return std::nullopt;
    // Copied first, because erasing moves later elements into this place and invalidates the
    // iterator.
    const MapObstacle removed = *found;
    Obstacles.erase(found);
    return removed;
}

std::vector<MapObstacle> MapData::RemoveObstacleAndGroup(CellCoordinate coord) {
    const int32_t group = GetObstacleGroup(coord);
    // A free cell yields group -1, not 0, so it needs its own test before the group is used for
    // matching.
    if (!Contains(coord) || group == 0) return {};
    std::vector<MapObstacle> removed;
    for (const MapObstacle& one : Obstacles)
        if (one.Group == group) removed.push_back(one);
    // The result runs from the last stored to the first: groups 3, 0, 3 at cells A, B, C return C,
    // then A, and leave B.
    std::ranges::reverse(removed);
    std::erase_if(Obstacles, [group](const MapObstacle& one) { return one.Group == group; });
    return removed;
}

bool MapData::ContainsPit(CellCoordinate coord) const {
    return std::ranges::any_of(Obstacles, [coord](const MapObstacle& one) { return one.Coord == coord && IsPit(one); });
}

void MapData::AddPit(CellCoordinate coord) {
    // On an occupied cell nothing changes, since the refusal of AddObstacle is ignored.
    AddObstacle(coord, MapObstacleType::Pit, 0);
}

void MapData::RemovePit(CellCoordinate coord) {
    const auto found =
        std::ranges::find_if(Obstacles, [coord](const MapObstacle& one) { return one.Coord == coord && IsPit(one); });
    // Another kind of obstacle on the cell is passed over and stays, unlike with RemoveObstacle.
    if (found != Obstacles.end()) Obstacles.erase(found);
}

void MapData::GetAllPits(std::vector<CellCoordinate>& pits) const {
    // Appends, so entries that the caller already has are kept.
    for (const MapObstacle& one : Obstacles)
        if (IsPit(one)) pits.push_back(one.Coord);
}

void MapData::ClearPits() {
    std::erase_if(Obstacles, IsPit);
}

void MapData::ClearAndSetPits(const std::vector<CellCoordinate>& pits) {
    ClearPits();
    for (const CellCoordinate coord : pits) Obstacles.push_back({coord, MapObstacleType::Pit, 0});
}

} // namespace battle
