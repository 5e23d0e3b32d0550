// Turns any number of requests in one frame into one call in that frame's late update. It costs nothing while idle.
//
//   FrameBatch batch_{Bind<&QuestController::SendSync>(this)};
//   pendingIDs_.push_back(id);
//   batch_.Request();
//
// A request made during the late update is served in the next frame.
#pragma once

#include "base/Delegate.h"
#include "base/Subscription.h"
#include "client/Names.h"

namespace client {

class FrameBatch {
public:
    explicit FrameBatch(Action flush) : flush_(std::move(flush)) {}
    FrameBatch(const FrameBatch&) = delete;
    FrameBatch& operator=(const FrameBatch&) = delete;

    void Request();
    void Cancel() { pending_.Cancel(); }
    bool IsPending() const { return static_cast<bool>(pending_); }

private:
    void Flush();

    const Action flush_;
    Subscription pending_;
};

} // namespace client
