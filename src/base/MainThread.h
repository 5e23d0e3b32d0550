// Passes work to the main thread, which owns the game's state.
//
//   MainThread::Post([=] { ShowPicture(bytes); });   from any thread; runs at the start of the next frame
#pragma once

#include <functional>

namespace base {

class MainThread {
public:
    static bool IsCurrent();
    static void Post(std::function<void()> work);
    // Called by the frame loop. Work posted during the call waits for the next one. Exceptions are logged.
    static void RunPosted();
};

} // namespace base
