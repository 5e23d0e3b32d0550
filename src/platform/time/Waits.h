// What a Task can wait for in the frame loop.
//
//   co_await Seconds(0.5f);
//   co_await EndOfFrame();
//   co_await Until([this] { return isLoaded_; });
//
// A task that was dropped isn't resumed.
#pragma once

#include "base/Subscription.h"
#include "base/Task.h"
#include "platform/Application.h"

#include <functional>

namespace platform {

using base::Task;

enum class TimeKind : uint8_t { Scaled, Unscaled };

Task<> Seconds(float seconds, TimeKind kind = TimeKind::Scaled);
// That many frames later, after the updates.
Task<> Frames(int count = 1);
// At the end of the current frame, after updates and layout; from there on, of the next.
Task<> EndOfFrame();
// Asked once a frame, and at once.
Task<> Until(std::function<bool()> condition);

// A call after a while. Dropping the subscription cancels it.
[[nodiscard]] Subscription CallLater(float seconds, Action call, TimeKind kind = TimeKind::Scaled);

} // namespace platform
