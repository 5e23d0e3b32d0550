// Awaitable delays and conditions for tasks.
//
//   co_await Seconds(0.5f);
//   co_await EndOfFrame();
//   co_await Until([this] { return isLoaded_; });
//
// A dropped task isn't resumed.
#pragma once

#include "base/Subscription.h"
#include "base/Task.h"
#include "platform/Application.h"

#include <functional>

namespace platform {

using base::Task;

enum class TimeKind : uint8_t { Scaled, Unscaled };

Task<> Seconds(float seconds, TimeKind kind = TimeKind::Scaled);
// Resumes that many frames later, after the updates.
Task<> Frames(int count = 1);
// Resumes at the end of the current frame, after updates and layout. If awaited there, it resumes at the end of the
// next one.
Task<> EndOfFrame();
// Checks the condition immediately and then once a frame.
Task<> Until(std::function<bool()> condition);

// Calls `call` after a delay. Dropping the subscription cancels it.
[[nodiscard]] Subscription CallLater(float seconds, Action call, TimeKind kind = TimeKind::Scaled);

} // namespace platform
