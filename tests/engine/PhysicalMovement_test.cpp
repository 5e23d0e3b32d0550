// Straight movements of creatures: where they stop, and how they interact with other creatures, walls and pits.
#include "engine/core/ActorManager.h"
#include "engine/core/Transform.h"
#include "engine/movement/PhysicalLinearMovement.h"
#include "engine/navigation/NavigationGraph.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/GameEnvironment.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/ICreature.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

struct Creature : ICreature {
    int32_t endType = 0;
    int32_t GetMovementEndType() const override { return endType; }
};

struct RunTest : testing::Test {
    base::Context context;
    base::Context::Scope scope{context};
    PhysicsGraph& physics = PhysicsGraph::Instance();
    ActorManager& manager = ActorManager::Instance();
    base::Ref<GridMap2D> map = base::Make<GridMap2D>(20, 10);
    base::Ref<Actor> hero;
    PhysicalLinearMovement* run = nullptr;

    void SetUp() override {
        GameEnvironment::SetMode(GameMode::Game);
        GameTime::SetFPS(8, 8);
        physics.SetGraphBounds({{10, 5}, {16, 8}});
        physics.CreateBorderWalls(20, 10);
        NavigationGraph::Instance().SetupMap(map, 0xF0000);
        hero = AddCreature({2, 0, 5});
        run = hero->AddComponent<PhysicalLinearMovement>();
    }

    base::Ref<Actor> AddCreature(const FPVector3& position) {
        auto actor = base::Make<Actor>();
        actor->SetLayer(LayerDef::BattleActor);
        actor->transform->SetPosition(position);
        actor->AddComponent<DynamicRigidbody>()->body->SetRadius(0.5);
        actor->AddComponent<Creature>();
        return actor;
    }
    // Adds an obstacle cell to the map and to the physics.
    void AddObstacle(int32_t x, int32_t y, MapObstacleType flag, int32_t layer, BlockType type) {
        map->AddFlag(x, y, flag);
        const auto box = physics.CreateStatic(Shape::Obb);
        box->SetWidth(1);
        box->SetHeight(1);
        box->SetPosition(map->CellToWorldSpacePos(x, y));
        box->layer = layer;
        box->blockType = type;
        box->enabled = true;
    }
    void AddWall(int32_t x) {
        for (int32_t y = 0; y < 10; y++) AddObstacle(x, y, MapObstacleType::Wall, LayerDef::Wall, BlockType::Wall);
    }
    void AddPits(int32_t from, int32_t to) {
        for (int32_t x = from; x <= to; x++) AddObstacle(x, 4, MapObstacleType::Pit, LayerDef::Pit, BlockType::Pit);
        for (int32_t x = from; x <= to; x++) AddObstacle(x, 5, MapObstacleType::Pit, LayerDef::Pit, BlockType::Pit);
        hero->GetComponent<DynamicRigidbody>()->EnableCrossBlock(BlockType::Pit);
    }
    FPVector3 Place() const { return hero->transform->Position(); }
    // Ticks until the hero has stopped. Returns the last tick in which it moved.
    int TicksOfRun() {
        int last = 0;
        for (int tick = 1; tick <= 40; tick++) {
            const FPVector3 before = Place();
            manager.Tick(0.125);
            if (Distance(before, Place()) > 0.001) last = tick;
        }
        return last;
    }
};

bool IsNear(const FPVector3& a, const FPVector3& b) {
    return Distance(a, b) < 1e-6;
}

TEST_F(RunTest, EndsExactlyAtItsTargetAndInTime) {
    run->Go({10, 0, 5}, {0, 0, 1}, nullptr, {});
    manager.Tick(0.125);
    EXPECT_PRED2(IsNear, Place(), FPVector3(3, 0, 5));
    EXPECT_EQ(TicksOfRun(), 7);
    EXPECT_PRED2(IsNear, Place(), FPVector3(10, 0, 5));
    run->Go({3, 0, 5}, {0, 0, 0.7}, nullptr, {}); // 1.25 per tick; the last step is shorter
    EXPECT_EQ(TicksOfRun(), 6);
    EXPECT_PRED2(IsNear, Place(), FPVector3(3, 0, 5));
}

TEST_F(RunTest, NeverEndsWhereTheCreatureCannotStand) {
    AddPits(8, 12);
    run->Go({10, 0, 5}, {0, 0, 1}, nullptr, {}); // back to the edge of the pit, in the same time
    EXPECT_EQ(TicksOfRun(), 8);
    EXPECT_LT(Abs(Place().x - 7.5), 0.1001);
    EXPECT_LE(Place().x, 7.5);

    hero->transform->SetPosition({2, 0, 5});
    run->Go({10, 0, 5}, {1, 0, 1}, nullptr, {}); // with the same speed
    EXPECT_EQ(TicksOfRun(), 6);

    hero->transform->SetPosition({6, 0, 5});
    run->Go({15, 0, 5}, {0, 0, 1}, nullptr, {}); // across the pit
    TicksOfRun();
    EXPECT_PRED2(IsNear, Place(), FPVector3(15, 0, 5));

    // If the movement is aborted above the pit, the creature is moved to the ground.
    hero->transform->SetPosition({6, 0, 5});
    run->Go({15, 0, 5}, {0, 0, 1}, nullptr, {});
    manager.Tick(0.125);
    run->Flush();
    const CellCoordinate cell = map->WorldSpaceToCellPos(XZToVector2(Place()));
    EXPECT_EQ(map->GetFlag(cell.x, cell.y), 0);
}

