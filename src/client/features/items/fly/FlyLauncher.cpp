/*
 * Runs each flight as a coroutine of its own, so flights can overlap while Clear ends them
 * together. TweenFly places the icons, pops them out in turn, sends them off in the same order and
 * then waits until they have been cleared.
 */
#include "client/features/items/fly/FlyLauncher.h"

#include "platform/time/Random.h"
#include "platform/time/Waits.h"

#include <algorithm>

namespace client {

void FlyLauncher::Launch(Flight flight) {
    flights_.Run(TweenFly(std::move(flight)));
}

void FlyLauncher::Clear() {
    flights_.End();
}

Task<> FlyLauncher::TweenFly(Flight started) {
    const Flight flight = std::move(started); // a parameter would outlive the coroutine's end
    const FlyTiming& timing = flight.Timing;
    for (const auto& icon : flight.Icons) icon->SetStartPos(flight.StartPos);
    for (const auto& icon : flight.Icons) {
        const float x = Random::Range(-timing.OffsetRange, timing.OffsetRange);
        const float y = Random::Range(-timing.OffsetRange, timing.OffsetRange);
        icon->PlayShow({x, y}, timing.ShowTime);
        // The wait also follows the last icon: with 3 icons, Interval 0.1 and MoveDelay 0.5, the
        // first takes off after 0.8 seconds.
        co_await Seconds(timing.Interval);
    }
    co_await Seconds(timing.MoveDelay);
    for (const auto& icon : flight.Icons) {
        Action onReach;
        if (icon == flight.Icons.front()) onReach = flight.OnFirstReach;
        if (icon == flight.Icons.back() && flight.OnLastReach) onReach = flight.OnLastReach;
        if (flight.OnEveryReach)
            onReach = [first = onReach, every = flight.OnEveryReach] {
                every();
                if (first) first();
            };
        icon->FlyToEnd(flight.EndPos, timing.MoveTime, onReach);
        co_await Seconds(timing.FlyInterval);
    }
    // Icons may still be in the air here. The loop below keeps the flight and its callbacks alive
    // until they have landed.
    if (flight.OnAllLaunched) flight.OnAllLaunched();
    while (!std::ranges::all_of(flight.Icons, [](const auto& icon) { return icon->IsCleared(); })) co_await Frames();
}

} // namespace client
