/*
 * Searches for positions in a room. FindNearestPoints and FindLinearPoints place a group of bodies
 * on the grid map: they try random candidates and keep those that FreeSpace accepts. The searches
 * around a target ask the global navigation and physics graphs instead, so these must exist first.
 * The standing checks use the navigation graph's map. Apart from GetBornPos and the even spacing
 * on a line, the searches look for room and have a fallback or a failure result if they find none.
 */
#include "battle/util/GameUtils.h"

#include "battle/levels/MapData.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/util/Shuffle.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"
#include "engine/navigation/NavigationGraph.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/physics/PhysicsUtils.h"

#include <algorithm>
#include <array>
#include <span>

namespace battle {

namespace {

// Covers all phases of both placements: 26 attempts in the ring and 25 outside it, or 16, 15 and
// 20 attempts with growing reach on a line.
constexpr int32_t MostAttempts = 51;

// The obstacles of a room and the bodies placed so far.
class FreeSpace {
public:
    // Obstacles outside the map are skipped, since Index would give a wrong or invalid cell for
    // them. The map is kept by reference and must outlive this object.
    FreeSpace(const GridMap2D& gridMap, const MapData& mapData)
        : map_(gridMap), isObstacle_(static_cast<size_t>(gridMap.RowCount * gridMap.ColCount)) {
        for (const MapObstacle& obstacle : mapData.Obstacles)
            if (map_.Inside(obstacle.Coord.x, obstacle.Coord.y))
                isObstacle_[Index(obstacle.Coord.x, obstacle.Coord.y)] = 1;
    }

    // A successful call also records the body, so that later ones keep clear of it. Don't call
    // this just to test a position.
    bool Place(const Circle& body) {
        // This is half the size of the map. A total length of 26 gives 13, and the centre lies 13
        // from the world offset.
        const FPVector2 size(map_.TotalLength() * 0.5, map_.TotalWidth() * 0.5);
        const bool isFree = AABB2D{map_.worldOffset + size, size}.Contains(body.Bounds()) && !TouchesObstacle(body) &&
                            std::ranges::none_of(bodies_, [&](const Circle& other) {
                                return PhysicsUtils::OverlayCircleWithCircle(other, body);
                            });
        if (isFree) bodies_.push_back(body);
        return isFree;
    }

private:
    // Cells are stored row by row. The cell must be inside the map, which callers check first.
    size_t Index(int32_t x, int32_t y) const { return static_cast<size_t>(y * map_.ColCount + x); }

    // The bounding box only selects the cells to look at. The exact overlap test decides, so an
    // obstacle under an empty corner of the box doesn't count.
    bool TouchesObstacle(const Circle& body) const {
        const AABB2D bounds = body.Bounds();
        const CellCoordinate first = map_.WorldSpaceToCellPos({bounds.Left(), bounds.Bottom()});
        const CellCoordinate last = map_.WorldSpaceToCellPos({bounds.Right(), bounds.Top()});
        for (int32_t y = first.y; y <= last.y; y++)
            for (int32_t x = first.x; x <= last.x; x++)
                if (map_.Inside(x, y) && isObstacle_[Index(x, y)] &&
                    PhysicsUtils::OverlayOBBWithCircle({map_.CellToWorldSpacePos(x, y), {0.5, 0.5}, {0, 1}}, body))
                    return true;
        return false;
    }

    const GridMap2D& map_;
    std::vector<uint8_t> isObstacle_; // by cell
    std::vector<Circle> bodies_;
};

FPVector2 Direction(FP angle) {
    const SinCos turn = SinCosDegrees(angle);
    return {turn.cos, turn.sin};
}
// Converts to an angle counter-clockwise from +x.
FP AngleOf(FP distributionDir) {
    // Forward, 0, becomes 450, which is the same as 90 and points to +y; 90 becomes 360 and points
    // to +x. The result isn't reduced to one turn, which sine and cosine don't need.
    return 360 - distributionDir + 90;
}

// The distances from the centre for the attempts to place a body: first within the ring, then outside.
class RingDistance {
public:
    // Keeps the whole body within the ring: a range from 2 to 5 and a radius of 0.5 give distances
    // from 2.5 to 4.5. If the body is too big for the ring, both limits become equal. outer_ must
    // stay declared before inner_, which is computed from it.
    RingDistance(const RandomSource& source, FP minRange, FP maxRange, FP radius, bool isKept)
        : source_(source),
          outer_(Max(0, maxRange - radius)),
          inner_(Min(outer_, minRange + radius)),
          farthest_(maxRange + radius),
          isKept_(isKept) {}

