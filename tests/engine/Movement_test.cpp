// Movement: rigid bodies, linear and ballistic flights, and animation events.
#include "engine/movement/Movement.h"
#include "engine/core/ActorManager.h"
#include "engine/core/Animation.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"
#include "engine/physics/PhysicsGraph.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// Runs components on one actor through ticks of ActorManager or PhysicsGraph and compares where
// the actor ends up and what its callbacks reported. The fixture's members are initialised in the
// order of declaration, so the context scope is open before the singletons are fetched and the
// actor is made. Callbacks append to the shared string told, and std::exchange reads and empties
// it between steps. AnimationTest builds on the same actor and adds an animator, whose player then
// advances with the manager's ticks.
struct MovementTest : testing::Test {
    base::Context context;
    base::Context::Scope scope{context};
    PhysicsGraph& physics = PhysicsGraph::Instance();
    ActorManager& manager = ActorManager::Instance();
    base::Ref<Actor> actor = base::Make<Actor>();
    Transform& transform = *actor->transform;
    std::string told;

    static bool IsNear(const FPVector3& a, const FPVector3& b) { return Distance(a, b) < 1e-7; }
    // The default of 1/8 second is a binary fraction, so 8 frames add up to exactly one second and
    // many results can be compared without a tolerance.
    void Tick(int frames, FP deltaTime = 0.125) {
        for (; frames > 0; frames--) manager.Tick(deltaTime);
    }
};

TEST_F(MovementTest, RigidbodyAndTransformFollowEachOther) {
    transform.SetPosition({3, 0, 4});
    actor->SetLayer(11);
    // Position and layer are set before the component exists, so the checks below show that adding
    // it copies the actor's state into the body. World x and z become the body's x and y.
    DynamicRigidbody* const rigidbody = actor->AddComponent<DynamicRigidbody>();
    Body& body = *rigidbody->body;
    EXPECT_EQ(body.Position(), FPVector2(3, 4));
    EXPECT_EQ(body.Heading(), FPVector2(0, 1));
    EXPECT_EQ(body.layer, 11);
    EXPECT_EQ(body.userdata, actor);
    EXPECT_TRUE(body.enabled);

    transform.onPositionClear.Add([&] { told += "clear "; });
    transform.onPositionChanged.Add([&] { told += "moved "; });
    transform.SetPosition({5, 0, 6}, true);
    EXPECT_EQ(std::exchange(told, {}), "moved ");
    EXPECT_EQ(body.Position(), FPVector2(5, 6));
    transform.SetPosition({5, 2, 7}, true); // resets the height to 0, which is a jump
    EXPECT_EQ(transform.Position(), FPVector3(5, 0, 7));
    EXPECT_EQ(std::exchange(told, {}), "clear moved moved ");
    // The ground position (5, 7) is unchanged this time, and the height of 2 is kept.
    transform.SetPosition({5, 2, 7}, true);
    EXPECT_EQ(transform.Position(), FPVector3(5, 2, 7));

    transform.SetPosition({5, 0, 7});
    told.clear();
    // 8 units per second for 1/8 second is one unit along x. The transform follows with a smooth
    // move, so no clear is told.
    rigidbody->SetVelocity({8, 0});
    physics.Tick(0.125);
    EXPECT_EQ(transform.Position(), FPVector3(6, 0, 7));
    EXPECT_EQ(told, "moved ");
    body.SetHeading({1, 0});
    EXPECT_EQ(transform.Forward(), FPVector3(1, 0, 0));
    actor->SetActive(false);
    EXPECT_FALSE(body.enabled);

    actor->DestroyComponent(rigidbody);
    body.SetPosition({0, 0});
    EXPECT_EQ(transform.Position(), FPVector3(6, 0, 7));
}

