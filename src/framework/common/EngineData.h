// Identifies the current thread, for code that may run on several.
#pragma once

#include "base/MainThread.h"

namespace framework {

struct EngineData {
    static bool IsInMainThread() { return base::MainThread::IsCurrent(); }
};

} // namespace framework
