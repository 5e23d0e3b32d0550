#include "benchmarks/Bench.h"
#include "client/support/Client.h"
#include "client/support/TestGame.h"

namespace {

// An idle frame of the hall with an advanced account, without painting.
BENCH("hall_frame_ms", "ms") {
    client::TestGame game(client::TestAccount::Advanced);
    game.Tap("entryListRight/btnFolding");
    game.Run(2);
    constexpr int Frames = 120;
    const auto runFrames = [&] {
        for (int frame = 0; frame < Frames; frame++) game.Client().application.Step(1.0 / 60);
    };
    return bench::Fastest(3, runFrames) / Frames * 1e3;
}

} // namespace
