/*
 * Logs an error the first time a call name is reported, ignores repeats, and lists the names met
 * so far in sorted order.
 */
#include "base/NotBuilt.h"

#include "base/EngineLog.h"

#include <mutex>
#include <set>

namespace base {

namespace {

struct Met {
    std::mutex mutex;
    std::set<std::string, std::less<>> calls;
};
Met& AllMet() {
    static Met* const met = new Met();
    return *met;
}

} // namespace

None NotBuilt(std::string_view call) {
    Met& met = AllMet();
    {
        const std::lock_guard lock(met.mutex);
        // The set decides who logs: emplace succeeds once per name, even across threads.
        if (!met.calls.emplace(call).second) return {};
    }
    EngineLog::Error(std::string(call) + " isn't there yet.");
    return {};
}

std::vector<std::string> NotBuiltCalls() {
    Met& met = AllMet();
    const std::lock_guard lock(met.mutex);
    return {met.calls.begin(), met.calls.end()};
}

} // namespace base
