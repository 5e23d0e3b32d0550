// A benchmark prints one result, `name value unit`. ./bench runs all benchmarks, or those named.
//
//   BENCH("path_64_us", "us") {
//       return bench::Fastest(20, [&] { graph.FindPath(from, to); }) * 1e6;
//   }
#pragma once

#include <algorithm>
#include <chrono>
#include <cstddef>
#include <ctime>

namespace bench {

using Measure = double (*)();
bool Register(const char* name, const char* unit, Measure measure);

// The game's window on a screen of 2560×1440. It has 540×960 on a Full HD screen, and 1080×1920 on a 4K one.
constexpr int WindowWidth = 720;
constexpr int WindowHeight = 1280;

// Returns the seconds that one call takes: the fastest of several rounds, since other processes disturb it least.
template <class F>
double Fastest(int rounds, F&& work) {
    double best = 1e9;
    for (int i = 0; i < rounds; i++) {
        const auto start = std::chrono::steady_clock::now();
        work();
        best = std::min(best, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }
    return best;
}

// Returns the processor seconds of all threads together, so time used by other processes doesn't count.
template <class F>
double OnOneCore(F&& work) {
    const auto now = [] {
        timespec time;
        clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
    };
    const double start = now();
    work();
    return now() - start;
}

// Keeps a result from being optimised away.
template <class T>
void Keep(const T& value) {
    asm volatile("" : : "r,m"(value) : "memory");
}

// Number of heap allocations made by this thread.
size_t Allocations();

} // namespace bench

#define BENCH_JOIN2(a, b) a##b
#define BENCH_JOIN(a, b) BENCH_JOIN2(a, b)
#define BENCH(name, unit) \
    static double BENCH_JOIN(measure, __LINE__)(); \
    [[maybe_unused]] static const bool BENCH_JOIN(registered, __LINE__) = \
        bench::Register(name, unit, &BENCH_JOIN(measure, __LINE__)); \
    static double BENCH_JOIN(measure, __LINE__)()
