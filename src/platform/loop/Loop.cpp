/*
 * Keeps a list of hooks for each phase in one shared service: On subscribes to a list and Raise
 * calls it.
 */
#include "platform/loop/Loop.h"

#include "base/EngineLog.h"

#include <array>

namespace platform {

namespace {
struct Hooks {
    // Indexed by Phase; another phase needs another place.
    std::array<Multicast<>, 5> phases;
};
} // namespace

Subscription Loop::On(Phase phase, Action hook) {
    return Application::Service<Hooks>().phases[static_cast<size_t>(phase)].Subscribe(std::move(hook));
}

void Loop::Raise(Phase phase) {
    Application::Service<Hooks>().phases[static_cast<size_t>(phase)].RaiseSafely();
}

void Loop::LogFailure(std::string_view what) {
    base::EngineLog::CurrentException(what);
}

} // namespace platform
