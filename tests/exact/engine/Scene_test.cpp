// A scene for the whole engine: creatures walk along paths between obstacles, push each other, run, throw and pass
// through gates for thousands of frames. The checksum of all states must be the same with every compiler and
// path-finding mode, and regardless of previous battles.
#include "engine/core/ActorManager.h"
#include "engine/core/Animation.h"
#include "engine/core/Transform.h"
#include "engine/movement/Navigator.h"
#include "engine/movement/PhysicalLinearMovement.h"
#include "engine/movement/Rigidbody.h"
#include "engine/navigation/NavigationGraph.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/GameEnvironment.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/ICreature.h"
#include "engine/shell/Settings.h"

#include <gtest/gtest.h>

#include <optional>

namespace engine {
namespace {

struct Creature final : ICreature {
    int32_t GetMovementEndType() const override { return 0; }
};

// A room with its own context, random numbers and checksum. The constructor builds the room and
// the creatures, Run advances it frame by frame, and what happens is mixed into sum_ in the order
// in which it happens. One changed roll, event or position therefore changes the final number.
class Scene {
public:
    explicit Scene(PathFindingMode mode) {
        Settings::Instance().PathFindingMode = mode;
        GameEnvironment::SetMode(GameMode::Game);
        GameTime::SetFPS(30, 30);
        physics_.SetGraphBounds({{Columns / 2, Rows / 2}, {32, 16}});
        BuildRoom();
        for (int32_t i = 0; i < 40; i++) AddCreature();
        // Leaves the context that the member initializers entered, so that another scene can be
        // built or run next. Run enters it again for its own duration.
        scope_.reset();
    }

    // The sum goes on from call to call and is not reset, so Run(100) twice equals Run(200), and
    // Run(0) just reads it.
    uint64_t Run(int32_t frames) {
        const base::Context::Scope scope(context_);
        for (int32_t frame = 0; frame < frames; frame++) Step();
        return sum_;
    }
    int32_t Events() const { return events_; }

private:
    static constexpr int32_t Columns = 36;
    static constexpr int32_t Rows = 20;

    // Gives 0 to sides - 1; sides must be positive. The seed wraps at 32 bits, and the low 8 bits
    // are dropped because they repeat after short periods in such a generator. The first call
    // turns seed 2024 into 87935527, shifts it to 343498, and so gives 1 for Roll(3): the first
    // obstacle is a parapet.
    int32_t Roll(int32_t sides) {
        seed_ = seed_ * 1664525 + 1013904223;
        return static_cast<int32_t>((seed_ >> 8) % static_cast<uint32_t>(sides));
    }
    // Rolls hundredths of a unit until the place is free of obstacles, so the number of rolls used
    // depends on the map. The flags must be set before the first call. The loop ends because at
    // most 90 of the 720 cells are blocked.
    FPVector2 RollPlace() {
        for (;;) {
            const FP x = Roll(Columns * 100);
            const FP y = Roll(Rows * 100);
            if (map_->IsMoveable({x / 100, y / 100}, -1)) return {x / 100, y / 100};
        }
    }

    // Enters each obstacle twice at the same cell: as a flag of the map for the path search, and
    // as a static box for physics. If the two differed, paths would lead through boxes or around
    // nothing. A cell may be rolled more than once and then gets several boxes.
    void BuildRoom() {
        struct Kind {
            MapObstacleType flag;
            int32_t layer;
            BlockType blockType;
        };
        constexpr Kind kinds[] = {{MapObstacleType::Pit, LayerDef::Pit, BlockType::Pit},
                                  {MapObstacleType::Parapet, LayerDef::Parapet, BlockType::Parapet},
                                  {MapObstacleType::Wall, LayerDef::Wall, BlockType::Wall}};
        for (int32_t i = 0; i < 90; i++) {
            const Kind& kind = kinds[Roll(3)];
            const int32_t x = Roll(Columns);
            const int32_t y = Roll(Rows);
            map_->AddFlag(x, y, kind.flag);
            const auto box = physics_.CreateStatic(Shape::Obb);
            box->SetWidth(1);
            box->SetHeight(1);
            box->SetPosition(map_->CellToWorldSpacePos(x, y));
            box->layer = kind.layer;
            box->blockType = kind.blockType;
            box->enabled = true;
        }
        NavigationGraph::Instance().SetupMap(map_, 0xF0000);
        physics_.CreateBorderWalls(Columns, Rows);
        for (int32_t i = 0; i < 4; i++) {
            const auto gate = physics_.CreateStatic(Shape::Obb);
            gate->SetWidth(3);
            gate->SetHeight(2);
            gate->SetPosition(RollPlace());
            // The second part is fixed at 7, so the vector is never zero and can be normalized,
            // even when the first part, from -10 to 9, is 0.
            gate->SetHeading(FPVector2(Roll(20) - 10, 7).Normalized());
            gate->layer = LayerDef::Portal;
            gate->enabled = true;
            gate->GetCollider()->asTrigger = true;
            gate->GetCollider()->AddEnterEventListener([this](Body* body) { Note(body->ID); });
            // The negative ID makes leaving a gate count differently from entering it.
            gate->GetCollider()->AddLeaveEventListener([this](Body* body) { Note(-body->ID); });
        }
    }

