#include "client/support/ChildProcesses.h"

#include "base/EngineLog.h"

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <map>
#include <stdexcept>

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace client {

namespace {

constexpr unsigned HangSeconds = 180;
constexpr std::string_view ThrownKind = "thrown";

std::FILE* reportFile = nullptr;
bool isChildProcess = false;

void RunJob(const std::function<void()>& job, std::FILE* file) {
    reportFile = file;
    try {
        job();
    } catch (...) {
        ChildProcesses::Report(ThrownKind, base::EngineLog::DescribeCurrentException());
    }
}

// Records are a kind and a text, each ended by a zero byte.
ChildProcesses::Result ReadResult(std::FILE* file, int status) {
    std::rewind(file);
    const auto next = [file] {
        std::string text;
        for (int letter; (letter = std::fgetc(file)) > 0;) text += static_cast<char>(letter);
        return text;
    };
    ChildProcesses::Result result;
    for (std::string kind; !(kind = next()).empty();) {
        if (kind == ThrownKind)
            result.failure = next();
        else
            result.records.push_back({kind, next()});
    }
    std::fclose(file);
    if (WIFSIGNALED(status))
        result.failure = WTERMSIG(status) == SIGALRM ? "hang" : std::string("crash: ") + strsignal(WTERMSIG(status));
    else if (status != 0)
        result.failure = "crash: exit code " + std::to_string(WEXITSTATUS(status));
    return result;
}

} // namespace

std::vector<ChildProcesses::Result> ChildProcesses::Run(const std::vector<std::function<void()>>& jobs, size_t atOnce) {
    std::vector<Result> results(jobs.size());
    std::map<pid_t, std::pair<size_t, std::FILE*>> running;
    const auto waitForOne = [&] {
        int status = 0;
        if (const auto ended = running.extract(wait(&status)))
            results[ended.mapped().first] = ReadResult(ended.mapped().second, status);
    };
    for (size_t i = 0; i < jobs.size(); i++) {
        while (running.size() >= std::max<size_t>(1, atOnce)) waitForOne();
        std::FILE* file = std::tmpfile();
        if (!file) throw std::runtime_error("no temporary file can be made");
        if (std::getenv("NO_FORK")) {
            RunJob(jobs[i], file);
            results[i] = ReadResult(file, 0);
            continue;
        }
        std::fflush(nullptr);
        const pid_t child = fork();
        if (child < 0) throw std::runtime_error("no process can be started");
        if (child == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            isChildProcess = true;
            alarm(HangSeconds);
            RunJob(jobs[i], file);
            _exit(0);
        }
        running[child] = {i, file};
    }
    while (!running.empty()) waitForOne();
    return results;
}

void ChildProcesses::Report(std::string_view kind, std::string_view text) {
    if (isChildProcess) alarm(HangSeconds);
    for (const std::string_view part : {kind, text.substr(0, text.find('\0'))}) {
        std::fwrite(part.data(), 1, part.size(), reportFile);
        std::fputc(0, reportFile);
    }
    std::fflush(reportFile);
}

} // namespace client
