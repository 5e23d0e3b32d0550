// Receives configuration errors: tables that can't be read, failed look-ups and, in builds with assertions, errors in
// the rows. Without a logger, only unreadable tables are reported, in the engine log, and no other message is
// formatted.
#pragma once

#include <memory>
#include <string>

namespace config {

// Several threads may call it at the same time.
class IDataConfigLogger {
public:
    virtual ~IDataConfigLogger() = default;
    virtual void Info(const std::string& log) = 0;
    virtual void Warning(const std::string& log) = 0;
    virtual void Error(const std::string& log) = 0;
};

class DataConfigLogger {
public:
    static inline std::shared_ptr<IDataConfigLogger> Logger;

    static void InitLogger(std::shared_ptr<IDataConfigLogger> logger) { Logger = std::move(logger); }
};

} // namespace config
