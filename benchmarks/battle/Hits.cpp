// Time that 200 skills with an active collider take to search for targets among 60 creatures, in one frame. The target
// is 0.2 ms.
#include "battle/TestRoom.h"
#include "battle/config/DisplayConfig.h"
#include "benchmarks/Bench.h"
#include "engine/core/ActorManager.h"

namespace {

using namespace battle;

constexpr int Creatures = 60;
constexpr int Colliders = 200;

// Long-lived effects that hit creatures on contact; half of them fly.
void DefineEffects() {
    const std::string frames =
        R"("frames": [{"times": [0, 900], "triggers": [{"type": "BeginDamageDetection",
            "param": "{\"shape\": \"Fan\", \"size_x\": 0.6}"}, {"type": "EndDamageDetection"}]}])";
    const std::string common =
        R"("displayID": 900, "duration": 900, "power": 0.001, "moveCollisionCount": 999999, "crossNum": 999999, "moveCross": -1, )" +
        frames;
    BattleTables tables = SampleTables();
    tables.displays.push_back(DisplayConfig::emptyEffect);
    tables.displays.back().id = 900;
    for (SkillData& effect :
         FromJson<std::vector<SkillData>>(R"([{"id": 900, )" + common + R"(}, {"id": 901, "motionType": "Curve",
                 "velocity": {"x": 360, "y": 0, "z": 3}, )" +
                                          common + "}]"))
        tables.effects.push_back(std::move(effect));
    ConfigManager::Instance().SetConfigs(std::move(tables));
}

double Measure() {
    UseBattleSample();
    DefineEffects();
    TestRoom room;
    GameCoreProcessRecorder::DisableLog();
    room.battle.client->Stop();
    for (int32_t i = 0; i < Creatures; i++) room.Monster(211, {FP(1 + i % 11), FP(3 + i / 11 * 3)});
    PlayerCreature& hero = room.Hero(1, {6, 1});
    BattleSettings::Instance().IsCreatureBehaviorsEnabled = false;
    room.battle.Run(60);
    const Maybe<SkillSubSystem> skills = GameSystemManager::Get<SkillSubSystem>();
    for (int32_t i = 0; i < Colliders; i++) {
        const Ref<SkillArgument> argument = Make<SkillArgument>();
        argument->parentPose = Transform::Identity();
        argument->startOffset = FPVector3(0.5 + i % 12, 0, 2 + i / 12 * 1.2);
        skills->UseSkill(900 + i % 2, SkillGroupType::Effect, &hero, argument);
    }
    room.battle.Run(10); // the first hits
    std::vector<double> frames;
    for (int i = 0; i < 200; i++) {
        // Move everything, so that cached search results can't be reused.
        const FP deltaTime = GameTime::BeginTick(GameTime::LogicFrameInterval()).realDelta;
        ActorManager::Instance().Tick(deltaTime);
        PhysicsGraph::Instance().Tick(deltaTime);
        frames.push_back(bench::Fastest(1, [&] { skills->OnTick(deltaTime); }));
        GameTime::EndTick();
    }
    std::ranges::nth_element(frames, frames.begin() + 100);
    return frames[100] * 1e3;
}

} // namespace

BENCH("battle_hits_ms", "ms") {
    return Measure();
}
