// The program's own log. It is always on, unlike the game's Logger.
//
//   EngineLog::Error("The package Hall can't be read: it ends after 12 bytes.");
//
// Lines go to stderr and to the listeners. Any thread may write; listeners are called on that thread.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace base {

// Listeners depend on the order of the values.
enum class LogKind { Error, Assert, Warning, Log, Exception };

class EngineLog {
public:
    using Listener = std::function<void(const std::string& message, const std::string& stack, LogKind kind)>;

    static void Write(LogKind kind, std::string_view message, std::string_view stack = {});
    static void Error(std::string_view message) { Write(LogKind::Error, message); }
    static void Warning(std::string_view message) { Write(LogKind::Warning, message); }
    static void Log(std::string_view message) { Write(LogKind::Log, message); }

    // Call inside a catch block: logs the exception's type and message.
    static void CurrentException(std::string_view where);
    static std::string DescribeCurrentException();

    static int Listen(Listener listener);
    static void Unlisten(int token);
    // Suppresses the output to stderr, not that to the listeners.
    static void SetQuiet(bool quiet);
};

} // namespace base
