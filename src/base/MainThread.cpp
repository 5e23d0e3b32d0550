/*
 * Collects work from any thread in one mutex-guarded queue and runs it in posting order when the
 * frame loop calls RunPosted. Exceptions are caught per item, so one failure does not stop the
 * rest.
 */
#include "base/MainThread.h"

#include "base/EngineLog.h"

#include <mutex>
#include <thread>
#include <vector>

namespace base {

namespace {

// Static initialisation runs on the main thread.
const std::thread::id mainThread = std::this_thread::get_id();

struct Queue {
    std::mutex mutex;
    std::vector<std::function<void()>> work;
};
Queue& Posted() {
    static Queue* const queue = new Queue(); // threads may still post while the process ends
    return *queue;
}

} // namespace

bool MainThread::IsCurrent() {
    return std::this_thread::get_id() == mainThread;
}

void MainThread::Post(std::function<void()> work) {
    Queue& queue = Posted();
    const std::lock_guard lock(queue.mutex);
    queue.work.push_back(std::move(work));
}

void MainThread::RunPosted() {
    Queue& queue = Posted();
    std::vector<std::function<void()>> work;
    {
        const std::lock_guard lock(queue.mutex);
        // Takes the whole batch so that the work runs without the lock; otherwise work that calls
        // Post would lock the mutex its own thread holds.
        work.swap(queue.work);
    }
    for (const auto& one : work) {
        try {
            one();
        } catch (...) {
            EngineLog::CurrentException("Work posted to the main thread failed");
        }
    }
}

} // namespace base
