// A room without creatures from loading to the end: bodies move with path finding, physics, random numbers and player
// inputs. The same seed and inputs must give the same log, also when repeated in the same process, with another battle
// in parallel, and with every compiler and optimisation level.
#include "battle/TestBattle.h"

#include "battle/shell/GameEnvironment.h"
#include "battle/shell/ILevelShows.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/shell/Shows.h"
#include "battle/util/GameUtils.h"
#include "engine/core/Actor.h"
#include "engine/core/Transform.h"
#include "engine/movement/Navigator.h"
#include "engine/movement/Rigidbody.h"
#include "engine/navigation/NavigationGraph.h"
#include "engine/physics/PhysicsGraph.h"
#include "exact/Repeatable.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

// Runs a battle whose only system is Wanderers. Its Load fetches the scene, builds the obstacles
// and adds six walkers; OnTick then gives idle walkers random targets and records positions, while
// story choices send them all to one place. Played supplies the scene and the inputs, and the test
// compares the logs of several such battles. The constant names the layers that path finding
// treats as obstacles.
constexpr int32_t ObstacleLayers =
    1 << LayerDef::Pit | 1 << LayerDef::Parapet | 1 << LayerDef::Wall | 1 << LayerDef::Border;

// A wall in row 8 leaves two columns free at each side, and a pit splits column 6 further on, so
// walkers need paths around both.
MapData Scene() {
    MapData map(24, 13);
    for (int16_t x = 2; x < 11; x++) map.AddObstacle({x, 8}, MapObstacleType::Wall, 0);
    for (int16_t y = 12; y < 20; y++) map.AddObstacle({6, y}, MapObstacleType::Pit, 0);
    return map;
}

class Wanderers final : public GameSystemBase {
public:
    static constexpr SubSytemType Type = SubSytemType::Level;

    void Initialize() override {
        Register<&Wanderers::OnStoryChoice>(GameEventDef::StoryChoice);
        scope_.Run(Load());
    }
    // Does nothing for walkers until Load has added them. A walker that is searching or driving
    // keeps its target.
    void OnTick(FP) override {
        for (const Maybe<Navigator> one : walkers_) {
            const NavigationAgent::State state = one->BaseState();
            if (state == NavigationAgent::State::FindingPath || state == NavigationAgent::State::Driving) continue;
            // Two statements fix which number is drawn first; C++ leaves the order of function
            // arguments open.
            const int32_t x = RandomExtensions::Range({-1, RandomSourceType::LocateTarget}, 0, 13);
            const int32_t y = RandomExtensions::Range({-1, RandomSourceType::LocateTarget}, 0, 24);
            one->SetDestination(FPVector2(x, y) + FPVector2(0.5, 0.5));
        }
        if (GameTime::FrameCount() % 30 != 0) return;
        for (size_t i = 0; i < walkers_.size(); i++)
            GameCoreProcessRecorder::RecordAction(LogRecordType::PlayerPos, static_cast<int32_t>(i),
                                                  PositionOf(*walkers_[i]));
    }

private:
    // Drops the height and puts the ground coordinates x and z into the last two places.
    static FPVector3 PositionOf(const Navigator& one) {
        const FPVector3 position = one.transform->Position();
        return {0, position.x, position.z};
    }

    // The seed is set before anything draws a random number here, and the walkers come only after
    // the wait for the external start.
    Task<void> Load() {
        GameEnvironment::SetStatus(GameStatus::Loading);
        const MapData scene = co_await Shows::GameShows()->LevelShows()->RequestSceneAsset(1, nullptr);
        RandomExtensions::SetSeed(7);
        BuildRoom(scene);
        co_await Shows::GameShows()->LevelShows()->AwaitExternalReasonToBegin();
        // Starts at x = 2, 3.5, 5, 6.5, 8 and 9.5, all on the same side of the wall.
        for (int32_t i = 0; i < 6; i++) AddWalker(FPVector2(2 + 1.5 * i, 4));
        GameEnvironment::SetStatus(GameStatus::StartEvent);
    }

