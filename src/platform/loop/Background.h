// Runs slow work on another thread, so that it doesn't block a frame.
//
//   const auto decode = [=] { return AudioClip::Decode(bytes, name); };
//   const Ref<AudioClip> clip = co_await InBackground(decode);
//
// The result arrives in a later frame. The work must not use data that other threads access meanwhile. Without a window
// it runs on the main thread, before the next frame's updates, which keeps tests deterministic.
#pragma once

#include "platform/time/Waits.h"

#include <functional>
#include <optional>
#include <type_traits>

namespace platform {

// Runs work on a single thread, in order. The thread ends with the application; work that hasn't started by then is
// dropped.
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
