// Navigation agents: direct paths, paths around walls, timeouts, and equal results with all threading modes.
#include "engine/core/ActorManager.h"
#include "engine/core/Transform.h"
#include "engine/movement/Navigator.h"
#include "engine/movement/Rigidbody.h"
#include "engine/navigation/NavigationGraph.h"
#include "engine/navigation/PathWorker.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/GameUtils.h"
#include "engine/shell/Settings.h"

#include <gmock/gmock.h>

#include <thread>

namespace engine {
namespace {

using base::Make;
using base::Ref;
using testing::ElementsAre;
using testing::IsEmpty;
using State = NavigationAgent::State;

// Sends agents across a 16 by 16 grid and checks their paths, states and body positions. AddWall
// puts an obstacle into both the navigation graph and the physics, Put makes a body with an agent,
// and Frame advances navigation by one logic frame. An idle agent drives at once to a destination
// in sight; otherwise one Frame starts the search and the next takes up its result, so such tests
// run at least two. The last test uses a PathWorker alone, without the room.
class Room : public testing::Test {
protected:
    // The bounds reach from -4 to 20 on both axes, 4 units beyond the map on each side.
    void SetUp() override {
        GameTime::SetFPS(30, 60);
        physics_.SetGraphBounds({{8, 8}, {12, 12}});
        map_ = Make<GridMap2D>(16, 16);
        graph_.SetupMap(map_, 0xF0000);
    }
    // One test changes the threading mode, which must not carry over to the next test.
    void TearDown() override { Settings::Release(); }

    void AddWall(int32_t x, int32_t y) {
        graph_.AddFlag(x, y, MapObstacleType::Wall);
        const auto wall = physics_.CreateStatic(Shape::Obb);
        wall->layer = LayerDef::Wall;
        wall->SetWidth(1);
        wall->SetHeight(1);
        wall->SetPosition(map_->CellToWorldSpacePos(x, y));
        wall->enabled = true;
    }
    // bodies_ keeps the bodies in the order of the calls, which the tests rely on when they index
    // it.
    Ref<NavigationAgent> Put(FPVector2 position, FP speed = 3) {
        const auto body = physics_.CreateDynamic(Shape::Circle);
        body->SetRadius(0.3);
        body->SetPosition(position);
        bodies_.push_back(body);
        const auto agent = graph_.CreateAgent(body);
        agent->speed = speed;
        return agent;
    }
    // The wait must come first, because Tick takes up the results of the searches. New requests
    // are handed out last, so inputs between two calls may meet a worker that is still busy.
    void Frame() {
        graph_.WaitForWorkThreadDone();
        graph_.Tick(GameTime::LogicFrameInterval());
        graph_.ExecuteRequests();
    }

