// Redraws once at the end of the frame, however often that was requested during the frame.
//
//   DeferredRefresh refresh_{[this] { Refresh(); }};
//   Shown().Add(EventDispatcher::Listen(EventDef::OnTokenChanged, [this] { refresh_.Request(); }));
#pragma once

#include "base/Delegate.h"
#include "base/Subscription.h"
#include "client/Names.h"

namespace client {

class DeferredRefresh {
public:
    explicit DeferredRefresh(Action refresh) : refresh_(std::move(refresh)) {}
    DeferredRefresh(const DeferredRefresh&) = delete;
    DeferredRefresh& operator=(const DeferredRefresh&) = delete;

    void Request();
    void Cancel() { pending_.Cancel(); }

private:
    void Run();

    Action refresh_;
    Subscription pending_;
};

} // namespace client
