#include "base/Task.h"

#include "base/EngineLog.h"

namespace base::detail {

void LogTaskFailure(std::exception_ptr failure) {
    try {
        std::rethrow_exception(failure);
    } catch (const TaskCancelledException&) {
        // Its owner has gone: nobody waits for an answer.
    } catch (...) {
        EngineLog::CurrentException("A task failed");
    }
}

} // namespace base::detail
