// One frame with 1,000 updated objects and 1,000 timers that each run once a second.
#include "benchmarks/Bench.h"
#include "framework/common/UpdateRunner.h"
#include "framework/time/TimeEventController.h"
#include "platform/Application.h"

#include <vector>

namespace {

constexpr int FramesPerSecond = 60;

struct Updated : base::Object, framework::IUpdatable {
    int total = 0;
    void Update() override { total++; }
    void OnSecond() { total++; }
};

// Owns the objects and the timers that call them. The raw pointers stay valid while the vector
// grows, because it moves the references and not the objects.
struct WarmClient {
    platform::Application application;
    std::vector<base::Ref<Updated>> all;
    std::vector<base::Subscription> timers;

    WarmClient() {
        for (int i = 0; i < 1000; i++) {
            Updated* const one = all.emplace_back(base::Make<Updated>());
            framework::UpdateRunner::Instance().AddUpdate(one);
            timers.push_back(framework::TimeEventController::Every(1, base::Bind<&Updated::OnSecond>(one)));
        }
        // Two seconds of frames let the timers run and buffers grow before anything is measured.
        Second();
        Second();
    }
    // Runs before the members are destroyed, so the timers are released while their objects still
    // exist.
    ~WarmClient() { framework::TimeEventController::Release(); }
    void Second() {
        for (int i = 0; i < FramesPerSecond; i++) application.Step(1.0 / FramesPerSecond);
    }
};

} // namespace

// A round lasts a full second so that it includes the timers. The mean frame thus carries 1000 /
// 60, about 17 timer calls.
BENCH("frame_pass_1000_us", "us") {
    WarmClient client;
    return bench::Fastest(20, [&] { client.Second(); }) * 1e6 / FramesPerSecond;
}

BENCH("frame_pass_allocs", "allocations") {
    WarmClient client;
    const size_t before = bench::Allocations();
    client.Second();
    return static_cast<double>(bench::Allocations() - before) / FramesPerSecond;
}