    // Each roll stands in a statement of its own, or is the only one in it, which fixes the order
    // of the rolls for every compiler. Step also calls this to replace a creature.
    void AddCreature() {
        const auto actor = base::Make<Actor>();
        actor->SetLayer(LayerDef::BattleActor);
        actor->transform->SetPosition(ToVector3XZ(RollPlace()));
        DynamicRigidbody* const rigidbody = actor->AddComponent<DynamicRigidbody>();
        // A radius from 0.30 to 0.59, in steps of a hundredth.
        rigidbody->body->SetRadius(FP(30 + Roll(30)) / 100);
        rigidbody->body->mass = 1 + Roll(4);
        rigidbody->body->blockType = BlockType::Creature;
        // The factor 3 here, 7 for hits of a stone and 11 for ray casts let the same body give a
        // different number for each kind of event.
        rigidbody->body->GetCollider()->AddCollideEventListener([this](Body* other) { Note(other->ID * 3); });
        if (Roll(4) == 0) rigidbody->EnableCrossBlock(BlockType::Pit);
        actor->AddComponent<Creature>();
        Navigator* const navigator = actor->AddComponent<Navigator>();
        navigator->SetSpeed(1 + Roll(4));
        navigator->SetMaxAngluarSpeed(360);
        Animator* const animator = actor->AddComponent<Animator>();
        const auto clip = base::Make<Animation>("attack", FP(1.5));
        clip->AddEvent(1, 0.6, [this, one = actor.Get()](const base::Value&) { Throw(*one); });
        animator->player.AddClip(clip);
        creatures_.push_back(actor);
    }

    // Throws a projectile in the direction that the thrower faces, and reports what it hits.
    void Throw(Actor& thrower) {
        const auto stone = base::Make<Actor>();
        stone->transform->SetPosition(thrower.transform->Position());
        auto* const flight = Movement::Get<FixedTimeProjectileMovement>(stone);
        flight->lookForward = true;
        // On landing, collects the battle actors within a radius of 1 and then removes the stone.
        // The callback is set before Go starts the flight.
        flight->onComplete = [this, one = stone.Get()] {
            std::vector<SceneHitResult> hits;
            physics_.CircleTestAll(hits, XZToVector2(one->transform->Position()), 1, 1 << LayerDef::BattleActor);
            for (const SceneHitResult& hit : hits) Note(hit.body->ID * 7);
            one->DestroySelf();
        };
        flight->Go(thrower.transform->Position() + thrower.transform->Forward() * 5, {0.8, 0, 0}, nullptr, {});
    }

    // One roll per creature and frame picks the action: 2 of 90 set a destination, 1 each throws,
    // runs or casts a ray, and 86 do nothing. With 40 creatures over 3000 frames, each single case
    // comes up about 1333 times.
    void Decide(Actor& actor) {
        switch (Roll(90)) {
        case 0:
        case 1: actor.GetComponent<Navigator>()->SetDestination(RollPlace()); break;
        case 2: actor.GetComponent<Animator>()->player.Play("attack"); break;
        case 3: {
            // An earlier run is ended and the navigator stopped before the new movement is
            // fetched, so that they do not go on beside the new run.
            if (auto* const last = actor.GetComponent<PhysicalLinearMovement>().Get()) {
                last->Flush();
                last->Destroy();
            }
            actor.GetComponent<Navigator>()->Stop();
            auto* const run = Movement::Get<PhysicalLinearMovement>(&actor);
            const FPVector3 target = ToVector3XZ(RollPlace());
            // Both rolls are stored first because the order in which the arguments of Go are
            // evaluated is not fixed.
            const int32_t keepsSpeed = Roll(2);
            const int32_t bounces = Roll(2);
            run->Go(target, {keepsSpeed, 0, 0.7}, nullptr, {bounces, 0, 0});
            run->CollisionSolution = static_cast<ActorCollisionSolution>(Roll(4));
            break;
        }
        case 4: {
            SceneHitResult hit;
            const Transform& transform = *actor.transform;
            if (physics_.CircleRaycastNearest(XZToVector2(transform.Position()), 0.4,
                                              XZToVector2(actor.transform->Forward()), 9, hit)) {
                Note(hit.body->ID * 11);
                Add(hit.point);
            }
            break;
        }
        default: break;
        }
    }

