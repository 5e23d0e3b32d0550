// One logic frame of the engine, compared with the same scene in Box2D: 60 bodies moving between 300 boxes.
#include "benchmarks/Bench.h"
#include "engine/core/ActorManager.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/GameTime.h"

#include <box2d/box2d.h>

#include <vector>

namespace {

using engine::FP;
using engine::FPVector2;

constexpr int Length = 40;
constexpr int Width = 30;
constexpr int Boxes = 300;
constexpr int Movers = 60;
constexpr int FramesPerSecond = 30;
constexpr int Frames = 1500;

// The cells with boxes, the start positions of the movers, and their directions in each second.
struct Scene {
    std::vector<int> boxes;
    std::vector<int> movers;
    unsigned state = 12345;

    Scene() {
        std::vector<bool> taken(Length * Width);
        // Draws cells until all are placed and skips those already taken, so nothing starts on top
        // of something else. The first 300 become boxes, the next 60 movers. With 360 of 1200
        // cells used, a free one is found quickly.
        while (movers.size() < Movers) {
            const int cell = Next(Length * Width);
            if (taken[static_cast<size_t>(cell)]) continue;
            taken[static_cast<size_t>(cell)] = true;
            (boxes.size() < Boxes ? boxes : movers).push_back(cell);
        }
    }
    // Returns a number from 0 to limit - 1. The low 8 bits are dropped because they repeat after
    // short periods in such a generator. Both engines' scenes start from the same state and draw
    // in the same order, so they get the same layout and the same directions.
    int Next(int limit) {
        state = state * 1664525 + 1013904223;
        return static_cast<int>((state >> 8) % static_cast<unsigned>(limit));
    }
};

// The mean of all frames, so that frames with many collisions count too.
template <class Steer, class Step>
double MeanFrame(Steer&& steer, Step&& step) {
    double seconds = 0;
    for (int frame = 0; frame < Frames; frame++) {
        // Steers 50 times in the 1500 frames, outside the timed step.
        if (frame % FramesPerSecond == 0) steer();
        seconds += bench::Fastest(1, step);
    }
    return seconds / Frames;
}

struct OurScene {
    base::Context context;
    // Declared before the members that call Instance(), so the scope is entered before they are
    // initialized and left after the later members are gone.
    base::Context::Scope scope{context};
    Scene scene;
    engine::PhysicsGraph& physics = engine::PhysicsGraph::Instance();
    engine::ActorManager& actors = engine::ActorManager::Instance();
    std::vector<engine::DynamicRigidbody*> movers;

    OurScene() {
        physics.SetGraphBounds({{Length / 2, Width / 2}, {32, 32}});
        for (const int cell : scene.boxes) {
            const auto box = physics.CreateStatic(engine::Shape::Obb);
            box->SetWidth(1);
            box->SetHeight(1);
            box->SetPosition(Place(cell));
            box->enabled = true;
        }
        physics.CreateBorderWalls(Length, Width);
        for (const int cell : scene.movers) {
            const auto actor = base::Make<engine::Actor>();
            actor->transform->SetPosition(engine::ToVector3XZ(Place(cell)));
            movers.push_back(actor->AddComponent<engine::DynamicRigidbody>());
            // A radius of 0.4 leaves 0.1 to the edge of the cell, so no mover touches a box at the
            // start.
            movers.back()->body->SetRadius(0.4);
        }
    }
    // Returns the middle of a cell, with cells numbered row by row: cell 85 is column 5 of row 2,
    // which gives (5.5, 2.5).
    static FPVector2 Place(int cell) { return {cell % Length + FP(0.5), cell / Length + FP(0.5)}; }

    void Steer() {
        for (auto* const mover : movers) {
            // Sine and cosine of the same angle give a vector of length 1, so each mover has speed
            // 3 whatever its direction.
            const base::SinCos direction = base::SinCosDegrees(scene.Next(360));
            mover->SetVelocity({direction.sin * 3, direction.cos * 3});
        }
    }
    // The actors tick before the physics, within one BeginTick and EndTick. The bookkeeping of
    // GameTime is part of the measured step.
    void Step() {
        const auto frame = engine::GameTime::BeginTick(FP(1) / FramesPerSecond);
        actors.Tick(frame.realDelta);
        physics.Tick(frame.realDelta);
        engine::GameTime::EndTick();
    }
    double Run() {
        return MeanFrame([&] { Steer(); }, [&] { Step(); });
    }
};

// Rebuilds the same scene for Box2D. Sizes, speeds, the frame length and the order of random draws
// must match OurScene, or the ratio between the two would mean nothing.
struct Box2DScene {
    Scene scene;
    // No gravity, because the bodies move in a horizontal plane.
    b2World world{b2Vec2(0, 0)};
    std::vector<b2Body*> movers;