TEST_F(MovementTest, CrossingsAreCounted) {
    Rigidbody* const rigidbody = actor->AddComponent<DynamicRigidbody>();
    rigidbody->body->SetPushFlag(BlockType::Creature, Bit::One);
    EXPECT_FALSE(rigidbody->IsCrossBlockEnabled(BlockType::Creature)); // not enabled through the rigidbody
    // Two enables need two disables; the surplus disable at the end leaves the block type off.
    rigidbody->EnableCrossBlock(BlockType::Pit);
    rigidbody->EnableCrossBlock(BlockType::Pit);
    rigidbody->DisableCrossBlock(BlockType::Pit);
    EXPECT_TRUE(rigidbody->IsCrossBlockEnabled(BlockType::Pit));
    rigidbody->DisableCrossBlock(BlockType::Pit);
    rigidbody->DisableCrossBlock(BlockType::Pit);
    EXPECT_FALSE(rigidbody->IsCrossBlockEnabled(BlockType::Pit));
}

TEST_F(MovementTest, LinearMovementGathersSpeedUntilItIsDestroyed) {
    auto* const flight = Movement::Get<LinearMovement>(actor);
    EXPECT_EQ(Movement::Get<LinearMovement>(actor), flight);
    flight->SetAccelerationSpeed(1);
    flight->lookForward = true;
    // The speed grows before the step is taken: 2 + 1 * 0.125 = 2.125, and the step is 2.125 *
    // 0.125 = 0.265625.
    flight->Go({2, 0, 0}, {}, nullptr, {});
    Tick(1);
    EXPECT_EQ(flight->Velocity(), FPVector3(2.125, 0, 0));
    EXPECT_EQ(transform.Position(), FPVector3(0.265625, 0, 0));
    EXPECT_EQ(transform.Forward(), FPVector3(1, 0, 0));
    // The next step is 0.265625 again, now along z; the speed is then 2.125, not 2.25.
    EXPECT_TRUE(flight->Reflect({0, 0, 2}));
    Tick(1);
    EXPECT_EQ(flight->Velocity(), FPVector3(0, 0, 2.125));
    flight->Destroy();
    Tick(1);
    EXPECT_EQ(transform.Position(), FPVector3(0.265625, 0, 0.265625));
}

TEST_F(MovementTest, ProjectilesLandWhereAndWhenTheyShould) {
    struct Case {
        FPVector3 start, landing, arguments;
        FP speed;
        int frames; // of 1/8 second each
        FPVector3 launch, end;
    };
    // One second to x = 10 needs 10 along x and half of gravity's 9.8 upwards. A simulation speed
    // of 2 halves the frames but not the launch velocity. In the third case gravity 10 and a
    // launch of 10 upwards give a peak of 10 * 10 / 20 = 5 and a flight of 2 s. The last flight
    // ends on the ground, not at the landing height of 9: with gravity 2, 3 + 2 * 3 - 3 * 3 = 0.
    const Case cases[] = {
        {{0, 0, 0}, {10, 0, 0}, {1, 0, 0}, 1, 8, {10, 4.900000095, 0}, {10, 0, 0}},
        {{0, 0, 0}, {10, 0, 0}, {1, 0, 0}, 2, 4, {10, 4.900000095, 0}, {10, 0, 0}},
        {{0, 0, 0}, {4, 0, 8}, {5, -10, 1}, 1, 16, {2, 10, 4}, {4, 0, 8}},
        {{0, 3, 0}, {3, 9, 0}, {3, 1, 0}, 1, 24, {1, 2, 0}, {3, 0, 0}}, // 1 s up, 2 s down to the ground
    };
    for (const Case& one : cases) {
        auto* const flight = Movement::Get<FixedTimeProjectileMovement>(actor); // resets its timer
        transform.SetPosition(one.start);
        flight->simulationSpeed = one.speed;
        flight->onUpdate = [&] { told += "u"; };
        // The place is checked inside the callback, so the actor must already be at its end when
        // completion is told.
        flight->onComplete = [&] {
            told += "c";
            EXPECT_PRED2(IsNear, transform.Position(), one.end);
        };
        flight->Go(one.landing, one.arguments, nullptr, {});
        EXPECT_PRED2(IsNear, flight->Velocity(), one.launch);
        // Two frames more than the flight needs, to catch callbacks after the landing. The landing
        // frame tells only c, so 8 frames give seven times u and one c.
        Tick(one.frames + 2);
        EXPECT_EQ(std::exchange(told, {}), std::string(static_cast<size_t>(one.frames - 1), 'u') + "c");
    }
    auto* const last = Movement::Get<FixedTimeProjectileMovement>(actor);
    EXPECT_FALSE(last->Reflect({1, 0, 0}));
    last->autoDestroy = true;
    // The callback of the last case expects a landing at (3, 0, 0), but this flight goes to the
    // origin.
    last->onComplete = nullptr;
    last->Go({}, {1, 0, 0}, nullptr, {});
    // 8 frames of flight and one more, after which the component has removed itself.
    Tick(9);
    EXPECT_EQ(actor->GetComponent<Movement>(), nullptr);
}

