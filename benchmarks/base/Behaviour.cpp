#include "base/behaviour/Workspace.h"
#include "benchmarks/Bench.h"

namespace {

using namespace base;
using namespace base::behaviour;

class Fighter : public Agent {
public:
    FP life = 1;
    FP distance = 10;
    bool HasFlag(const std::string& flag, int32_t count) const { return flag.size() < static_cast<size_t>(count); }
    BEHAVIOUR_AGENT(Fighter, Agent, life, distance, HasFlag)
};

struct Move : NodeOn<Fighter> {
    FP Speed = 1;
    FP Distance;
    BEHAVIOUR_NODE(Move, Speed, Distance)
    Status Update() override {
        agent->distance -= Speed;
        return agent->distance < Distance ? Status::Success : Status::Running;
    }
};

struct Hit : NodeOn<Fighter> {
    int32_t SkillID = 0;
    std::string Animation;
    BEHAVIOUR_NODE(Hit, SkillID, Animation)
    Status Update() override {
        agent->life -= FP::Epsilon;
        if (agent->life < 0) agent->life = 1;
        agent->distance = 10;
        return true;
    }
};

struct Source : FileManager {
    std::optional<std::string> FileOpen(const std::string&, std::string_view) override {
        return R"(
Selector
    Sequence
        If life < 0.1
        If HasFlag("desperate", 2)
        Hit SkillID=7 Animation=last_stand
    Sequence
        If HasFlag("controlled", 1)
        Wait Seconds=1
    Sequence
        If distance > 2
        Move Speed=1.5 Distance=2
        Loop Count=2
            Sequence
                If HasFlag("ready", 9)
                Hit SkillID=3 Animation=swing
        Wait Seconds=0.2
    Sequence
        RandomChild
            Hit SkillID=4 Animation=kick
            Hit SkillID=5 Animation="jump and strike"
        Wait Seconds=0.1
)";
    }
};

} // namespace

BENCH("trees_200_ms", "ms") {
    Context battle;
    const Context::Scope scope(battle);
    FileManager::Install(std::make_shared<Source>());
    Workspace& trees = Workspace::Current();
    trees.Register<Move, Hit>();
    FP now = 0;
    trees.Clock = [&now] { return now; };
    trees.Random = [](int32_t count) { return count / 2; };
    std::vector<Ref<Fighter>> fighters;
    for (int i = 0; i < 200; i++) {
        const auto& fighter = fighters.emplace_back(Make<Fighter>());
        fighter->Load("fighter");
        fighter->SetCurrent("fighter");
    }
    // Two hundred steps go through every part of the trees.
    constexpr int steps = 200;
    const double seconds = bench::Fastest(20, [&] {
        for (int i = 0; i < steps; i++) {
            now += FP(0.0666);
            trees.Update();
        }
    });
    FileManager::Install(nullptr);
    return seconds * 1000 / steps;
}
