// The timer service's repeating actions. Actions with the same interval share a ticker.
#pragma once

#include "framework/time/TimedAction.h"

#include <map>
#include <vector>

namespace framework {

class IntervalActions {
public:
    void Register(base::Ref<TimedAction> action, float duration);
    void Unregister(const base::Action& action, float duration);

    // Advances all tickers by a tenth of a second.
    void Step();

    // `all` holds every action that is scheduled.
    void ApplyRemovals(TimedActions& all);
    void ApplyAdditions(TimedActions& all);

private:
    struct Ticker {
        float currentTime = 0;
        TimedActions actions;
    };
    struct Removal {
        float duration;
        base::Action action;
        bool isTakenBack = false;
    };
    Removal* FindRemoval(const base::Action& action, float duration);
    void Run(Ticker& ticker, float duration);

    std::map<float, Ticker> running_;
    std::map<float, Ticker> adding_;
    std::vector<Removal> removing_;
};

} // namespace framework
