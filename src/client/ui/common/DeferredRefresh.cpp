#include "client/ui/common/DeferredRefresh.h"

#include "platform/loop/Loop.h"

namespace client {

void DeferredRefresh::Request() {
    if (!pending_) pending_ = Loop::On(Phase::Late, [this] { Run(); });
}

void DeferredRefresh::Run() {
    pending_.Cancel();
    refresh_();
}

} // namespace client
