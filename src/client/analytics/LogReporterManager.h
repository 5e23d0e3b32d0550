// Keeps the log lines that support needs, and uploads them as a zip archive when a feature reports a failure.
// Capture is off until a developer switches it on; until then ReportLog does nothing.
#pragma once

#include "base/Delegate.h"
#include "base/EngineLog.h"
#include "base/OwnerScope.h"
#include "client/Names.h"
#include "engine/core/Singleton.h"

#include <deque>
#include <filesystem>
#include <mutex>
#include <optional>

namespace client {

class LogReporterManager final : public engine::Singleton<LogReporterManager, engine::InClient> {
public:
    static std::filesystem::path LogFileName();

    bool Enabled() const { return listener_.has_value(); }
    // Errors are always captured, other lines only with one of these comma-separated tags. Empty keeps the last tags.
    // Also switches the engine log's output to stderr.
    void SetLoggerEnable(bool enable, std::string_view captureLogTags = {});
    void ReportLog();

    // Gets the new state after each change.
    Delegate<void(bool)> OnEnabledCall;

private:
    struct Log {
        LogKind kind;
        std::string condition;
        std::string stackTrace;
    };

    void OnInitialize() override;
    void OnUninitialize() override;
    void StartCapture(std::string_view captureLogTags);
    void StopCapture();
    void CaptureLog(Log log); // on any thread
    void ClearLogs();
    static std::string TextOf(const std::deque<Log>& logs);
    Task<> Upload(std::string address, std::string archive);

    std::optional<int> listener_;
    std::vector<std::string> tagMarks_; // changes only while capture is off
    std::mutex mutex_;
    std::deque<Log> logs_; // guarded by mutex_
    int64_t lastReportTime_ = 0;
    OwnerScope scope_;
};

} // namespace client
