// Work handed to the thread that owns the game's state.
//
//   MainThread::Post([=] { ShowPicture(bytes); });   from any thread; runs at the start of the next frame
#pragma once

#include <functional>

namespace base {

class MainThread {
public:
    static bool IsCurrent();
    static void Post(std::function<void()> work);
    // The frame loop calls it; work posted meanwhile waits for the next call. What throws is logged.
    static void RunPosted();
};

} // namespace base