struct AnimationTest : MovementTest {
    AnimationPlayer& player = actor->AddComponent<Animator>()->player;

    // Makes a clip of length 1 whose events append their key to told. The text travels as the
    // event's parameter, so the test also covers that the parameter reaches the callback.
    base::Ref<Animation> AddClip(const char* name, std::initializer_list<std::pair<int, FP>> events) {
        auto clip = base::Make<Animation>(name, 1);
        for (const auto& [key, time] : events)
            clip->AddEvent(
                key, time, [this](const base::Value& param) { told += param.Unbox<std::string>(); },
                std::to_string(key));
        player.AddClip(clip);
        return clip;
    }
};

TEST_F(AnimationTest, FiresEachEventInTheTickThatReachesIt) {
    AddClip("hit", {{1, 0.3}, {2, 0.6}, {2, 0.6}});
    EXPECT_THROW(AddClip("hit", {}), base::ArgumentException);
    // Ticks of 0.25 at speed 1 reach 0.25, 0.5, 0.75 and 1, so 0.3 fires in the second and 0.6 in
    // the third. At speed 2 they reach 0.5 and 1. The event added twice with key 2 and time 0.6
    // fires once.
    const std::pair<FP, std::vector<std::string>> runs[] = {{1, {"", "1", "2", ""}}, {2, {"1", "2"}}};
    for (const auto& [speed, ticks] : runs) {
        player.speed = speed;
        player.Play("hit");
        for (const std::string& fired : ticks) {
            EXPECT_TRUE(player.IsPlaying("hit"));
            Tick(1, 0.25);
            EXPECT_EQ(std::exchange(told, {}), fired);
        }
        EXPECT_FALSE(player.IsPlaying());
    }
    player.speed = 1;
    player.Play("hit");
    Tick(1, 0.25);
    // Flushing fires the events up to the given time early, without moving the timeline; the ticks
    // that follow must not fire them again.
    player.FlushEvent(0.5);
    EXPECT_EQ(player.LocalTimeline(), 0.25);
    player.FlushEvent(5);
    Tick(3, 0.25);
    EXPECT_EQ(std::exchange(told, {}), "12");
    player.Play("hit");
    Tick(2, 0.25);
    // Asking for a name without a clip ends the current one at 0.5, so its event at 0.6 isn't
    // fired.
    player.Play("none");
    Tick(2, 0.25);
    EXPECT_EQ(told, "1");
}

TEST_F(AnimationTest, EventsMayChangeWhatPlays) {
    const auto first = AddClip("first", {});
    AddClip("second", {{7, 0}});
    first->AddEvent(1, 0.1, [&](const base::Value&) {
        told += "1";
        // Switching clips inside an event drops the old clip's next event, even though it is due
        // at the same time. The new clip's event at time 0 waits for the next tick.
        player.Play("second");
    });
    first->AddEvent(2, 0.1, [&](const base::Value&) { told += "2"; });
    player.Play("first");
    Tick(1);
    EXPECT_EQ(told, "1");
    Tick(1);
    EXPECT_EQ(std::exchange(told, {}), "17");

    const auto last = AddClip("last", {});
    last->AddEvent(1, 0, [&](const base::Value&) { player.ClearEvents(); });
    last->AddEvent(2, 1.5, nullptr); // after the end of the clip
    EXPECT_EQ(last->EventMaxLength(), 1.5);
    player.Play("last");
    // 2.5 seconds, past the clip's end at 1 and past the late event at 1.5.
    Tick(20);
    EXPECT_FALSE(player.IsPlaying());
}

} // namespace
} // namespace engine
