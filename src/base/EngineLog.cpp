/*
 * Prints messages to stderr and hands them to subscribed listeners, all on the calling thread. One
 * mutex guards the state that the static methods share; it is held while a line is printed and
 * released before the listeners run. Exceptions are described by rethrowing the current one.
 */
#include "base/EngineLog.h"

#include "base/Multicast.h"
#include "base/TypeName.h"

#include <cstdio>
#include <exception>
#include <map>
#include <mutex>

namespace base {

namespace {

struct State {
    std::mutex mutex;
    std::map<int, EngineLog::Listener> listeners;
    int lastToken = 0;
    bool isQuiet = false;
};

State& Shared() {
    static State* const state = new State(); // threads may log until the very end
    return *state;
}

// Indexed by the value of LogKind, so both must keep the same order.
constexpr const char* Prefixes[] = {"error: ", "assertion failed: ", "warning: ", "", "exception: "};

} // namespace

void EngineLog::Write(LogKind kind, std::string_view message, std::string_view stack) {
    State& state = Shared();
    std::map<int, Listener> listeners;
    {
        const std::lock_guard lock(state.mutex);
        if (!state.isQuiet) {
            const std::string line = Prefixes[static_cast<int>(kind)] + std::string(message) + "\n";
            std::fwrite(line.data(), 1, line.size(), stderr);
        }
        // A listener that another thread removes after this copy can still be called once more.
        listeners = state.listeners;
    }
    // Without the lock, so that listeners may log, subscribe and unsubscribe.
    for (const auto& [token, listener] : listeners) listener(std::string(message), std::string(stack), kind);
}

std::string EngineLog::DescribeCurrentException() {
    try {
        // Rethrows the exception being handled to learn its type. Outside a catch block this would
        // end the process through std::terminate.
        throw;
    } catch (const std::exception& exception) {
        return TypeName(typeid(exception)) + ": " + exception.what();
    } catch (...) {
        return "an unknown exception";
    }
}

void EngineLog::CurrentException(std::string_view where) {
    Write(LogKind::Exception, std::string(where) + ": " + DescribeCurrentException());
}

int EngineLog::Listen(Listener listener) {
    State& state = Shared();
    const std::lock_guard lock(state.mutex);
    // Tokens count up from 1, so the map calls listeners in the order in which they subscribed.
    state.listeners[++state.lastToken] = std::move(listener);
    return state.lastToken;
}

void EngineLog::Unlisten(int token) {
    State& state = Shared();
    const std::lock_guard lock(state.mutex);
    // An unknown token erases nothing.
    state.listeners.erase(token);
}

void EngineLog::SetQuiet(bool quiet) {
    State& state = Shared();
    const std::lock_guard lock(state.mutex);
    state.isQuiet = quiet;
}

namespace detail {
void LogCallbackException(std::string_view callback) {
    EngineLog::Error("The callback " + std::string(callback) + " failed: " + EngineLog::DescribeCurrentException());
}
} // namespace detail

} // namespace base
