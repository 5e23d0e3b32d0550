#include "benchmarks/Bench.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/support/Client.h"
#include "client/support/TestGame.h"

namespace {

// Cost of a claimed reward in the hall: updating the entries and red dots of all sample activities, without the frame
// itself.
BENCH("activity_update_ms", "ms") {
    client::TestGame game(client::TestAccount::Advanced);
    game.Run(2);
    const auto frame = [&] { game.Client().application.Step(1.0 / 60); };
    const double idle = bench::Fastest(60, frame);
    const double updated = bench::Fastest(60, [&] {
        client::LocalActivityController::Instance().OnUpdatedActivity();
        frame();
    });
    return (updated - idle) * 1e3;
}

} // namespace