    Box2DScene() {
        // Box2D takes half sizes, so these are boxes of 1 by 1.
        for (const int cell : scene.boxes) AddBox(Place(cell), 0.5f, 0.5f);
        // The border walls lie outside the field with their inner faces on its edge: -0.5 + 0.5 =
        // 0 and 30.5 - 0.5 = 30. Their half length is the full side, so they overlap at the
        // corners and leave no gap.
        AddBox({Length / 2, -0.5f}, Length, 0.5f);
        AddBox({Length / 2, Width + 0.5f}, Length, 0.5f);
        AddBox({-0.5f, Width / 2}, 0.5f, Width);
        AddBox({Length + 0.5f, Width / 2}, 0.5f, Width);
        for (const int cell : scene.movers) {
            b2BodyDef definition;
            definition.type = b2_dynamicBody;
            definition.fixedRotation = true;
            definition.position = Place(cell);
            b2Body* const body = world.CreateBody(&definition);
            b2CircleShape circle;
            circle.m_radius = 0.4f;
            b2FixtureDef fixture;
            fixture.shape = &circle;
            fixture.density = 1;
            // Box2D multiplies the friction of both shapes under a root, so zero here lets movers
            // slide along walls and along each other.
            fixture.friction = 0;
            body->CreateFixture(&fixture);
            movers.push_back(body);
        }
    }
    static b2Vec2 Place(int cell) {
        return {static_cast<float>(cell % Length) + 0.5f, static_cast<float>(cell / Length) + 0.5f};
    }
    // A body definition is static unless told otherwise, so the density of 0 doesn't matter. Box2D
    // copies the shape, which is why a local one will do.
    void AddBox(b2Vec2 position, float halfWidth, float halfHeight) {
        b2BodyDef definition;
        definition.position = position;
        b2PolygonShape shape;
        shape.SetAsBox(halfWidth, halfHeight);
        world.CreateBody(&definition)->CreateFixture(&shape, 0);
    }

    void Steer() {
        for (b2Body* const mover : movers) {
            const base::SinCos direction = base::SinCosDegrees(scene.Next(360));
            mover->SetLinearVelocity({direction.sin.ToFloat() * 3, direction.cos.ToFloat() * 3});
        }
    }
    double Run() {
        // Same frame length as in OurScene, with 8 velocity and 3 position iterations.
        return MeanFrame([&] { Steer(); }, [&] { world.Step(1.0f / FramesPerSecond, 8, 3); });
    }
};

// Does next to nothing, so that the cost of reaching the components dominates the measurement.
struct Idle final : engine::Component {
    FP time;
    void OnTick(FP deltaTime) override { time += deltaTime; }
};

// Runs both alternately several times, so that other load on the machine affects both.
struct Comparison {
    double ours = 1e9;
    double box2d = 1e9;

    Comparison() {
        for (int run = 0; run < 8; run++) {
            // Each scene is a temporary that is built for one run and destroyed before the other
            // engine's scene is created.
            ours = std::min(ours, OurScene().Run());
            box2d = std::min(box2d, Box2DScene().Run());
        }
    }
};

} // namespace

BENCH("engine_tick_us", "us") {
    return Comparison().ours * 1e6;
}
BENCH("engine_tick_vs_box2d", "ratio") {
    const Comparison times;
    // Below 1 means that our engine needs less time than Box2D.
    return times.ours / times.box2d;
}

// Measured after warm-up: a body has visited every cell, and crowds have formed in several places.
BENCH("engine_tick_allocs", "allocations") {
    OurScene scene;
    engine::Body& visitor = *scene.movers[0]->body;
    const FPVector2 home = visitor.Position();
    // Moves in steps of half a cell, 80 per row and 60 rows, which makes 4800: the last step,
    // 4799, lands on (39.5, 29.5).
    for (int cell = 0; cell < Length * Width * 4; cell++)
        visitor.SetPosition(FPVector2(cell % (Length * 2), cell / (Length * 2)) * 0.5);
    visitor.SetPosition(home);
    // A whole run before counting, so that buffers that grow with use have already grown.
    scene.Run();
    const size_t before = bench::Allocations();
    for (int frame = 0; frame < Frames; frame++) {
        if (frame % FramesPerSecond == 0) scene.Steer();
        scene.Step();
    }
    return static_cast<double>(bench::Allocations() - before) / Frames;
}

BENCH("actor_tick_5000_us", "us") {
    base::Context context;
    const base::Context::Scope scope(context);
    for (int i = 0; i < 1000; i++) {
        const auto actor = base::Make<engine::Actor>();
        // 1000 actors with five components each make the 5000.
        for (int j = 0; j < 5; j++) actor->AddComponent<Idle>();
    }
    auto& actors = engine::ActorManager::Instance();
    return bench::Fastest(200, [&] { actors.Tick(0.03); }) * 1e6;
}

// Each number gives a class of its own, so that an actor can hold many components of different
// types.
template <int N>
struct Part : engine::Component {};

// Gets the last of a dozen components, by its class and by a base class.
BENCH("get_component_ns", "ns") {
    base::Context context;
    const base::Context::Scope scope(context);
    const auto actor = base::Make<engine::Actor>();
    // Unpacks the numbers 0 to 9 to add Part<0> to Part<9>, all before the body that is looked up.
    [&]<int... N>(std::integer_sequence<int, N...>) {
        (actor->AddComponent<Part<N>>(), ...);
    }
    (std::make_integer_sequence<int, 10>());
    actor->AddComponent<engine::DynamicRigidbody>();
    engine::ActorManager::Instance().Tick(0);
    return bench::Fastest(200,
                          [&] {
                              // Two lookups in each of 1000 iterations, hence the division by
                              // 2000.
                              for (int i = 0; i < 1000; i++) {
                                  bench::Keep(actor->GetComponent<engine::DynamicRigidbody>().Get());
                                  bench::Keep(actor->GetComponent<engine::Rigidbody>().Get());
                              }
                          }) *
           1e9 / 2000;
}
