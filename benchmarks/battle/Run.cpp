// How many times faster than real time the computer plays a level with two bosses.
#include "battle/PlayedRun.h"
#include "benchmarks/Bench.h"

BENCH("battle_run_speed", "x") {
    battle::UseBattleSample();
    battle::PlayedRun run(3, {.heroLevel = 1, .heroes = {3}});
    battle::GameCoreProcessRecorder::DisableLog();
    const double seconds = bench::Fastest(1, [&] { run.PlayBy("AutoHeavy", 900); });
    return battle::GameTime::Time().ToDouble() / seconds;
}
