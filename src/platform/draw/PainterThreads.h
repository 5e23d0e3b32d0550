// The threads that help the software painter. They start on first use and sleep between frames.
#pragma once

#include <cstddef>
#include <functional>

namespace platform::PainterThreads {

// Calls `work` once for each number below `count` and returns when all are done. The calling thread takes part, so a
// busy machine only means that it does more of them. `work` must not throw.
void Run(size_t count, const std::function<void(size_t)>& work);

} // namespace platform::PainterThreads
