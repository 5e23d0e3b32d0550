// Shows the time left until a moment of the game's clock, once a second. It stops at 0, and when it is destroyed.
//
//   Shown().Add(Countdown::Run(main_->m_TxtTime, offer.EndTime, {.variable = "time", .onEnd = refresh}));
//   countdown_ = Countdown::Run(m_TxtTime, slot.EndTime);       in a list row: assigning ends the previous one
//   Shown().Add(Countdown::Run(endTime, [this](int64_t secondsLeft) { ... }));
#pragma once

#include "base/Delegate.h"
#include "base/Subscription.h"
#include "client/Names.h"
#include "client/utility/TimeFormulateHelper.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace platform::ui {
class TextField;
}

namespace client {

struct CountdownOptions {
    // The template variable that gets the time, such as "time" or "0". Empty: the time replaces the whole text.
    std::string_view variable = {};
    std::string (*format)(int64_t seconds) = &TimeFormulateHelper::TimeFormulate1;
    Action onEnd = {};
};

// `endTime` is in Unix seconds of game time. The first value is shown inside the call. `onEnd` runs once, after 0 was
// shown; it doesn't run for a time that is already over at the start, so it may safely start the countdown again.
struct Countdown {
    [[nodiscard]] static Subscription Run(platform::ui::TextField* label, int64_t endTime,
                                          CountdownOptions options = {});
    [[nodiscard]] static Subscription Run(int64_t endTime, Delegate<void(int64_t secondsLeft)> show, Action onEnd = {});
};

} // namespace client
