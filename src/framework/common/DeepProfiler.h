// How long named sections of code take, and what within them. When the outermost section of a thread ends, a report
// goes to the log: the tree of its sections, and the labels that cost most.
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
        double time = 0; // when it began; once it has ended, what it took
        std::vector<Watcher> children;
        double SelfTime() const;
    };
    struct Report;

    Clock clock_;
    std::vector<Watcher> open_;
};

class DeepProfiler {
public:
    // Where a section begins and ends that is worth measuring. These marks cost nothing and report nothing: whoever
    // looks into one measures it with the thread's own profiler.
    static void Start(std::string_view /*label*/) {}
    static void End() {}

    // The calling thread's.
    static ThreadLocalDeepProfiler& Get();
};

} // namespace framework
