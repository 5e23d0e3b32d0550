// Complete runs, as players have them.
#include "battle/PlayedRun.h"
#include "battle/combat/GeneralProperty.h"
#include "benchmarks/Bench.h"

#include <malloc.h>

namespace battle {
namespace {

double HeapInUse() {
    return static_cast<double>(mallinfo2().uordblks);
}

} // namespace

// How many times faster than real time a level with two bosses is simulated. The target is at least 200.
BENCH("battle_speedup", "x") {
    UseBattleSample();
    PlayedRun run(3, {.heroLevel = 1, .heroes = {3}});
    GameCoreProcessRecorder::DisableLog();
    const double seconds = bench::OnOneCore([&] { run.PlayBy("AutoHeavy", 900); });
    return GameTime::Time().ToDouble() / seconds;
}

// Memory growth during two hours of an endless run: average use in the last quarter of an hour compared with the
// second. Only the run's own data should grow: collected relics, and more monsters in a room.
BENCH("battle_memory_growth_percent", "%") {
    constexpr int Quarter = 15 * 60 * 30;
    UseBattleSample();
    PlayedRun run(1, {.heroLevel = 60, .infiniteModeID = 1});
    GameCoreProcessRecorder::DisableLog();
    double sums[8] = {};
    for (int i = 0; i < 8 * Quarter; i++) {
        run.Step();
        run.Hero()->SetCurHP(run.Hero()->BaseProperty()->RealMaxHP(), true); // keeps the hero alive for two hours
        if (i % 30 == 0) sums[i / Quarter] += HeapInUse();
    }
    return (sums[7] / sums[1] - 1) * 100;
}

} // namespace battle
