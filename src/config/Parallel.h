// Work on several threads at once, for as long as the caller waits.
#pragma once

#include <cstddef>
#include <functional>

namespace config {

// Calls `work` for 0 to count - 1, and returns when all calls have ended. Rethrows what the first one threw.
void ForEachInParallel(size_t count, const std::function<void(size_t)>& work);

} // namespace config
