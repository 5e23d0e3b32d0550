/*
 * Finds a path by expanding the open cell with the lowest estimated total. FindPathWithRadius
 * reads the start's row, then pops cells from the heap and passes them to FindAroundNode until the
 * goal comes up or the heap is empty; from the goal it follows the recorded steps back. The
 * per-cell arrays keep old contents between searches, so a cell's values count only once ReadRow
 * has reset its row.
 */
#include "engine/navigation/AStar.h"

#include "base/Exceptions.h"
#include "base/Text.h"
#include "engine/containers/SharedList.h"
#include "engine/navigation/GridMap2D.h"

#include <array>
#include <bit>

namespace engine {

namespace {

constexpr int32_t StraightLength = 10;
constexpr int32_t ObliqueLength = 14;

// This order is also the bit order of the step masks and must match `neighbours` in
// FindAroundNode: {1, 0} is entry 4, so it is bit 4.
constexpr IPoint AllSteps[] = {{-1, 1}, {0, 1}, {1, 1}, {-1, 0}, {1, 0}, {-1, -1}, {0, -1}, {1, -1}};
constexpr uint8_t StraightSteps = 0b01011010;

// The state of a cell during a search.
enum State : uint8_t { Blocked = 0, Free = 1, Open = 2, Closed = 4 };

// The possible steps for each combination of free neighbours; bit i stands for AllSteps[i]. Corners can't be cut.
constexpr auto StepsByFreeCells = [] {
    std::array<uint8_t, 256> steps{};
    for (uint32_t free = 0; free < 256; free++) {
        const auto isFree = [free](int32_t x, int32_t y) {
            for (size_t i = 0; i < std::size(AllSteps); i++)
                if (AllSteps[i].X == x && AllSteps[i].Y == y) return (free >> i & 1) != 0;
            return true;
        };
        for (size_t i = 0; i < std::size(AllSteps); i++) {
            const auto [x, y] = AllSteps[i];
            // A diagonal needs both cells beside it. With (0, 1) and (1, 1) free, `free` is 0b110
            // and only bit 1 is set, because (1, 0) is blocked; with (1, 0) free too, 0b10110
            // permits all three steps.
            if (isFree(x, y) && isFree(x, 0) && isFree(0, y)) steps[free] |= static_cast<uint8_t>(1 << i);
        }
    }
    return steps;
}();

} // namespace

std::string ToText(IPoint point) {
    return base::Format("x:{0}\ty:{1}", point.X, point.Y);
}

// The row length includes the border columns: 14 columns give 4 bits, a row of 16. The arrays
// extend beyond row RowCount + 1, because a start in row RowCount has its upper neighbours there.
AStar::AStar(base::Ref<GridMap2D> map)
    : map_(std::move(map)),
      rowBits_(std::bit_width(static_cast<uint32_t>(map_->ColCount + 1))),
      states_(Cell(0, map_->RowCount + 2)),
      steps_(states_.size()),
      costs_(states_.size()),
      openPlaces_(states_.size()),
      openList_(1024, {openPlaces_.data()}) {
    // openPlaces_ stores heap places as uint16_t, whose 65536 values match the 256 × 256 cells of
    // the largest map.
    if (map_->ColCount > LargestSide || map_->RowCount > LargestSide)
        throw base::ArgumentOutOfRangeException(
            base::Format("A map of {0} × {1} cells is too large for path search: {2} a side at most.", map_->ColCount,
                         map_->RowCount, LargestSide));
}

std::optional<std::vector<IPoint>> AStar::FindPathWithRadius(int32_t fromX, int32_t fromY, int32_t toX, int32_t toY,
                                                             base::FP radius, int32_t layerMask, bool ignoreCorners,
                                                             const base::Object* dynamicInfo) {
    if (!map_->IsMoveable(toX, toY, layerMask, dynamicInfo)) return std::nullopt;
    std::vector<IPoint> path;
    // A mover on the far border of the room is in the cell behind it, which is a valid start.
    if (fromX < 0 || fromY < 0 || fromX > map_->ColCount || fromY > map_->RowCount) return path;

    const Request request = {{toX, toY}, radius, layerMask, ignoreCorners, dynamicInfo};
    lowestRow_ = fromY;
    highestRow_ = fromY;
    ReadRow(fromY, request);
    const uint32_t start = Cell(fromX, fromY);
    const uint32_t goal = Cell(toX, toY);
    costs_[start] = 0;
    openList_.Clear();
    openList_.Add({0, start});

    while (!openList_.IsEmpty()) {
        const uint32_t least = openList_.Pop().cell;
        if (least != goal) {
            FindAroundNode(least, request);
            continue;
        }
        path.push_back(request.goal);
        // Stops at the start before reading its entry in steps_, which may be left from an earlier
        // search. If start and goal are the same cell, the path is that one cell.
        while (Cell(path.back().X, path.back().Y) != start)
            path.push_back(path.back() - AllSteps[steps_[Cell(path.back().X, path.back().Y)]]);
        break;
    }
    return path;
}

// Overwrites the states of a row, Open and Closed included. Rows outside the map become Blocked,
// which ends the search there.
void AStar::ReadRow(int32_t y, const Request& request) {
    uint8_t* state = &states_[Cell(0, y)];
    for (int32_t x = 0; x < map_->ColCount; x++)
        state[x] = map_->IsMoveable(x, y, request.layerMask, request.dynamicInfo) ? Free : Blocked;
}

void AStar::FindAroundNode(uint32_t centre, const Request& request) {
    const IPoint from = Point(centre);
    // Both adjacent rows must be current before the neighbours are examined. Each row is read once
    // per search, since a second read would wipe its Open and Closed bits.
    if (from.Y == lowestRow_) ReadRow(--lowestRow_, request);
    if (from.Y == highestRow_) ReadRow(++highestRow_, request);

    uint8_t* const around = &states_[centre];
    const uint8_t* const above = around + (1 << rowBits_);
    const uint8_t* const below = around - (1 << rowBits_);
    const auto neighbours = [&](State state) {
        const auto bit = [state](uint8_t cell, int i) { return static_cast<uint32_t>((cell & state) != 0) << i; };
        return bit(above[-1], 0) | bit(above[0], 1) | bit(above[1], 2) | bit(around[-1], 3) | bit(around[1], 4) |
               bit(below[-1], 5) | bit(below[0], 6) | bit(below[1], 7);
    };
    *around |= Closed;
    // Closed cells keep their Free bit, so they still allow a diagonal past them but can't be
    // entered again.
    uint32_t steps = StepsByFreeCells[neighbours(Free)] & ~neighbours(Closed);
    if (request.ignoreCorners) steps &= StraightSteps;

    const int32_t cost = costs_[centre];
    const bool isSimple = request.radius <= 0 && !request.dynamicInfo;
    for (; steps != 0; steps &= steps - 1) {
        const auto i = static_cast<uint8_t>(std::countr_zero(steps));
        const IPoint to = from + AllSteps[i];
        if (!isSimple && !CanStep(from, to, request)) continue;

        const uint32_t cell = Cell(to.X, to.Y);
        int32_t& G = costs_[cell];
        uint8_t& state = states_[cell];
        const int32_t newG = cost + (StraightSteps >> i & 1 ? StraightLength : ObliqueLength);
        const bool isOpen = state & Open;
        // Unless the cell is open, G may be left from an earlier search, so isOpen is tested
        // first.
        if (isOpen && newG >= G) continue;
        G = newG;
        state |= Open;
        steps_[cell] = i;
        // A diagonal step from the start to a cell 3 columns and 1 row from the goal gets 14 + 4 *
        // 10 = 54.
        const OpenCell open = {newG + IPoint::DistanceWithoutSlope(to, request.goal) * StraightLength, cell};
        if (isOpen) {
            // The entry is replaced in the heap, not added twice, and then moved to suit its lower
            // F.
            const int32_t place = openPlaces_[cell];
            openList_.Set(place, open);
            openList_.Update(place);
        } else {
            openList_.Add(open);
        }
    }
}

// Checks that don't depend only on the states of the cells.
bool AStar::CanStep(IPoint from, IPoint to, const Request& request) const {
    if (request.radius > 0) {
        auto cells = SharedList<CellCoordinate>::Get(16);
        const bool hasRoom = map_->Overlap(to.X, to.Y, request.radius, cells, request.layerMask);
        cells.Release();
        if (!hasRoom) return false;
    }
    // A mover can't pass diagonally between two cells that it occupies itself.
    return from.X == to.X || from.Y == to.Y || map_->IsMoveable(to.X, from.Y, request.layerMask) ||
           map_->IsMoveable(from.X, to.Y, request.layerMask);
}

} // namespace engine
