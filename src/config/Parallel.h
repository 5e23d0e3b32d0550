// Runs work on several threads while the caller waits.
#pragma once

#include <cstddef>
#include <functional>

namespace config {

// Calls `work` for 0 to count - 1, and returns when all calls have finished. Rethrows the first exception.
void ForEachInParallel(size_t count, const std::function<void(size_t)>& work);

} // namespace config