    // The context and its scope are declared before the references, because members are
    // initialised in this order and Instance() has to be called inside the scope.
    base::Context battle_;
    const base::Context::Scope scope_{battle_};
    PhysicsGraph& physics_ = PhysicsGraph::Instance();
    NavigationGraph& graph_ = NavigationGraph::Instance();
    Ref<GridMap2D> map_;
    std::vector<Ref<DynamicBody>> bodies_;
};

TEST_F(Room, LetsAnAgentWalkStraightToWhatItSees) {
    const auto agent = Put({1, 1});
    NavigationAgent::Path found;
    agent->onFoundPath = [&](const NavigationAgent::Path& path) { found = path; };
    agent->SetDestination({4, 1});
    EXPECT_EQ(agent->GetState(), State::Driving);
    EXPECT_EQ(agent->RemainingDistance(), 3);
    Frame();
    EXPECT_THAT(found, ElementsAre(FPVector2(1, 1), FPVector2(4, 1)));
    EXPECT_EQ(agent->Velocity(), FPVector2(3, 0));
    EXPECT_GT(bodies_[0]->Heading().x, 0);
    // At 3 units per second and 30 frames per second a step is 0.1, so 3 units take 30 steps, and
    // the arrival shows in frame 31. The count starts at 1 for the Frame above.
    int frames = 1;
    for (; agent->GetState() == State::Driving; frames++) Frame();
    EXPECT_EQ(frames, 31);
    EXPECT_EQ(agent->GetState(), State::Arrived);
    EXPECT_EQ(bodies_[0]->Position(), FPVector2(4, 1));
    EXPECT_EQ(agent->RemainingDistance(), 0);
}

TEST_F(Room, GivesTheSamePathsOnEveryThread) {
    // This wall is open at the top, from y = 12, and the next one at the bottom, below y = 4, so
    // the paths have to wind through both openings.
    for (int32_t y = 0; y < 12; y++) AddWall(5, y);
    for (int32_t y = 4; y < 16; y++) AddWall(10, y);
    std::vector<std::string> results;
    for (const auto mode :
         {PathFindingMode::MainThread, PathFindingMode::SingleWorkThread, PathFindingMode::MultiThreads}) {
        Settings::Instance().PathFindingMode = mode;
        std::vector<Ref<NavigationAgent>> agents;
        for (int32_t i = 0; i < 12; i++) agents.push_back(Put({1.5, i + FP(0.5)}));
        std::string result;
        // Agent i gets its first destination in frame 3 * i and another in frame 40 + i, for
        // example agent 11 in frames 33 and 51.
        for (int32_t frame = 0; frame < 300; frame++) {
            for (size_t i = 0; i < agents.size(); i++) {
                // Inputs arrive between frames, while the worker is busy.
                if (frame == static_cast<int32_t>(i) * 3) agents[i]->SetDestination({14.5, 1.5});
                if (frame == 40 + static_cast<int32_t>(i)) agents[i]->SetDestination({14.5, static_cast<int32_t>(i)});
                if (frame == 60 && i == 3) agents[i]->Stop();
                // The condition on i only makes this happen once in the frame.
                if (frame == 61 && i == 4) graph_.AddFlag(7, 7, MapObstacleType::Pit);
            }
            Frame();
        }
        for (size_t i = 0; i < agents.size(); i++) {
            // bodies_ grows by 12 with each mode, so the last 12 belong to the current agents.
            result += base::Format("{0} {1} {2}\n", agents[i]->GetState(), bodies_[bodies_.size() - 12 + i]->Position(),
                                   agents[i]->GetPath().size());
            graph_.RemoveAgent(agents[i]);
        }
        // Undone so that the next mode starts on the same map.
        graph_.RemoveFlag(7, 7, MapObstacleType::Pit);
        results.push_back(result);
    }
    EXPECT_EQ(results[0], results[1]);
    EXPECT_EQ(results[0], results[2]);
}

TEST_F(Room, SendsAnAgentWhereItWasSentLast) {
    for (int32_t y = 0; y < 12; y++) AddWall(5, y);
    const auto agent = Put({1.5, 1.5});
    agent->SetDestination({8.5, 1.5});
    agent->Stop(); // the first search goes on
    agent->SetDestination({8.5, 6.5});
    // One frame starts the search and the next takes its result. The result for (8.5, 1.5) must
    // not end up as the agent's path.
    Frame();
    Frame();
    ASSERT_EQ(agent->GetState(), State::Driving);
    EXPECT_EQ(agent->GetPath().back(), FPVector2(8.5, 6.5));
}

TEST_F(Room, TellsAnAgentThatThereIsNoWay) {
    for (int32_t y = 0; y < 16; y++) AddWall(5, y);
    const auto agent = Put({1, 1});
    int calls = 0;
    agent->onFoundPath = [&](const NavigationAgent::Path& path) {
        calls++;
        EXPECT_THAT(path, IsEmpty());
    };
    agent->SetDestination({8, 1});
    // (1, 2) is in sight, but the agent stays in FindingPath while the search for (8, 1) is
    // pending. The failure then clears the destination and is told once, with an empty path.
    agent->SetDestination({1, 2});
    EXPECT_EQ(agent->GetState(), State::FindingPath);
    Frame();
    Frame();
    EXPECT_EQ(agent->GetState(), State::Stopped);
    EXPECT_EQ(agent->Destination(), FPVector2());
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(graph_.ComputeDistance({1, 1}, {8, 1}, 0.3, -1), FP::MaxValue);
    EXPECT_EQ(graph_.ComputeDistance({0.5, 0.5}, {2.5, 0.5}, 0.3, -1), 2);
}

TEST_F(Room, LetsAnAgentThatIsHeldBackSkipWayPointsAndAskAgain) {
    for (int32_t y = 0; y < 12; y++) AddWall(5, y);
    const auto agent = Put({3.5, 3.5});
    agent->SetDestination({7.5, 3.5});
    Frame();
    int searches = 0;
    agent->onFoundPath = [&](const NavigationAgent::Path&) { searches++; };
    std::vector<FPVector2> targets;
    // The body is put back after each frame, so the agent makes no progress and after a while aims
    // at the next way point. After four of them it searches again and returns to the first. The
    // first of the two counted results belongs to the search started above.
    for (int frame = 0; frame < 120 && searches < 2; frame++) {
        Frame();
        // GetTargetDir gives the position of a way point here; only changes are recorded.
        if (targets.empty() || targets.back() != agent->GetTargetDir()) targets.push_back(agent->GetTargetDir());
        bodies_[0]->SetPosition({3.5, 3.5});
    }
    EXPECT_EQ(searches, 2);
    EXPECT_THAT(targets, ElementsAre(FPVector2(4.5, 4.5), FPVector2(4.5, 5.5), FPVector2(4.5, 6.5), FPVector2(4.5, 7.5),
                                     FPVector2(4.5, 4.5)));

    // A timeout on the last leg counts as arrival.
    agent->SetDestination({3.5, 4.5});
    // The goal is one unit away and the body is held at its place, yet 30 frames, one second, must
    // be enough for the state to change.
    for (int frame = 0; frame < 30; frame++) {
        Frame();
        bodies_[0]->SetPosition({3.5, 3.5});
    }
    EXPECT_EQ(agent->GetState(), State::Arrived);
}

TEST_F(Room, SurvivesAgentsThatComeAndGoInCallbacks) {
    const auto first = Put({1, 1});
    const auto second = Put({2, 1});
    Ref<NavigationAgent> third;
    first->onFoundPath = [&](const NavigationAgent::Path&) {
        // This runs while the graph is ticking its agents. The second agent is removed before it
        // has moved; the third joins now but moves only in the next frame.
        EXPECT_TRUE(graph_.RemoveAgent(second));
        third = Put({3, 1});
        third->SetDestination({4, 4});
        first->SetDestination({1, 3});
    };
    first->SetDestination({1, 2});
    second->SetDestination({2, 2});
    Frame();
    EXPECT_EQ(bodies_[1]->Position(), FPVector2(2, 1));
    EXPECT_EQ(bodies_[2]->Position(), FPVector2(3, 1));
    EXPECT_FALSE(graph_.RemoveAgent(second));
    // Otherwise the next path would try to remove the second agent again and fail the check in the
    // callback.
    first->onFoundPath = nullptr;
    Frame();
    EXPECT_NE(bodies_[2]->Position(), FPVector2(3, 1));
    EXPECT_EQ(first->Destination(), FPVector2(1, 3));
}

TEST_F(Room, RefusesAMapTooLargeToSearch) {
    // The map is refused before it replaces the current one.
    EXPECT_THROW(graph_.SetupMap(Make<GridMap2D>(300, 20), 0), base::ArgumentOutOfRangeException);
    EXPECT_EQ(graph_.Map(), map_.Get());
    FPVector2 found;
    EXPECT_TRUE(graph_.FindNearestPoint({-1.5, 2.5}, 0.3, -1, found));
    EXPECT_EQ(found, FPVector2(0.5, 4.5));
}

TEST_F(Room, MovesActorsThatHaveANavigator) {
    struct Guard final : Navigator {
        int stops = 0;
        // Counts the calls, to show that destroying the actor stops the navigator once, through
        // the override.
        void Stop() override {
            stops++;
            Navigator::Stop();
        }
    };
    auto& actors = ActorManager::Instance();
    // Expires only when nothing holds the actor any more, which the last line checks.
    base::WeakRef<Actor> watched;
    Ref<NavigationAgent> agent;
    {
        const auto actor = Make<Actor>();
        watched = actor;
        actor->transform->SetPosition({1, 0, 1});
        actor->AddComponent<DynamicRigidbody>()->body->SetRadius(0.3);
        const auto guard = actor->AddComponent<Guard>();
        guard->SetSpeed(3);
        // The height of 9 is dropped: the distance is 3, from x = 1 to 4, and the actor stays on
        // the ground.
        guard->SetDestination(FPVector3(4, 9, 1));
        actors.Tick(0.03333);
        Frame();
        EXPECT_EQ(actor->transform->Position(), FPVector3(FP(1) + FP(3) * GameTime::LogicFrameInterval(), 0, 1));
        // A disabled navigator stands still but keeps its destination, so the distance remains 3
        // minus the one step taken.
        guard->SetEnabled(false);
        Frame();
        EXPECT_EQ(guard->RemainingDistance(), FP(3) - FP(3) * GameTime::LogicFrameInterval());
        agent = guard->Agent().Get();
        actor->DestroySelf();
        EXPECT_EQ(guard->stops, 1);
        EXPECT_EQ(agent->GetState(), State::Stopped);
    }
    // Destroying the actor has already taken the agent out of the graph.
    EXPECT_FALSE(graph_.RemoveAgent(agent));
    actors.Tick(0.03333);
    physics_.Tick(0.03333);
    EXPECT_TRUE(agent->Destination() != FPVector2()); // readable while it is referenced
    agent = nullptr;
    EXPECT_FALSE(watched);
}

TEST(PathWorker, WorksInTheContextOfItsBattleAndWaitsForAsLongAsItTakes) {
    base::Context battle;
    const base::Context::Scope scope(battle);
    PathWorker worker;
    base::Context* context = nullptr;
    for (int i = 0; i < 100; i++) {
        // A plain bool on the stack: Wait must not return before the task is done, and must make
        // the task's writes visible here.
        bool isDone = false;
        worker.Start([&] {
            context = &base::Context::Current();
            // Gives the main thread a chance to be in Wait before the task ends.
            std::this_thread::yield();
            isDone = true;
        });
        worker.Wait();
        ASSERT_TRUE(isDone);
    }
    EXPECT_EQ(context, &battle);
}

} // namespace
} // namespace engine
