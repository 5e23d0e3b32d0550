/*
 * Plays the campaign in forked client processes and kills each with SIGKILL once it has used its
 * share of processor time. The parent keeps the server and a shared-memory Reached, so both
 * outlive every kill. Each new child continues from them and the same storage folder, until one
 * ends by itself.
 */
#include "campaign/Kills.h"

#include "network/SandboxServer.h"

#include <algorithm>
#include <cmath>
#include <csignal>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <random>
#include <stdexcept>

#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace client {

namespace {

constexpr int MostKills = 30;
constexpr int64_t ServerStart = 1'700'000'000;
// Processor time until the kill, so that a busy machine changes nothing. Most kills are early, and some in the login.
constexpr double ShortestLife = 0.2;
constexpr double LongestLife = 5;

// Returns 0 if the clock can't be read, so LetLive doesn't kill on that pass.
double ProcessorSeconds(pid_t process) {
    clockid_t clock{};
    timespec time{};
    if (clock_getcpuclockid(process, &clock) != 0 || clock_gettime(clock, &time) != 0) return 0;
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// Returns the exit code of a process that ended by itself, or -1 if it was killed.
int LetLive(pid_t process, double seconds) {
    int status = 0;
    // The loop goes on after the kill, until waitpid has reaped the child and filled in the
    // status.
    while (waitpid(process, &status, WNOHANG) == 0) {
        if (ProcessorSeconds(process) > seconds) kill(process, SIGKILL);
        usleep(500);
    }
    if (WIFSIGNALED(status) && WTERMSIG(status) != SIGKILL) throw std::runtime_error("The client crashed.");
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

} // namespace

bool PlayWithKills(uint32_t seed, int levels, const std::string& folder, Reached& result) {
    network::SandboxServer server(ServerStart);
    const std::string storage = server.DataFolder() / "device";
    // MAP_SHARED lets the parent and later children see what a child writes; ordinary memory would
    // be copied by fork.
    void* memory = mmap(nullptr, sizeof(Reached), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) throw std::runtime_error("no shared memory");
    Reached& reached = *new (memory) Reached();
    std::mt19937 random(seed);
    int code = -1;
    for (int start = 0; code < 0; start++) {
        const double part = static_cast<double>(random()) / static_cast<double>(std::mt19937::max());
        // Spreads lives evenly on a logarithmic scale: a part of 0.5 gives 0.2 * sqrt(25) = 1
        // second. After 30 starts the limit is practically endless, so the loop can finish.
        const double life = start < MostKills ? ShortestLife * std::pow(LongestLife / ShortestLife, part) : 1e9;
        // Otherwise the child would inherit unwritten output and print it again.
        std::fflush(nullptr);
        const pid_t process = fork();
        if (process < 0) throw std::runtime_error("no process can be started");
        if (process == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            bool isWon = false;
            try {
                Campaign campaign(reached, {.isEnglish = true, .serverUrl = server.Url(), .storage = storage}, folder);
                isWon = campaign.Play(levels);
            } catch (const std::exception& error) {
                reached.faults++;
                std::printf("%s\n", error.what());
            }
            std::fflush(nullptr);
            // Skips the exit handlers and static destructors inherited from the parent.
            _exit(isWon ? 0 : 1);
        }
        code = LetLive(process, life);
    }
    result = reached;
    return code == 0;
}

} // namespace client
