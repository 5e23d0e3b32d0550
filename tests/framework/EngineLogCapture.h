// Collects the lines that the test's own thread writes to the engine's log, and hides all lines from the console.
#pragma once

#include "base/EngineLog.h"

#include <algorithm>
#include <string>
#include <thread>
#include <vector>

namespace framework {

struct EngineLogCapture {
    std::vector<std::string> lines;
    std::vector<base::LogKind> kinds;

    EngineLogCapture() {
        base::EngineLog::SetQuiet(true);
        token = base::EngineLog::Listen([this, thread = std::this_thread::get_id()](
                                            const std::string& message, const std::string&, base::LogKind kind) {
            if (std::this_thread::get_id() != thread) return;
            lines.push_back(message);
            kinds.push_back(kind);
        });
    }
    ~EngineLogCapture() {
        base::EngineLog::Unlisten(token);
        base::EngineLog::SetQuiet(false);
    }
    size_t Count(base::LogKind kind) const { return static_cast<size_t>(std::count(kinds.begin(), kinds.end(), kind)); }

private:
    int token = 0;
};

} // namespace framework
