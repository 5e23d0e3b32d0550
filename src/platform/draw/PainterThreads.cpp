/*
 * Spreads the calls of one job over a pool of threads and the thread that asks for them. Run
 * publishes the job under mutex_ and wakes the helpers; all of them then take indices from next_
 * until none is left, and the last to finish wakes the caller.
 */
#include "platform/draw/PainterThreads.h"

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

namespace platform {

namespace {

class PainterPool {
public:
    PainterPool() {
        constexpr unsigned MostThreads = 8;
        // Starts at 1 because the caller works too: eight cores give seven helpers, and an unknown
        // number, reported as 0, gives none.
        for (unsigned i = 1; i < std::min(std::thread::hardware_concurrency(), MostThreads); i++)
            threads_.emplace_back([this] { Help(); });
    }

    ~PainterPool() {
        {
            const std::lock_guard lock(mutex_);
            isEnding_ = true;
        }
        hasWork_.notify_all();
        for (std::thread& thread : threads_) thread.join();
    }

    void Run(size_t count, const std::function<void(size_t)>& work) {
        // Held until the job is over, as the fields below describe one job only. So `work` must
        // not call Run itself.
        const std::lock_guard oneCaller(callers_);
        std::unique_lock lock(mutex_);
        work_ = &work;
        count_ = unfinished_ = count;
        next_ = 0;
        hasWork_.notify_all();
        Work(lock);
        isDone_.wait(lock, [this] { return unfinished_ == 0; });
    }

private:
    void Help() {
        std::unique_lock lock(mutex_);
        while (!isEnding_) {
            Work(lock);
            hasWork_.wait(lock, [this] { return isEnding_ || next_ < count_; });
        }
    }

    void Work(std::unique_lock<std::mutex>& lock) {
        while (next_ < count_) {
            const size_t taken = next_++;
            lock.unlock();
            (*work_)(taken);
            lock.lock();
            // Counts finished calls, while next_ counts taken ones: others may still be working
            // when next_ reaches count_.
            if (--unfinished_ == 0) isDone_.notify_one();
        }
    }

    std::mutex callers_;
    std::mutex mutex_;
    std::condition_variable hasWork_;
    std::condition_variable isDone_;
    const std::function<void(size_t)>* work_ = nullptr;
    size_t count_ = 0;
    size_t next_ = 0;
    size_t unfinished_ = 0;
    bool isEnding_ = false;
    std::vector<std::thread> threads_;
};

} // namespace

void PainterThreads::Run(size_t count, const std::function<void(size_t)>& work) {
    static PainterPool pool;
    pool.Run(count, work);
}

} // namespace platform
