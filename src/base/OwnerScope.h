// Ends an owner's listeners, timers, tweens, tasks and pending results together with the owner.
//
//   scope_.Add(Hit.Subscribe(Bind<&Hud::OnHit>(this)));
//   scope_.Run(PlayIntro());
//   Load(name, scope_.Guard([this](Ref<Asset> asset) { Show(asset); }));   not called once the scope ended
//
// A scope can be ended early and reused, for example by a window that is hidden and shown again.
#pragma once

#include "base/Object.h"
#include "base/Subscription.h"
#include "base/Task.h"

#include <vector>

namespace base {

class OwnerScope {
public:
    OwnerScope() = default;
    OwnerScope(const OwnerScope&) = delete;
    OwnerScope& operator=(const OwnerScope&) = delete;
    ~OwnerScope() { End(); }

    void Add(Subscription subscription) { subscriptions_.push_back(std::move(subscription)); }

    template <class F>
    auto Guard(F call) {
        return [life = WeakRef<Object>(Life()), call = std::move(call)](auto&&... args) mutable {
            if (life) call(std::forward<decltype(args)>(args)...);
        };
    }

    // Runs a coroutine that is cancelled with the scope. A failure is logged.
    void Run(Task<void> task);

    // Ends everything, in reverse order of addition.
    void End();

private:
    struct Token final : Object {};
    Object* Life() {
        if (!life_) life_ = Make<Token>();
        return life_.Get();
    }

    std::vector<Subscription> subscriptions_;
    std::vector<Task<void>> tasks_;
    Ref<Token> life_;
};

} // namespace base