    // Each obstacle goes into both the grid for path finding and the physics as a body of one by
    // one, so that the two agree. The grid has all its flags before SetupMap receives it.
    void BuildRoom(const MapData& scene) {
        const Ref<GridMap2D> map = Make<GridMap2D>(scene.ColCount, scene.GetRowCount());
        PhysicsGraph& physics = PhysicsGraph::Instance();
        for (const MapObstacle& obstacle : scene.Obstacles) {
            map->AddFlag(obstacle.Coord.x, obstacle.Coord.y, obstacle.Type);
            const Ref<StaticBody> body = physics.CreateStatic(Shape::Obb);
            body->SetWidth(1);
            body->SetHeight(1);
            body->layer = GameUtils::GetLayer(obstacle.Type);
            body->blockType = GameUtils::GetBlockType(obstacle.Type);
            body->enabled = true;
            body->SetPosition(map->CellToWorldSpacePos(obstacle.Coord.x, obstacle.Coord.y));
        }
        physics.CreateBorderWalls(map->TotalLength(), map->TotalWidth());
        NavigationGraph::Instance().SetupMap(map, ObstacleLayers);
    }

    void AddWalker(FPVector2 position) {
        const Ref<Actor> actor = Make<Actor>();
        actor->SetLayer(LayerDef::BattleActor);
        const Maybe<DynamicRigidbody> body = actor->AddComponent<DynamicRigidbody>();
        body->body->SetRadius(0.4);
        body->body->blockType = BlockType::Creature;
        body->body->SetPosition(position);
        walkers_.push_back(actor->AddComponent<Navigator>());
        walkers_.back()->SetSpeed(4);
        // Keeps a Ref to the actor beyond this method, since walkers_ holds just a Maybe to its
        // component.
        actors_.push_back(actor);
    }

    // Sends all walkers to the same point, so that they crowd and push into each other.
    void OnStoryChoice(int32_t choice) {
        for (const Maybe<Navigator> one : walkers_) {
            one->Stop();
            one->SetDestination(FPVector2(choice, 22));
        }
    }

    std::vector<Ref<Actor>> actors_;
    std::vector<Maybe<Navigator>> walkers_;
};

struct Played {
    TestBattle battle{{GameSystem<Wanderers>(400)}};
    Played() {
        battle.shows->loadScene = [](int32_t, const RoomDefine*) { return Scene(); };
    }
    // The counter lasts between calls, so 30 calls of Play(1) give the same inputs as one
    // Play(30). The choices run from 0 to 12 and start again, which keeps them within the 13
    // columns.
    void Play(int32_t rounds) {
        for (int32_t i = 0; i < rounds; i++) {
            battle.Input(GameInputType::StoryChoice, {.integer0 = played++ % 13});
            battle.Run(100);
        }
    }
    int32_t played = 0;
};

uint64_t SumOf(std::string_view text) {
    exact::Checksum sum;
    // The cast to uint8_t is needed because char is signed on some platforms, where letters above
    // 127 would add a different number.
    for (const char letter : text) sum.Add(static_cast<uint8_t>(letter));
    return sum.Value();
}

// The first room is destroyed before the others start, which shows that it leaves nothing behind.
TEST(EmptyRoom, PlaysTheSameEverywhere) {
    std::string first;
    {
        Played room;
        room.Play(30);
        first = room.battle.ActionLog();
    }
    Played again;
    Played beside;
    for (int i = 0; i < 30; i++) {
        again.Play(1);
        // One extra round keeps this battle 100 frames ahead, so shared state would mix different
        // moments. Its log is longer and can only start with the first one.
        beside.Play(i == 0 ? 2 : 1);
    }
    EXPECT_TRUE(again.battle.ActionLog() == first);
    EXPECT_TRUE(beside.battle.ActionLog().starts_with(first));
    EXPECT_EQ(SumOf(first), 18004611727428904119u);
}

} // namespace
} // namespace battle
