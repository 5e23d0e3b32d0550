#include "benchmarks/Bench.h"
#include "client/app/LaunchStage.h"
#include "client/support/Client.h"
#include "platform/screen/Screen.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>

namespace {

// Returns the seconds until a condition holds and a frame is drawn. Runs in a new process, so that no font or table is
// already loaded.
template <class F>
double SecondsUntil(F holds) {
    int ends[2];
    double seconds = 0;
    if (pipe(ends) != 0) std::abort();
    if (fork() == 0) {
        std::optional<client::Client> client;
        seconds = bench::Fastest(1, [&] {
            client.emplace();
            do client->application.Step();
            while (!holds());
            platform::Screen::Capture();
        });
        client.reset();
        _exit(write(ends[1], &seconds, sizeof seconds) < 0);
    }
    close(ends[1]);
    if (read(ends[0], &seconds, sizeof seconds) != sizeof seconds) std::abort();
    close(ends[0]);
    wait(nullptr);
    return seconds;
}

BENCH("start_first_frame_ms", "ms") {
    return SecondsUntil([] { return true; }) * 1000;
}

BENCH("start_prepared_ms", "ms") {
    return SecondsUntil([] { return framework::StageManager::Instance().IsCurrentStage<client::LaunchStage>(); }) *
           1000;
}

} // namespace
