// A thread that waits for work, in the context of the battle that made it. One job at a time.
//
//   worker.Start([&] { Search(requests); });
//   ...
//   worker.Wait();               for as long as it takes: what comes after relies on the results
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
    std::function<void()> job_; // none while it waits
    bool isEnding_ = false;
    std::thread thread_; // last: it uses the others
};

} // namespace engine
