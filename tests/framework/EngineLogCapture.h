// What the engine's log hears while it lives; nothing of it is shown.
#pragma once

#include "base/EngineLog.h"

#include <algorithm>
#include <string>
#include <vector>

namespace framework {

struct EngineLogCapture {
    std::vector<std::string> lines;
    std::vector<base::LogKind> kinds;

    EngineLogCapture() {
        base::EngineLog::SetQuiet(true);
        token = base::EngineLog::Listen([this](const std::string& message, const std::string&, base::LogKind kind) {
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