    FP Next() {
        // Attempts 0 to 25 aim at the ring. With a fixed angle they share one drawn distance,
        // where 0 means that none is drawn yet; otherwise each attempt draws its own. Later
        // attempts always draw anew, beyond the outer limit.
        const bool isInRing = attempt_ <= 25;
        if (!isInRing)
            drawn_ = outer_ + Share() * (farthest_ - outer_);
        else if (!isKept_ || drawn_ == 0)
            drawn_ = inner_ + Share() * (outer_ - inner_);
        // From a drawn distance of 3, the first four attempts with a fixed angle give 3, 2.7, 3.6
        // and 2.1.
        const int32_t attempt = attempt_++;
        // A body with a fixed angle alternates between both directions with increasing distance.
        return isKept_ ? drawn_ + attempt * FP(0.3) * (attempt % 2 == 0 ? 1 : -1) : drawn_;
    }

private:
    // The root shifts the draws outwards, for example from 0.25 to 0.5, because a ring has more
    // room at greater distances.
    FP Share() const { return Sqrt(RandomExtensions::Random(source_)); }

    const RandomSource& source_;
    const FP outer_;
    const FP inner_;
    const FP farthest_;
    const bool isKept_;
    FP drawn_;
    int32_t attempt_ = 0;
};

// The two ends of a full circle coincide, so it has as many gaps as bodies: 360 for 4 bodies gives
// 90. An arc has bodies at both ends and one gap less: 90 for 4 bodies gives 30. A single body
// would divide by zero there.
FP AngleStep(FP distributionAngle, int32_t count) {
    if (count == 1) return 0;
    return distributionAngle / (distributionAngle % 360 == 0 ? count : count - 1);
}

// Returns true if the position at this distance is free and visible from the target.
bool IsFreeAndVisible(const FPVector3& target, const FPVector3& direction, FP distance, CrossType standType,
                      int32_t crossMask) {
    // The direction must have length 1, since the ray gets this vector and the distance
    // separately.
    const FPVector3 way = direction * distance;
    if (!NavigationGraph::Instance().IsMoveable(XZToVector2(target + way), GameUtils::GetNavLayerMask(standType)))
        return false;
    // A free end point isn't enough, because an obstacle in the crossMask layers may stand between
    // it and the target.
    SceneHitResult hit;
    return !PhysicsGraph::Instance().Raycast({XZToVector2(target), XZToVector2(way)}, RaycastRequirement::None,
                                             distance, hit, crossMask);
}

// Tries directions around a base one, the nearest first: 0, 0, -10, 10, -20, 20 and so on, until `visit` returns true.
template <class Visit>
bool TryAround(const FPVector3& direction, int32_t tries, Visit visit) {
    // Makes up to 36 visits per try: 18 angles with two signs each. The base direction comes
    // twice, which helps only if the visitor draws something at random. The exact opposite
    // direction isn't tried.
    for (int32_t angle = 0; angle <= 170; angle += 10)
        for (int32_t i = 0; i < tries; i++)
            for (const int32_t sign : {-1, 1})
                if (visit(RotateY(direction, angle * sign))) return true;
    return false;
}

} // namespace

std::vector<FPVector2> GameUtils::FindNearestPoints(const RandomSource& source, const GridMap2D& gridMap,
                                                    const MapData& mapData, FPVector2 centerPoint, FP minRange,
                                                    FP maxRange, FP distributionDir, FP distributionAngle,
                                                    const std::vector<FP>& radiusList, bool averageAngle) {
    // The limits may pass a full turn: direction 90 with a width of 60 gives 330 to 390.
    const FP begin = AngleOf(distributionDir) - distributionAngle / 2;
    const FP end = AngleOf(distributionDir) + distributionAngle / 2;
    const FP step = AngleStep(distributionAngle, static_cast<int32_t>(radiusList.size()));
    // Shared by all bodies, so each one avoids those placed before it. Earlier entries of the
    // radius list therefore have more room to choose from.
    FreeSpace space(gridMap, mapData);
    std::vector<FPVector2> points;
    for (const FP radius : radiusList) {
        // Each pass adds exactly one point, even if no room was found, so the number of points is
        // the index of the body. The result keeps the order of the radius list.
        const FP ownAngle = begin + static_cast<int32_t>(points.size()) * step;
        RingDistance distance(source, minRange, maxRange, radius, averageAngle);
        // Stays the centre if all attempts fail. Such a body isn't recorded in the free space, so
        // several can end up at the same point.
        FPVector2 point = centerPoint;
        for (int32_t attempt = 0; attempt < MostAttempts; attempt++) {
            const FP length = distance.Next();
            const FP angle = averageAngle ? ownAngle : RandomExtensions::Random(source, begin, end);
            const FPVector2 candidate = centerPoint + Direction(angle) * length;
            if (!space.Place({candidate, radius})) continue;
            point = candidate;
            break;
        }
        points.push_back(point);
    }
    return points;
}

std::vector<FPVector2> GameUtils::FindLinearPoints(const RandomSource& source, const GridMap2D& gridMap,
                                                   const MapData& mapData, FPVector2 centerPoint, FP length,
                                                   FP distributionDir, const std::vector<FP>& radiusList,
                                                   bool average) {
    const FPVector2 direction = Direction(AngleOf(distributionDir));
    const auto count = static_cast<int32_t>(radiusList.size());
    std::vector<FPVector2> points;
    // Even spacing ignores obstacles, other bodies and the random source. A length of 6 with three
    // bodies gives -3, 0 and 3 along the direction. A single body gets the centre, as there would
    // be no gap to divide by.
    if (average) {
        if (count == 1) return {centerPoint};
        for (int32_t i = 0; i < count; i++)
            points.push_back(centerPoint - direction * (length / 2) + direction * (length / (count - 1)) * i);
        return points;
    }
    FreeSpace space(gridMap, mapData);
    for (const FP radius : radiusList) {
        FPVector2 point = centerPoint;
        for (int32_t attempt = 0; attempt < MostAttempts; attempt++) {
            // The reach grows when room is scarce: with a length of 8, candidates lie up to 4,
            // then 6, then 8 from the centre on either side. The last two phases go beyond the
            // ends of the line.
            const FP reach = attempt <= 15 ? length / 2 : attempt <= 30 ? length * 0.75 : length;
            const FPVector2 candidate = centerPoint + direction * RandomExtensions::Random(source, -reach, reach);
            if (!space.Place({candidate, radius})) continue;
            point = candidate;
            break;
        }
        points.push_back(point);
    }
    return points;
}

bool GameUtils::GetTargetPosition(const RandomSource& source, const GetTargetPositionParams& params,
                                  FPVector3& outPos) {
    constexpr int32_t sectors = 6;
    const NavigationGraph& navigation = NavigationGraph::Instance();
    const int32_t mask = GameUtils::GetNavLayerMask(params.m_Target);
    const FPVector3 forward = params.m_AbsolutionAngle ? FPVector3::Forward : params.targetForward;
    // The angle range is split into six sectors. Distance and offset are drawn once, so the
    // candidates differ only in their sector and lie evenly spaced on one arc.
    const FP sector = params.m_Angle / sectors;
    const FP distance = RandomExtensions::Random(source, params.m_InnerRadius, params.m_OutterRadius);
    const FP offset = RandomExtensions::Random(source, 0, sector);
    const auto at = [&](FP angle) { return params.targetPosition + RotateY(forward, angle).Normalized() * distance; };

    int32_t numbers[sectors] = {0, 1, 2, 3, 4, 5};
    for (size_t tried = 0; tried < sectors; tried++) {
        // The span begins one element later with each try. This relies on DrawFirst leaving the
        // drawn number at the front, so that no sector comes up twice.
        const int32_t number = DrawFirst(source, std::span(numbers).subspan(tried));
        // With axis 0, a width of 120, sector 2 and offset 5, the angle is -60 + 40 + 5 = -15.
        outPos = at(params.m_Axis - params.m_Angle / 2 + number * sector + offset);
        if (!params.m_LimitRange || navigation.IsMoveable(XZToVector2(outPos), mask)) return true;
    }

    // Reached only with m_LimitRange, after all six sectors were blocked. The search starts from
    // the middle of the arc, and its result may lie outside the requested angles and radii.
    FPVector2 nearest;
    const bool isFound = navigation.FindNearestPoint(XZToVector2(at(params.m_Axis)), params.bodyRadius, mask, nearest);
    outPos = isFound ? ToVector3XZ(nearest) : FPVector3();
    return isFound;
}

bool GameUtils::FindNotBlockedPoint(const RandomSource& source, CrossType standType, int32_t crossMask,
                                    const FPVector3& targetPosition, FP minRadius, FP maxRadius, FPVector3& outPos) {
    outPos = FPVector3();
    const FPVector3 direction = RotateY(FPVector3::Forward, RandomExtensions::Random(source, 0, 360));
    // One try for each half unit of the ring's width, but at least one: radii from 2 to 5 give 6
    // tries, each with both signs. Each visit draws a new distance, so repeating a direction can
    // succeed.
    const int32_t tries = std::max(1, FloorToInt((maxRadius - minRadius) / 0.5));
    return TryAround(direction, tries, [&](const FPVector3& way) {
        const FP distance = RandomExtensions::Random(source, minRadius, maxRadius);
        if (!IsFreeAndVisible(targetPosition, way, distance, standType, crossMask)) return false;
        outPos = targetPosition + way * distance;
        return true;
    });
}

bool GameUtils::FindNotBlockedAndNearestPoint(CrossType standType, int32_t crossMask, const FPVector3& targetPosition,
                                              FP selfRadius, const FPVector3& selfPosition, FPVector3& outPos) {
    outPos = FPVector3();
    const FPVector3 apart = selfPosition - targetPosition;
    const FP distance = apart.Length();
    // With both at the same place there is no direction to normalise, so any fixed one will do.
    const FPVector3 direction = distance == 0 ? FPVector3::Forward : apart.Normalized();
    // The distance is fixed, so repeating a direction would give the same answer and one try is
    // enough.
    return TryAround(direction, 1, [&](const FPVector3& way) {
        if (!IsFreeAndVisible(targetPosition, way, distance, standType, crossMask)) return false;
        const FPVector3 candidate = targetPosition + way * distance;
        const auto walk = [&](const FPVector3& to) {
            return NavigationGraph::Instance().ComputeDistance(XZToVector2(selfPosition), XZToVector2(to), selfRadius,
                                                               -1);
        };
        // The first free candidate ends the search, even if the path to a later one would be
        // shorter. If walking to the target itself is shorter, its position is returned, still
        // with true.
        outPos = walk(candidate) > walk(targetPosition) ? targetPosition : candidate;
        return true;
    });
}

bool GameUtils::CanStandOn(const Rigidbody& body, const FPVector3& position) {
    return CanStandOn(body, NavigationGraph::Instance().Map()->WorldSpaceToCellPos(XZToVector2(position)));
}

bool GameUtils::CanStandOn(const Rigidbody& body, CellCoordinate cell) {
    const GridMap2D& map = *NavigationGraph::Instance().Map();
    if (!map.Inside(cell.x, cell.y)) return false;
    // Each crossing type includes the lower ones: walls include parapets, parapets include pits.
    const bool crossesWalls = body.IsCrossBlockEnabled(BlockType::Wall);
    const bool crossesParapets = crossesWalls || body.IsCrossBlockEnabled(BlockType::Parapet);
    // Checks the most demanding obstacle first. A cell flagged as both wall and pit thus needs a
    // body that crosses walls.
    if (map.HasFlag(cell.x, cell.y, MapObstacleType::Wall)) return crossesWalls;
    if (map.HasFlag(cell.x, cell.y, MapObstacleType::Parapet)) return crossesParapets;
    if (map.HasFlag(cell.x, cell.y, MapObstacleType::Pit))
        return crossesParapets || body.IsCrossBlockEnabled(BlockType::Pit);
    return true;
}

bool GameUtils::CheckIfStandOnAndReposition(const Rigidbody& body, FPVector3& reposition) {
    reposition = FPVector3();
    const FPVector3 position = body.transform->Position();
    if (CanStandOn(body, position)) return true;
    FPVector2 free;
    // This only suggests a position and doesn't move the body. The result stays false even if a
    // point is found, so callers have to look at `reposition` as well.
    if (GameUtils::FindMoveablePoint(NavigationGraph::Instance().Map(), XZToVector2(position), false, -1, free))
        reposition = ToVector3XZ(free);
    return false;
}

FPVector3 GameUtils::GetBornPos(const FPVector3& initPos, int32_t playerIndex, int32_t playerCount) {
    // The row for n players is n - 2 and must hold n entries. With three players, index 0 uses the
    // second row and starts 2 to the left of the initial position.
    static const std::vector<FPVector3> offsets[] = {
        {{-1, 0, 0}, {1, 0, 0}},
        {{-2, 0, 0}, {0, 0, 0}, {2, 0, 0}},
        {{-3, 0, 0}, {-1, 0, 0}, {1, 0, 0}, {3, 0, 0}},
        {{-1, 0, 1}, {1, 0, 1}, {-2, 0, 0}, {0, 0, 0}, {2, 0, 0}},
    };
    // Guards both lookups below: a single player, more than five players or an index out of range
    // gets the unchanged position.
    if (playerCount < 2 || playerCount > 5 || playerIndex < 0 || playerIndex >= playerCount) return initPos;
    return initPos + offsets[playerCount - 2][static_cast<size_t>(playerIndex)];
}

} // namespace battle
