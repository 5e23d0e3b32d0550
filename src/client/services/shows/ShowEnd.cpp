/*
 * Lets all copies of a token share one state, which holds the callback and runs it when called or
 * destroyed.
 */
#include "client/services/shows/ShowEnd.h"

#include "platform/loop/Loop.h"

namespace client {

struct ShowEnd::State {
    ~State() { Report(); }

    void Report() {
        // The callback is taken out before it runs, so a nested call or the destructor finds
        // nothing left.
        if (const Action call = std::exchange(onEnd, {})) Loop::Fence("ShowEnd", call);
    }

    Action onEnd;
};

ShowEnd::ShowEnd(Action onEnd) : state_(std::make_shared<State>()) {
    state_->onEnd = std::move(onEnd);
}

void ShowEnd::operator()() const {
    // The callback may destroy this token, so the local copy keeps the state alive.
    if (const std::shared_ptr<State> state = state_) state->Report();
}

} // namespace client
