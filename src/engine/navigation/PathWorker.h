// A worker thread that runs one job at a time, in the context of the battle that created it.
//
//   worker.Start([&] { Search(requests); });
//   ...
//   worker.Wait();               without a timeout, because the caller needs the results
#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>

namespace engine {

class PathWorker {
public:
    PathWorker();
    ~PathWorker();
    PathWorker(const PathWorker&) = delete;
    PathWorker& operator=(const PathWorker&) = delete;

    void Start(std::function<void()> job);
    void Wait();

private:
    void Run();

    std::mutex mutex_;
    std::condition_variable changed_;
    std::function<void()> job_; // empty while idle
    bool isEnding_ = false;
    std::thread thread_; // last, because it uses the other members
};

} // namespace engine
