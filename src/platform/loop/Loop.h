// Frame hooks for code outside behaviours. Application.h lists the order of the phases.
//
//   scope_.Add(Loop::On(Phase::Late, Bind<&Hud::Place>(this)));
#pragma once

#include "platform/Application.h"

#include <string_view>

namespace platform {

enum class Phase : uint8_t { Input, Fixed, Update, Late, Layout };

class Loop {
public:
    // Calls the hook in every frame until the subscription ends. Hooks run in the order in which they were added.
    [[nodiscard]] static Subscription On(Phase phase, Action hook);

    // Runs a hook and logs exceptions, so that one failure doesn't end the frame.
    template <class F>
    static void Fence(std::string_view what, F&& hook) {
        try {
            hook();
        } catch (...) {
            LogFailure(what);
        }
    }

private:
    friend class Application;
    static void Raise(Phase phase);
    static void LogFailure(std::string_view what);
};

} // namespace platform
