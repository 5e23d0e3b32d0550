#include "benchmarks/Bench.h"
#include "client/Client.h"
#include "client/app/LaunchStage.h"
#include "platform/screen/Screen.h"

namespace {

// Seconds until something holds, from a program that has just begun.
template <class F>
double SecondsUntil(F holds) {
    return bench::Fastest(3, [&] {
        client::Client client;
        do client.application.Step();
        while (!holds());
        platform::Screen::Capture();
    });
}

BENCH("start_first_frame_ms", "ms") {
    return SecondsUntil([] { return true; }) * 1000;
}

BENCH("start_prepared_ms", "ms") {
    return SecondsUntil([] { return framework::StageManager::Instance().IsCurrentStage<client::LaunchStage>(); }) *
           1000;
}

} // namespace
