// A* search over the cells of a grid map, with eight neighbours or four: a straight step costs 10, a diagonal 14.
//
//   AStar search(map);
//   const auto path = search.FindPath(fromX, fromY, toX, toY, layerMask, false, body);
//   if (path) for (IPoint cell : *path) ...                                         goal first, start last
//
// The order of neighbours, the costs and the heap's tie-breaking determine every result exactly. The heuristic counts a
// diagonal as two steps, so paths aren't always the shortest. Don't run two searches at a time or change the map during
// one.
#pragma once

#include "base/Object.h"
#include "base/math/FP.h"
#include "engine/containers/BinaryHeap.h"

#include <cstdint>
#include <cstdlib>
#include <optional>
#include <string>
#include <vector>

namespace engine {

class GridMap2D;

struct IPoint {
    int32_t X = 0;
    int32_t Y = 0;

    friend IPoint operator+(IPoint a, IPoint b) { return {a.X + b.X, a.Y + b.Y}; }
    friend IPoint operator-(IPoint a, IPoint b) { return {a.X - b.X, a.Y - b.Y}; }
    friend IPoint operator*(IPoint a, IPoint b) { return {a.X * b.X, a.Y * b.Y}; }
    friend IPoint operator/(IPoint a, IPoint b) { return {a.X / b.X, a.Y / b.Y}; }
    bool operator==(const IPoint&) const = default;

    static int32_t DistanceWithoutSlope(IPoint a, IPoint b) { return std::abs(a.X - b.X) + std::abs(a.Y - b.Y); }
};
std::string ToText(IPoint point);

class AStar {
public:
    // The most columns and rows of a map; larger maps throw ArgumentOutOfRangeException.
    static constexpr int32_t LargestSide = 256;

    explicit AStar(base::Ref<GridMap2D> map);
    AStar(const AStar&) = delete;
    AStar& operator=(const AStar&) = delete;

    GridMap2D* Map() const { return map_; }

    // Returns nullopt if the goal is blocked, and no cells if it can't be reached. The start may be blocked.
    std::optional<std::vector<IPoint>> FindPath(int32_t fromX, int32_t fromY, int32_t toX, int32_t toY,
                                                int32_t layerMask, bool ignoreCorners,
                                                const base::Object* dynamicInfo) {
        return FindPathWithRadius(fromX, fromY, toX, toY, 0, layerMask, ignoreCorners, dynamicInfo);
    }
    // Uses only cells with this much free space around them.
    std::optional<std::vector<IPoint>> FindPathWithRadius(int32_t fromX, int32_t fromY, int32_t toX, int32_t toY,
                                                          base::FP radius, int32_t layerMask, bool ignoreCorners,
                                                          const base::Object* dynamicInfo);

private:
    // Cells are numbered row by row. The row length is a power of two, and the map has a border of blocked cells.
    struct OpenCell {
        int32_t F = 0; // cost from the start plus the estimate to the goal
        uint32_t cell = 0;
        int CompareTo(const OpenCell& other) const { return F - other.F; }
    };
    struct Place {
        uint16_t* places;
        void operator()(const OpenCell& open, int32_t place) const { places[open.cell] = static_cast<uint16_t>(place); }
    };
    struct Request {
        IPoint goal;
        base::FP radius;
        int32_t layerMask;
        bool ignoreCorners;
        const base::Object* dynamicInfo;
    };

    uint32_t Cell(int32_t x, int32_t y) const { return static_cast<uint32_t>(((y + 1) << rowBits_) + x + 1); }
    IPoint Point(uint32_t cell) const {
        const auto number = static_cast<int32_t>(cell);
        return {(number & ((1 << rowBits_) - 1)) - 1, (number >> rowBits_) - 1};
    }
    void ReadRow(int32_t y, const Request& request);
    bool CanStep(IPoint from, IPoint to, const Request& request) const;
    void FindAroundNode(uint32_t centre, const Request& request);

    base::Ref<GridMap2D> map_;
    int32_t rowBits_;
    std::vector<uint8_t> states_;      // of the cells in the rows that were read so far
    std::vector<uint8_t> steps_;       // the last step on the path to a cell
    std::vector<int32_t> costs_;       // from the start
    std::vector<uint16_t> openPlaces_; // index in the open list
    BinaryHeap<OpenCell, Place> openList_;
    int32_t lowestRow_ = 0;
    int32_t highestRow_ = 0;
};

} // namespace engine
