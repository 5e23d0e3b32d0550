// Searches for free positions.
#include "battle/TestBattle.h"

#include "battle/shell/RandomExtensions.h"
#include "battle/util/GameUtils.h"
#include "engine/core/Actor.h"
#include "engine/movement/Rigidbody.h"
#include "engine/navigation/NavigationGraph.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/physics/PhysicsUtils.h"

#include <gmock/gmock.h>

namespace battle {
namespace {

constexpr RandomSource Source{-1, RandomSourceType::SpawnningFindPoint};

// Holds one room in two forms, since the searches take both the grid and the map data. The grid is
// made with columns first, the data with rows first, so a room that isn't square shows if the two
// are swapped.
struct TestRoom {
    TestRoom(int32_t columns, int32_t rows) : map(Make<GridMap2D>(columns, rows)), data(rows, columns) {
        // Each new room restarts the random numbers, so a test's results don't depend on the tests
        // that ran before it.
        RandomExtensions::SetSeed(1);
    }
    // Writes the obstacle to both forms; with only one of them changed, the searches would get two
    // different rooms.
    void Add(int16_t x, int16_t y, MapObstacleType type) {
        data.AddObstacle({x, y}, type, 0);
        map->AddFlag(x, y, type);
    }
    const Ref<GridMap2D> map;
    MapData data;
};

TEST(Placement, LeavesRoomForEveryBody) {
    const TestBattle battle;
    TestRoom room(13, 24);
    // The pit crosses the whole width, so bodies have to stay below y = 14. The ring around the
    // centre reaches to 11 + 4 = 15, beyond that edge.
    for (int16_t x = 0; x < 13; x++) room.Add(x, 14, MapObstacleType::Pit);
    // Side by side in this order, the first and last centres are 7.2 - 0.5 - 1 = 5.7 apart, which
    // only just fits the line of length 6.
    const std::vector<FP> radii = {0.5, 0.5, 0.8, 0.3, 0.5, 1};
    for (const bool isLine : {false, true}) {
        const FPVector2 centre(6, 11);
        const auto points =
            isLine ? GameUtils::FindLinearPoints(Source, *room.map, room.data, centre, 6, 90, radii, false)
                   : GameUtils::FindNearestPoints(Source, *room.map, room.data, centre, 1, 4, 0, 360, radii, false);
        // Stops the test on a mismatch, because the loop below uses the same index for both lists.
        ASSERT_EQ(points.size(), radii.size());
        for (size_t i = 0; i < points.size(); i++) {
            const Circle body{points[i], radii[i]};
            EXPECT_LE(body.Bounds().Top(), 14) << ToText(points[i]);
            for (size_t j = 0; j < i; j++)
                EXPECT_FALSE(PhysicsUtils::OverlayCircleWithCircle(body, {points[j], radii[j]}));
        }
    }
}

TEST(Placement, SpreadsBodiesEvenly) {
    const TestBattle battle;
    TestRoom room(20, 20);
    const FPVector2 centre(10, 10);
    // Returns the directions from the centre in the order found. Adding 0.5 before the cut rounds
    // to whole degrees, and the remainder turns 360 into 0.
    const auto angles = [&](FP width, size_t count) {
        std::vector<int32_t> found;
        for (const FPVector2 point : GameUtils::FindNearestPoints(Source, *room.map, room.data, centre, 2, 6, 0, width,
                                                                  std::vector<FP>(count, 0.5), true))
            found.push_back((GetClockAngle((point - centre).x, (point - centre).y) + 0.5).ToInt() % 360);
        return found;
    };
    // A full circle is divided by the number of bodies, 360 / 4 = 90, as its two ends coincide.
    EXPECT_THAT(angles(360, 4), testing::ElementsAre(180, 90, 0, 270));
    // A narrower arc has a body at both ends, so the step is 180 / 3 = 60, from 90 through 0 to
    // -90, which is 270.
    EXPECT_THAT(angles(180, 4), testing::ElementsAre(90, 30, 330, 270));

    // If there is no room at all, every body gets the centre.
    TestRoom full(3, 3);
    const auto points = GameUtils::FindNearestPoints(Source, *full.map, full.data, {1, 1}, 0, 1, 0, 360, {2, 2}, false);
    EXPECT_THAT(points, testing::ElementsAre(FPVector2(1, 1), FPVector2(1, 1)));
    EXPECT_THAT(GameUtils::FindLinearPoints(Source, *full.map, full.data, {1, 1}, 2, 90, {}, true), testing::IsEmpty());
    // Unlike the ring, a line that is too short still spreads its bodies: 2 / (3 - 1) = 1 apart,
    // even though they overlap.
    EXPECT_THAT(GameUtils::FindLinearPoints(Source, *full.map, full.data, {1, 1}, 2, 90, {1, 1, 1}, true),
                testing::ElementsAre(FPVector2(0, 1), FPVector2(1, 1), FPVector2(2, 1)));
}

TEST(Placement, FindsPointsThatCanBeReached) {
    const TestBattle battle;
    TestRoom room(12, 12);
    for (int16_t y = 0; y < 12; y++) room.Add(8, y, MapObstacleType::Wall);
    NavigationGraph::Instance().SetupMap(room.map, 1 << LayerDef::Wall);
    // The physics body covers the same cells as the grid's wall: x from 8 to 9 and y from 0 to 12.
    const Ref<StaticBody> wall = PhysicsGraph::Instance().CreateStatic(Shape::Obb);
    wall->SetWidth(1);
    wall->SetHeight(12);
    wall->layer = LayerDef::Wall;
    wall->enabled = true;
    wall->SetPosition({8.5, 6});
    // Comes after the size and position are set, so that the tree gets the final rectangle.
    PhysicsGraph::Instance().UpdateRectInTree(wall);

    const FPVector3 target(6, 0, 6);
    FPVector3 point;
    // The point is random, so one try could land on the near side by luck. To the right, a
    // distance of 3 to 5 would lead to x = 9 to 11, behind the wall.
    for (int i = 0; i < 20; i++) {
        ASSERT_TRUE(
            GameUtils::FindNotBlockedPoint(Source, CrossType::Ground, 1 << LayerDef::Wall, target, 3, 5, point));
        EXPECT_LT(point.x, 8);
        // Leaves a little room for fixed-point rounding below the minimum of 3.
        EXPECT_GE(Distance(point, target), FP(2.999));
    }
    // The preferred point is itself free, so it comes back unchanged apart from rounding.
    ASSERT_TRUE(GameUtils::FindNotBlockedAndNearestPoint(CrossType::Ground, 1 << LayerDef::Wall, target, 0.5, {3, 0, 6},
                                                         point));
    EXPECT_LT(Distance(point, {3, 0, 6}), FP(0.001));

    // Straight ahead, these radii give x = 8.2 to 8.4, which is inside the wall, yet the result
    // must be a cell that can be walked on.
    const GetTargetPositionParams limited{.targetPosition = {7, 0, 6},
                                          .targetForward = FPVector3::Right,
                                          .m_Angle = 40,
                                          .m_InnerRadius = 1.2,
                                          .m_OutterRadius = 1.4,
                                          .m_LimitRange = true};
    ASSERT_TRUE(GameUtils::GetTargetPosition(Source, limited, point));
    EXPECT_TRUE(NavigationGraph::Instance().IsMoveable(XZToVector2(point), -1)) << ToText(point);
}

TEST(Placement, KnowsWhatABodyCanStandOn) {
    const TestBattle battle;
    TestRoom room(4, 1);
    room.Add(1, 0, MapObstacleType::Pit);
    room.Add(2, 0, MapObstacleType::Parapet);
    room.Add(3, 0, MapObstacleType::Wall);
    NavigationGraph::Instance().SetupMap(room.map, 0);
    // Permissions add up: a body that crosses parapets also crosses pits, and one that crosses
    // walls crosses all three, but none can stand outside the map.
    const struct {
        BlockType crossed;
        std::vector<bool> stands; // for each cell, and outside the map
    } cases[] = {
        {BlockType::Nothing, {true, false, false, false, false}},
        {BlockType::Pit, {true, true, false, false, false}},
        {BlockType::Parapet, {true, true, true, false, false}},
        {BlockType::Wall, {true, true, true, true, false}},
    };
    for (const auto& one : cases) {
        // A new actor for each case keeps a permission from carrying over to the next one.
        const Ref<Actor> actor = Make<Actor>();
        const Maybe<DynamicRigidbody> body = actor->AddComponent<DynamicRigidbody>();
        if (one.crossed != BlockType::Nothing) body->EnableCrossBlock(one.crossed);
        for (int16_t x = 0; x < 5; x++)
            EXPECT_EQ(GameUtils::CanStandOn(*body, CellCoordinate{x, 0}), one.stands[static_cast<size_t>(x)])
                << EnumName(one.crossed) << x;
    }
}

} // namespace
} // namespace battle
