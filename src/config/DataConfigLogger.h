// Where the configuration reports tables that can't be read, rows that a look-up doesn't find, and, in builds with
// assertions, whatever is wrong with the rows. While no logger is installed, only the first reach the engine's log, and
// no other text is built.
#pragma once

#include <memory>
#include <string>

namespace config {

// Several threads may call at the same time.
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
