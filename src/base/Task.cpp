#include "base/Task.h"

#include "base/EngineLog.h"

namespace base::detail {

void LogTaskFailure(std::exception_ptr failure) {
    try {
        std::rethrow_exception(failure);
    } catch (const TaskCancelledException&) {
        // The owner was destroyed; no one waits for the result.
    } catch (...) {
        EngineLog::CurrentException("A task failed");
    }
}

} // namespace base::detail
