// Worker threads of the software painter. They start on first use and sleep between frames.
#pragma once

#include <cstddef>
#include <functional>

namespace platform::PainterThreads {

// Calls `work` once for each index below `count` and returns when all calls are done. The calling thread takes part, so
// the work also completes when the workers are busy. `work` must not throw.
void Run(size_t count, const std::function<void(size_t)>& work);

} // namespace platform::PainterThreads
