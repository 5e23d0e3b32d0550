/*
 * Hands jobs to a single thread through job_, which is non-empty from Start until Run has finished
 * it. Start and the destructor wait for the previous job first. Both directions share one mutex
 * and one condition variable.
 */
#include "engine/navigation/PathWorker.h"

#include "base/Context.h"
#include "base/EngineLog.h"

#include <chrono>

namespace engine {

PathWorker::PathWorker()
    : thread_([this, &context = base::Context::Current()] {
          const base::Context::Scope scope(context);
          Run();
      }) {}

PathWorker::~PathWorker() {
    // Run checks isEnding_ first and would drop a job that hasn't begun.
    Wait();
    {
        const std::lock_guard lock(mutex_);
        isEnding_ = true;
    }
    changed_.notify_all();
    thread_.join();
}

void PathWorker::Start(std::function<void()> job) {
    Wait();
    {
        const std::lock_guard lock(mutex_);
        job_ = std::move(job);
    }
    changed_.notify_all();
}

void PathWorker::Wait() {
    std::unique_lock lock(mutex_);
    while (!changed_.wait_for(lock, std::chrono::seconds(1), [this] { return !job_; }))
        base::EngineLog::Warning("The path search is still at work; the battle waits for it.");
}

void PathWorker::Run() {
    std::unique_lock lock(mutex_);
    while (true) {
        changed_.wait(lock, [this] { return job_ || isEnding_; });
        if (isEnding_) return;
        // Released so that Wait can time out and warn while the job runs.
        lock.unlock();
        // An exception that left the thread function would terminate the program.
        try {
            job_();
        } catch (...) {
            base::EngineLog::CurrentException("Path search");
        }
        lock.lock();
        job_ = nullptr;
        changed_.notify_all();
    }
}

} // namespace engine
