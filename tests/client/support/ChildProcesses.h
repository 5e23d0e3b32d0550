// Runs jobs in processes of their own, so that they run side by side and a crash or a hang ends only one of them.
// With NO_FORK set in the environment they run one after the other in this process, for a debugger.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace client {

class ChildProcesses {
public:
    struct Record {
        std::string kind;
        std::string text;
    };
    struct Result {
        std::vector<Record> records;
        std::string failure; // the signal or exception that ended the job; empty if it returned
    };

    // Call it before this process has an application or threads. Results are in the order of the jobs.
    static std::vector<Result> Run(const std::vector<std::function<void()>>& jobs, size_t atOnce);
    // For jobs: adds a record to the result. A job that reports nothing for three minutes counts as hanging.
    static void Report(std::string_view kind, std::string_view text);
};

} // namespace client