TEST_F(RunTest, StopsAtWallsSlidesAlongThemOrBounces) {
    AddWall(8);
    run->Go({14, 0, 5}, {0, 0, 1}, nullptr, {});
    TicksOfRun();
    EXPECT_LT(Distance(Place(), FPVector3(7.5, 0, 5)), 0.01);

    hero->transform->SetPosition({5, 0, 2});
    run->Go({11, 0, 8}, {0, 0, 1}, nullptr, {});
    TicksOfRun();
    EXPECT_LT(Abs(Place().x - 7.5), 0.05); // along the wall
    EXPECT_GT(Place().z, 6);
    EXPECT_LT(Place().z, 9.5);

    hero->transform->SetPosition({2, 0, 5});
    run->Go({14, 0, 5}, {0, 0, 1}, nullptr, {1, 0, 0});
    TicksOfRun();
    EXPECT_LT(Place().x, 2); // reflected: 12 units in total, 5.5 of them up to the wall
    EXPECT_GT(Place().x, 0.4);
}

// The front of the wall is nearer than the radius here, but only the corner is in the way.
TEST_F(RunTest, ACornerNeverThrowsTheCreatureBack) {
    AddObstacle(8, 4, MapObstacleType::Wall, LayerDef::Wall, BlockType::Wall);
    hero->transform->SetPosition({9.51, 0, 5.15});
    run->Go({2, 0, 3}, {0, 0, 1}, nullptr, {});
    for (int tick = 0; tick < 8; tick++) {
        manager.Tick(0.125);
        EXPECT_LE(Place().x, 9.511) << tick;
    }
}

TEST_F(RunTest, MeetsOtherCreaturesAsAsked) {
    const auto other = AddCreature({6, 0, 5});
    const auto go = [&](ActorCollisionSolution solution) {
        hero->transform->SetPosition({2, 0, 5});
        other->transform->SetPosition({6, 0, 5});
        run->Go({10, 0, 5}, {0, 0, 1}, nullptr, {});
        run->CollisionSolution = solution;
        TicksOfRun();
    };
    go(ActorCollisionSolution::Penetrate);
    EXPECT_PRED2(IsNear, Place(), FPVector3(10, 0, 5));
    EXPECT_PRED2(IsNear, other->transform->Position(), FPVector3(6, 0, 5));

    go(ActorCollisionSolution::Push);
    EXPECT_GT(other->transform->Position().x, 7); // pushed along
    EXPECT_GT(Place().x, 8);
    EXPECT_GE(Distance(other->transform->Position(), Place()), 0.99);
    EXPECT_EQ(run->Velocity().x, 4); // half the speed, for equal masses

    // The first contact of a fast creature doesn't pull the other one towards it.
    hero->transform->SetPosition({2.2, 0, 5});
    other->transform->SetPosition({6, 0, 5});
    run->Go({10.2, 0, 5}, {0, 0, 1}, nullptr, {});
    for (int tick = 0; tick < 8; tick++) {
        const FP before = other->transform->Position().x;
        manager.Tick(0.125);
        EXPECT_GE(other->transform->Position().x, before) << tick;
    }

    go(ActorCollisionSolution::Stop);
    EXPECT_PRED2(IsNear, Place(), FPVector3(5, 0, 5));
    EXPECT_EQ(hero->GetComponent<PhysicalLinearMovement>(), nullptr);
}

TEST_F(RunTest, ChangesItsSpeedWithTheMovingData) {
    std::string told;
    run->onApplyAvoid.Add([&] { told += "avoid "; });
    run->onAnnulAvoid.Add([&] { told += "annul "; });
    run->SetMovingData({{0.5, 1, false}, {0.5, 2, true}});
    run->Go({5, 0, 5}, {0, 1, 0}, nullptr, {});
    manager.Tick(0.25);
    EXPECT_PRED2(IsNear, Place(), FPVector3(2.5, 0, 5));
    manager.Tick(0.375); // a quarter of a second at speed 2, an eighth at speed 4
    EXPECT_PRED2(IsNear, Place(), FPVector3(3.5, 0, 5));
    EXPECT_EQ(told, "avoid ");
    manager.Tick(1);
    EXPECT_PRED2(IsNear, Place(), FPVector3(5, 0, 5));

    run->SetMovingData({{0.5, -1, false}, {0.5, -2, false}}); // a step backwards
    run->Go({2, 0, 5}, {0, 1, 0}, nullptr, {});
    manager.Tick(0.25);
    EXPECT_PRED2(IsNear, Place(), FPVector3(4.5, 0, 5));
    manager.Tick(0.375);
    manager.Tick(1);
    EXPECT_PRED2(IsNear, Place(), FPVector3(2, 0, 5));
}

} // namespace
} // namespace engine
