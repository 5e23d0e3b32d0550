// Places in a frame where others than behaviours take part. Application.h tells the order.
//
//   scope_.Add(Loop::On(Phase::Late, Bind<&Hud::Place>(this)));
#pragma once

#include "platform/Application.h"

#include <string_view>

namespace platform {

enum class Phase : uint8_t { Input, Fixed, Update, Late, Layout };

class Loop {
public:
    // Called each time, in the order in which they came, until the subscription ends.
    [[nodiscard]] static Subscription On(Phase phase, Action hook);

    // Runs a hook and logs what it throws: one failure must not end the frame.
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