    // One frame: decisions, then actors, navigation and physics, then the checksum. The order is
    // part of the expected result, since each stage works on what the one before it left.
    void Step() {
        auto& navigation = NavigationGraph::Instance();
        // Path requests are started near the end of a frame. Waiting here gives the decisions of
        // the next frame the same finished state, however fast the worker threads are.
        navigation.WaitForWorkThreadDone();
        // The frame gets the fixed logic interval rather than measured time, so the speed of the
        // machine has no influence.
        const auto frame = GameTime::BeginTick(GameTime::LogicFrameInterval());
        for (const auto& creature : creatures_) Decide(*creature);
        manager_.Tick(frame.realDelta);
        navigation.Tick(frame.realDelta);
        physics_.Tick(frame.realDelta);
        // Now and then a random creature gives way to a new one, so that removal and late creation
        // are part of the checksum too.
        if (GameTime::FrameCount() % 600 == 0) {
            creatures_[static_cast<size_t>(Roll(static_cast<int32_t>(creatures_.size())))]->DestroySelf();
            std::erase_if(creatures_, [](const auto& one) { return one->WaitingForDestroy(); });
            AddCreature();
        }
        if (frame.shouldUpdateAI) navigation.ExecuteRequests();
        GameTime::EndTick();
        for (const auto& creature : creatures_) {
            // A turn about the vertical axis has only y and w parts, so these two describe the
            // heading.
            const FPQuaternion& rotation = creature->transform->Rotation();
            Add(XZToVector2(creature->transform->Position()));
            Add({rotation.y, rotation.w});
        }
    }

    // The step of 64-bit FNV-1a, but with a whole number at a time instead of a byte. The product
    // wraps, and the order of the numbers matters.
    void Mix(int64_t number) { sum_ = (sum_ ^ static_cast<uint64_t>(number)) * 1099511628211; }
    // Takes the raw fixed-point values, so even a difference in the last bit shows.
    void Add(FPVector2 vector) {
        Mix(vector.x.raw);
        Mix(vector.y.raw);
    }
    void Note(int64_t event) {
        events_++;
        Mix(event);
    }

    base::Context context_;
    // Members are initialized in the order of declaration. The scope must come after context_ and
    // before the references below, so that Instance() is called inside this scene's context.
    std::optional<base::Context::Scope> scope_{context_};
    PhysicsGraph& physics_ = PhysicsGraph::Instance();
    NavigationGraph& navigation_ = NavigationGraph::Instance();
    ActorManager& manager_ = ActorManager::Instance();
    base::Ref<GridMap2D> map_ = base::Make<GridMap2D>(Columns, Rows);
    std::vector<base::Ref<Actor>> creatures_;
    uint32_t seed_ = 2024;
    uint64_t sum_ = 14695981039346656037u;
    int32_t events_ = 0;
};

TEST(Scene, HasTheSameStatesEverywhere) {
    for (const auto mode :
         {PathFindingMode::SingleWorkThread, PathFindingMode::MainThread, PathFindingMode::MultiThreads}) {
        Scene scene(mode);
        EXPECT_EQ(scene.Run(3000), 15416115706308709148u) << base::EnumName(mode);
        // A room in which nothing meets would also give a constant sum; the count of events shows
        // that creatures do collide, hit and pass gates.
        EXPECT_GT(scene.Events(), 1000);
    }
}

// Two scenes take turns frame by frame, the other one 100 frames ahead. Both end at 400 frames,
// 300 + 100 and 100 + 300, and must have the same sum. State shared between them would make the
// sums differ.
TEST(Scene, KnowsNothingOfAnotherOneBesideIt) {
    Scene one(PathFindingMode::SingleWorkThread);
    Scene other(PathFindingMode::SingleWorkThread);
    other.Run(100);
    for (int32_t frame = 0; frame < 300; frame++) {
        one.Run(1);
        other.Run(1);
    }
    EXPECT_EQ(one.Run(100), other.Run(0));
}

} // namespace
} // namespace engine
