#include <cstdio>

#include "benchmarks/Bench.h"
#include "framework/event/EventDef.h"
#include "framework/event/EventDispatcher.h"

BENCH("event_10_listeners_ns", "ns") {
    struct Listener : base::Object {
        int total = 0;
        void OnFailed(int32_t id) { total += id; }
    };
    using framework::EventDispatcher;
    const auto listener = base::Make<Listener>();
    for (int i = 0; i < 10; i++)
        EventDispatcher::RegEventListener(framework::EventDef::DpTaskFail,
                                          base::Bind<&Listener::OnFailed>(listener.Get()));
    const size_t allocations = bench::Allocations();
    const double seconds = bench::Fastest(20, [&] {
        for (int32_t i = 0; i < 1000; i++) EventDispatcher::TriggerEvent(framework::EventDef::DpTaskFail, i);
    });
    if (bench::Allocations() != allocations) std::fputs("raising an event allocates\n", stderr);
    return seconds * 1e6;
}
