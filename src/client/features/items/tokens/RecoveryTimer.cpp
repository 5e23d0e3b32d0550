/*
 * Keeps a single pending call and spaces out repeated firings while the due time stays in the
 * past.
 */
#include "client/features/items/tokens/RecoveryTimer.h"

#include "framework/time/TimeController.h"
#include "framework/time/TimeEventController.h"

#include <algorithm>

namespace client {

void RecoveryTimer::Set(int64_t dueTime, base::Action action) {
    const int64_t now = framework::TimeController::Instance().GetGameTime();
    // A future time resets the spacing. An overdue one waits from the last firing: fired at 98
    // with a pause of 5, it fires next at 103. The inner minimum keeps a clock that was set back
    // from delaying it further.
    if (dueTime > now)
        pause_ = 0;
    else
        dueTime = std::max(now, std::min(lastFired_, now) + pause_);
    timer_.Cancel();
    timer_ = framework::TimeEventController::At(dueTime, [this, action = std::move(action)] {
        // Updated before the action runs, so a Set made from within it sees the new pause. The
        // pause grows from 0 to 5, 10, 20 and so on up to 300.
        lastFired_ = framework::TimeController::Instance().GetGameTime();
        pause_ = std::clamp(pause_ * 2, FirstPause, LongestPause);
        action();
    });
}

void RecoveryTimer::Stop() {
    timer_.Cancel();
    pause_ = 0;
}

} // namespace client
