#include "client/services/FrameBatch.h"

#include "platform/loop/Loop.h"

namespace client {

void FrameBatch::Request() {
    if (!pending_) pending_ = Loop::On(Phase::Late, [this] { Flush(); });
}

void FrameBatch::Flush() {
    const Action flush = flush_; // it may destroy the owner
    Cancel();
    flush();
}

} // namespace client
