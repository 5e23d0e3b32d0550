// Work on another thread, for what would hold up a frame.
//
//   const auto decode = [=] { return AudioClip::Decode(bytes, name); };
//   const Ref<AudioClip> clip = co_await InBackground(decode);
//
// The result arrives with a later frame. The work touches nothing that others use meanwhile. Without a window it is done
// on the main thread, before the next frame's updates, so that tests always see the same.
#pragma once

#include "platform/time/Waits.h"

#include <functional>
#include <optional>
#include <type_traits>

namespace platform {

// One thread, first come, first served. It ends with the application; what it hasn't begun by then is dropped.
void RunInBackground(std::function<void()> work);

template <class F>
Task<std::invoke_result_t<F>> InBackground(F work) {
    using Result = std::invoke_result_t<F>;
    const base::TaskSource<Result> source;
    Task<Result> task = source.GetTask();
    RunInBackground([source, work = std::move(work)]() mutable {
        try {
            source.Complete(work());
        } catch (...) {
            source.Fail(std::current_exception());
        }
    });
    return task;
}

} // namespace platform
