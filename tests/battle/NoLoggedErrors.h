// Fails the test if the battle logs an error, such as a trigger without the object that it needs. Keep one in the
// fixture.
#pragma once

#include "base/Logger.h"
#include "battle/Names.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>

namespace battle {

class NoLoggedErrors {
public:
    NoLoggedErrors() { Logger::InitLogger(log_); }
    ~NoLoggedErrors() {
        Logger::UnInitLogger();
        EXPECT_EQ(log_->errors, "");
    }
    NoLoggedErrors(const NoLoggedErrors&) = delete;
    NoLoggedErrors& operator=(const NoLoggedErrors&) = delete;

private:
    struct ErrorList final : ILogger {
        std::string errors;

        void Assert(bool condition, const std::string& information) override {
            if (!condition) errors += information + "\n";
        }
        void LogError(const std::string& log, LogArgs args) override { errors += FormatArgs(log, args) + "\n"; }
        // Formats the other lines too, to find those that can't be.
        void Log(const std::string& log, LogArgs args) override { FormatArgs(log, args); }
        void LogT(const std::string&, const std::string& log, LogArgs args) override { FormatArgs(log, args); }
        void LogWarning(const std::string& log, LogArgs args) override { FormatArgs(log, args); }
    };
    const std::shared_ptr<ErrorList> log_ = std::make_shared<ErrorList>();
};

} // namespace battle
