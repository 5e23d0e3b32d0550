#include "benchmarks/Bench.h"
#include "client/Client.h"
#include "client/app/LaunchStage.h"
#include "platform/screen/Screen.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>

namespace {

// Seconds until something holds. Each round is a process of its own, which finds no font or table loaded already.
template <class F>
double SecondsUntil(F holds) {
    return bench::Fastest(3, [&] {
        if (fork() == 0) {
            {
                client::Client client;
                do client.application.Step();
                while (!holds());
                platform::Screen::Capture();
            }
            _exit(0);
        }
        int status = 0;
        if (wait(&status) < 0 || status != 0) std::abort();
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
