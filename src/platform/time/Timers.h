// Delayed calls and waiting tasks, updated by the frame loop.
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
    // Cancels an owner's calls: those equal to `action`, or all if it is null.
    void Cancel(const void* owner, const Action* action);
    bool IsPending(const void* owner, const Action& action) const;

    // Runs the calls that are due, earliest first.
    void Update();
    void EndOfFrame();

private:
    friend Task<> Frames(int count);
    friend Task<> EndOfFrame();
    friend Task<> Until(std::function<bool()> condition);

    struct Waiting {
        base::TaskSource<> source;
        int64_t frame; // the frame in which the wait ends
        std::function<bool()> condition;
    };

    std::vector<std::shared_ptr<Call>> calls_;
    std::vector<Waiting> waiting_;
    std::vector<base::TaskSource<>> endOfFrame_;
};

} // namespace platform
