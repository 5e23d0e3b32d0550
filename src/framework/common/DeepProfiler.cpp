/*
 * Times nested sections with a stack of open watchers and logs a report when the outermost one
 * ends. Start pushes a watcher; End pops the innermost, turns its start time into a duration and
 * moves it into its parent's children. The outermost section thus ends up holding the finished
 * tree, which Report walks once to write the indented lines and to sum the costs by label. The
 * stack belongs to one thread's profiler, so a section must end on the thread that started it.
 */
#include "framework/common/DeepProfiler.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "framework/common/EngineData.h"

#include <algorithm>
#include <chrono>
#include <sstream>
#include <thread>

namespace framework {

namespace {

constexpr size_t MaxDepth = 50;

double Milliseconds() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

std::string Times(size_t count, std::string_view label) {
    return (count > 1 ? std::to_string(count) + "x " : "") + std::string(label);
}

std::string ThreadTitle() {
    if (EngineData::IsInMainThread()) return "--- 主线程 ---";
    std::ostringstream id;
    id << std::this_thread::get_id();
    return "--- 线程 " + id.str() + " ---";
}

} // namespace

// Subtracts only the direct children, as their times already include the levels below. A section
// of 10 ms with children of 3 and 4 ms has 3 ms of its own.
double ThreadLocalDeepProfiler::Watcher::SelfTime() const {
    double self = time;
    for (const Watcher& child : children) self -= child.time;
    return self;
}

struct ThreadLocalDeepProfiler::Report {
    struct Cost {
        std::string_view label;
        size_t count = 0;
        double total = 0;
        double self = 0;
    };
    std::string text;
    std::vector<Cost> costs;

    template <class List>
    static typename List::value_type& Find(List& list, std::string_view label) {
        const auto found = std::ranges::find(list, label, &List::value_type::label);
        return found == list.end() ? list.emplace_back(typename List::value_type{label}) : *found;
    }
    void Count(const Watcher& section) {
        Cost& cost = Find(costs, section.label);
        cost.count++;
        // A label nested in itself counts its inner time twice here but not in self: 10 ms around
        // 4 ms gives a total of 14 and a self time of 10.
        cost.total += section.time;
        cost.self += section.SelfTime();
    }

    // Adjacent sections with the same label are reported in one line.
    struct Group {
        std::string_view label;
        std::vector<const Watcher*> sections = {};
    };
    void Add(const Group& group, size_t depth) {
        double time = 0;
        double self = 0;
        std::vector<Group> below;
        for (const Watcher* section : group.sections) {
            Count(*section);
            time += section->time;
            self += section->SelfTime();
            // Children are grouped over all sections of this line, so A, B, A gives one line for A
            // with 2x and one for B.
            for (const Watcher& child : section->children) Find(below, child.label).sections.push_back(&child);
        }
        for (size_t i = 0; i < std::min(depth, MaxDepth - 1); i++) text += " -";
        text += base::Format(
            depth == 0 && below.empty() ? " {0:0.0000}ms {2}\n" : " {0:0.0000}ms (自身消耗: {1:0.0000} ms) {2}\n", time,
            self, Times(group.sections.size(), group.label));
        for (const Group& one : below) Add(one, depth + 1);
    }
};

void ThreadLocalDeepProfiler::Start(std::string_view label) {
    open_.push_back({std::string(label), clock_(), {}});
}

void ThreadLocalDeepProfiler::End() {
    if (open_.empty()) {
        base::EngineLog::Error("没有需要停止的性能分析");
        return;
    }
    Watcher ended = std::move(open_.back());
    open_.pop_back();
    ended.time = clock_() - ended.time;
    if (!open_.empty()) {
        open_.back().children.push_back(std::move(ended));
        return;
    }

    // The labels in the report are views into ended, which must stay unchanged until the text is
    // built.
    Report report{ThreadTitle() + "\n", {}};
    report.Add({ended.label, {&ended}}, 0);
    report.text += "\n\n热点分析\n" + std::string(40, '-') + "\n";
    std::ranges::stable_sort(report.costs, std::greater(), &Report::Cost::self);
    for (const Report::Cost& cost : report.costs)
        report.text += base::Format("{0}x {1} -> {2:0.0000} ms (总计 (w/children): {3:0.0000} ms)\n", cost.count,
                                    cost.label, cost.self, cost.total);
    if (base::Logger::Inst)
        GAME_LOG_T("性能分析", report.text);
    else
        base::EngineLog::Log("性能分析\n" + report.text);
}

ThreadLocalDeepProfiler& DeepProfiler::Get() {
    thread_local ThreadLocalDeepProfiler profiler(&Milliseconds);
    return profiler;
}

} // namespace framework
