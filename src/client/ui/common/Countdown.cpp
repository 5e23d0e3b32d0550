#include "client/ui/common/Countdown.h"

#include "client/ui/common/UiToolkitExtension.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/TextField.h"

#include <algorithm>

namespace client {

namespace {

struct RunningCountdown final : Object {
    int64_t SecondsLeft() const { return std::max<int64_t>(0, endTime - TimeUtility::GetGameTime()); }

    void Tick() {
        if (!ticking) return;
        const Ref<RunningCountdown> keep(this); // the callbacks may drop the handle
        const int64_t left = SecondsLeft();
        show(left);
        if (left > 0 || !ticking) return;
        ticking.Cancel();
        if (onEnd) onEnd();
    }

    int64_t endTime = 0;
    Delegate<void(int64_t)> show;
    Action onEnd;
    Subscription ticking;
};

} // namespace

Subscription Countdown::Run(int64_t endTime, Delegate<void(int64_t)> show, Action onEnd) {
    const auto countdown = Make<RunningCountdown>();
    countdown->endTime = endTime;
    countdown->show = std::move(show);
    countdown->onEnd = std::move(onEnd);
    const int64_t left = countdown->SecondsLeft();
    countdown->show(left);
    if (left == 0) return {};
    countdown->ticking = TimeEventController::Every(1, Bind<&RunningCountdown::Tick>(countdown.Get()));
    return Subscription([countdown] { countdown->ticking.Cancel(); });
}

Subscription Countdown::Run(ui::TextField* label, int64_t endTime, CountdownOptions options) {
    const auto show = [label, variable = std::string(options.variable), format = options.format](int64_t left) {
        if (variable.empty())
            UiToolkitExtension::Set(label, format(left));
        else if (variable == "0")
            UiToolkitExtension::Refresh(label, format(left));
        else
            UiToolkitExtension::RefreshValue(label, variable, format(left));
    };
    return Run(endTime, Bind(label, show), std::move(options.onEnd));
}

} // namespace client
