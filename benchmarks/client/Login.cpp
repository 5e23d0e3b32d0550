#include "benchmarks/Bench.h"
#include "client/app/Stages.h"
#include "client/session/LaunchEvents.h"
#include "client/support/TestGame.h"
#include "framework/event/EventDispatcher.h"
#include "network/NetworkEvents.h"

#include <ctime>

namespace {

double MainThreadSeconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// Processor time of the main thread from the tap on the login button to the entry stage, so waiting doesn't count.
BENCH("login_work_ms", "ms") {
    using framework::EventDispatcher;
    namespace events = framework::LaunchEventDef;
    client::TestGame game(client::TestAccount::Advanced);
    double start = 0;
    double end = 0;
    const auto tapped = EventDispatcher::Listen(events::LoginPlayer, [&](int) { start = MainThreadSeconds(); });
    const auto entered = EventDispatcher::Listen(events::FinishedIntro, [&](bool) { end = MainThreadSeconds(); });
    game.LogInAgain();
    return (end - start) * 1000;
}

} // namespace
