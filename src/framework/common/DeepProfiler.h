// Measures nested, named sections of code. When a thread's outermost section ends, it logs a report: the tree of
// sections and the most expensive labels.
//
//   ThreadLocalDeepProfiler& profiler = DeepProfiler::Get();
//   profiler.Start("Load");
//   ...
//   profiler.End();
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace framework {

class ThreadLocalDeepProfiler {
public:
    using Clock = double (*)(); // milliseconds

    explicit ThreadLocalDeepProfiler(Clock clock) : clock_(clock) {}
    void Start(std::string_view label);
    void End();

private:
    struct Watcher {
        std::string label;
        double time = 0; // the start time; after the end, the duration
        std::vector<Watcher> children;
        double SelfTime() const;
    };
    struct Report;

    Clock clock_;
    std::vector<Watcher> open_;
};

class DeepProfiler {
public:
    // Marks a section that is worth measuring. These marks do nothing; to measure one, use the thread's own profiler.
    static void Start(std::string_view /*label*/) {}
    static void End() {}

    // The calling thread's profiler.
    static ThreadLocalDeepProfiler& Get();
};

} // namespace framework
