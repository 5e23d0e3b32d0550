#include "benchmarks/Bench.h"
#include "client/analytics/EventTracker.h"
#include "client/support/TestGame.h"

namespace {

// Cost of a large event, including its share of writing the file at the end of the frame.
BENCH("track_event_us", "us") {
    constexpr int Events = 1000;
    client::TestGame game(client::TestAccount::Advanced);
    const double seconds = bench::Fastest(5, [&] {
        for (int i = 0; i < Events; i++)
            client::EventTracker::TrackClearMonster(1, 2, 3, 0, 1001, 0.75f, 42, 3, 4, 5, i, 1);
        game.Run(0.001);
    });
    return seconds / Events * 1e6;
}

} // namespace
