// A logic frame of a heavy room: 60 monsters that are after a hero. It is to stay under 500 us.
#include "battle/TestRoom.h"
#include "battle/combat/GeneralProperty.h"
#include "benchmarks/Bench.h"

#include <chrono>

namespace {

using namespace battle;

constexpr int Monsters = 60;
constexpr int Frames = 1500;

class HeavyRoom {
public:
    HeavyRoom() {
        GameCoreProcessRecorder::DisableLog();
        room_.battle.client->Stop();
        hero_.EnableBehaviorTree(false);
        for (int32_t i = 0; i < Monsters; i++) room_.Monster(201 + i % 6, {FP(1 + i % 11), FP(8 + i / 11 * 2)});
        room_.creatures->EnableMonsterBehaviors(true);
        room_.battle.Run(30);
    }
    void Step() {
        room_.battle.Run(1);
        hero_.SetCurHP(hero_.BaseProperty()->RealMaxHP(), true);
    }

private:
    TestRoom room_;
    PlayerCreature& hero_ = room_.Hero(1, {6, 3});
};

std::unique_ptr<HeavyRoom> MakeRoom() {
    UseBattleSample();
    return std::make_unique<HeavyRoom>();
}

} // namespace

BENCH("battle_frame_us", "us") {
    const auto room = MakeRoom();
    std::vector<double> frames;
    for (int i = 0; i < Frames; i++) frames.push_back(bench::Fastest(1, [&] { room->Step(); }));
    std::ranges::nth_element(frames, frames.begin() + Frames / 2);
    return frames[Frames / 2] * 1e6;
}
BENCH("battle_frame_allocations", "allocations") {
    const auto room = MakeRoom();
    const size_t before = bench::Allocations();
    for (int i = 0; i < Frames; i++) room->Step();
    return static_cast<double>(bench::Allocations() - before) / Frames;
}
