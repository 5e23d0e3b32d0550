#include "benchmarks/Bench.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/support/TestGame.h"

namespace {

// A change of the screen that triggers no guide, while all guides are still pending.
BENCH("guide_trigger_us", "us") {
    client::TestGame game(client::TestAccount::Beginner, {.hasTutorial = true});
    game.ReturnToHall();
    constexpr int Calls = 1000;
    const auto trigger = [] {
        for (int call = 0; call < Calls; call++) client::GuideManager::Trigger(client::GuideOccasion::UIChanged);
    };
    return bench::Fastest(5, trigger) / Calls * 1e6;
}

} // namespace
