// Raises an event with ten listeners.
#include "base/OwnerScope.h"
#include "benchmarks/Bench.h"
#include "client/run/quests/RunQuestEvents.h"
#include "framework/event/EventDispatcher.h"

namespace {

using framework::EventDispatcher;

// Ten subscriptions to the same method, held by scope, so one event leads to ten calls of
// OnFailed.
struct Listeners : base::Object {
    static constexpr int32_t Events = 1000;
    int total = 0;
    base::OwnerScope scope;

    Listeners() {
        for (int i = 0; i < 10; i++)
            scope.Add(EventDispatcher::Listen(framework::EventDef::DpTaskFail, base::Bind<&Listeners::OnFailed>(this)));
    }
    // One Raise adds 10 times 499,500, so an int has room for 429 of them.
    void OnFailed(int32_t id) { total += id; }
    void Raise() {
        for (int32_t i = 0; i < Events; i++) EventDispatcher::TriggerEvent(framework::EventDef::DpTaskFail, i);
    }
};

} // namespace

BENCH("event_10_listeners_ns", "ns") {
    Listeners listeners;
    // The time is per event, for its ten listeners together.
    return bench::Fastest(20, [&] { listeners.Raise(); }) * 1e9 / Listeners::Events;
}

BENCH("event_allocs", "allocations") {
    Listeners listeners;
    // Read after the listeners have subscribed, so their setup isn't counted.
    const size_t before = bench::Allocations();
    listeners.Raise();
    return static_cast<double>(bench::Allocations() - before) / Listeners::Events;
}
