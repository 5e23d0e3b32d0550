/*
 * The caller and its helper threads draw indices from one atomic counter until it reaches `count`,
 * so uneven work balances itself.
 */
#include "config/Parallel.h"

#include <algorithm>
#include <atomic>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

namespace config {

void ForEachInParallel(size_t count, const std::function<void(size_t)>& work) {
    std::atomic<size_t> next = 0;
    std::exception_ptr failure;
    std::mutex mutex;
    const auto run = [&] {
        for (size_t i = next++; i < count; i = next++) {
            // An exception that left a helper thread would terminate the program. Caught per call,
            // it doesn't stop the remaining indices either.
            try {
                work(i);
            } catch (...) {
                const std::lock_guard lock(mutex);
                if (!failure) failure = std::current_exception();
            }
        }
    };
    const size_t helpers = std::min<size_t>(std::max(std::thread::hardware_concurrency(), 1u), count);
    std::vector<std::jthread> threads;
    for (size_t i = 1; i < helpers; i++) threads.emplace_back(run);
    run();
    // Destroying the jthreads joins them, so `failure` can be read without the lock.
    threads.clear();
    if (failure) std::rethrow_exception(failure);
}

} // namespace config
