// One frame for 1,000 objects that are updated and 1,000 timers, of which each runs once a second.
#include "benchmarks/Bench.h"
#include "framework/common/UpdateRunner.h"
#include "framework/time/TimeEventController.h"
#include "platform/Application.h"

#include <cstdio>
#include <vector>

BENCH("frame_pass_1000_us", "us") {
    struct Updated : base::Object, framework::IUpdatable {
        int total = 0;
        void Update() override { total++; }
        void OnSecond() { total++; }
    };
    platform::Application application;
    std::vector<base::Ref<Updated>> all;
    std::vector<base::Subscription> timers;
    for (int i = 0; i < 1000; i++) {
        all.push_back(base::Make<Updated>());
        framework::UpdateRunner::Instance().AddUpdate(all.back());
        timers.push_back(framework::TimeEventController::Every(1, base::Bind<&Updated::OnSecond>(all.back().Get())));
    }
    const auto second = [&] {
        for (int i = 0; i < 60; i++) application.Step(1.0 / 60);
    };
    second();
    const size_t allocations = bench::Allocations();
    const double seconds = bench::Fastest(20, second) / 60;
    if (bench::Allocations() != allocations) std::fputs("a frame allocates\n", stderr);
    return seconds * 1e6;
}
