// Delayed calls and awaited moments, as the frame loop serves them.
#pragma once

#include "platform/time/Waits.h"

#include <memory>
#include <vector>

namespace platform {

class Timers {
public:
    struct Call {
        const void* owner;
        Action action;
        double when;
        TimeKind kind;
        bool isCancelled = false;
    };

    std::shared_ptr<Call> Add(const void* owner, float seconds, Action action, TimeKind kind);
    // Of one owner: those equal to an action, or all.
    void Cancel(const void* owner, const Action* action);
    bool IsPending(const void* owner, const Action& action) const;

    // Those that are due, the earliest first.
    void Update();
    void EndOfFrame();

private:
    friend Task<> Frames(int count);
    friend Task<> EndOfFrame();
    friend Task<> Until(std::function<bool()> condition);

    struct Waiting {
        base::TaskSource<> source;
        int64_t frame; // in which it is over
        std::function<bool()> condition;
    };

    std::vector<std::shared_ptr<Call>> calls_;
    std::vector<Waiting> waiting_;
    std::vector<base::TaskSource<>> endOfFrame_;
};

} // namespace platform
