/*
 * Runs queued work in order on one thread, or posts it to the main thread if there is no window.
 * RunInBackground adds to the Worker's queue under a mutex, and Run takes one item at a time.
 */
#include "platform/loop/Background.h"

#include "base/MainThread.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace platform {

namespace {

class Worker {
public:
    // Waits for the item that is running; the rest is dropped.
    ~Worker() {
        {
            const std::lock_guard lock(mutex_);
            isEnding_ = true;
            work_.clear();
        }
        ready_.notify_one();
        if (thread_.joinable()) thread_.join();
    }
    void Add(std::function<void()> work) {
        // The thread starts with the first item. This test is outside the lock, so calls to Add
        // must not overlap.
        if (!thread_.joinable()) thread_ = std::thread([this] { Run(); });
        {
            const std::lock_guard lock(mutex_);
            work_.push_back(std::move(work));
        }
        ready_.notify_one();
    }

private:
    void Run() {
        std::unique_lock lock(mutex_);
        for (;;) {
            ready_.wait(lock, [this] { return isEnding_ || !work_.empty(); });
            if (isEnding_) return;
            auto work = std::move(work_.front());
            work_.pop_front();
            // Unlocked while working, so that Add doesn't wait for slow work.
            lock.unlock();
            // An exception that left this call would end the program; InBackground catches those
            // of its work.
            work();
            // Destroy the captured objects on the main thread, where they were created.
            base::MainThread::Post([work = std::move(work)] {});
            lock.lock();
        }
    }

    std::mutex mutex_;
    std::condition_variable ready_;
    std::deque<std::function<void()>> work_;
    bool isEnding_ = false;
    std::thread thread_;
};

} // namespace

void RunInBackground(std::function<void()> work) {
    if (Application::Current().Options().hasWindow)
        Application::Service<Worker>().Add(std::move(work));
    else
        base::MainThread::Post(std::move(work));
}

} // namespace platform
