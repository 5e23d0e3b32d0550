/*
 * Collects log lines through an engine log listener and, on request, writes them to a file, zips
 * them and uploads the archive. The listener id doubles as the on/off state, so capture, clearing
 * and reporting all hinge on it. Lines may arrive on any thread, and the mutex guards the queue
 * that holds them. ReportLog works on a copy of the queue; the queue and the file are emptied only
 * after the upload has succeeded.
 */
#include "client/analytics/LogReporterManager.h"

#include "base/Logger.h"
#include "client/debug/DebuggerManager.h"
#include "client/sdk/SdkSettings.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/utility/ZipUtil.h"
#include "framework/common/PathUtils.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeUtility.h"
#include "network/NetManager.h"
#include "network/ServerEntry.h"

#include <algorithm>

namespace client {

namespace {

constexpr int64_t ReportTimeInterval = 15; // seconds
constexpr size_t FewestReportedLines = 4;
constexpr size_t MostCapturedLines = 5000; // the oldest are dropped

bool IsFailure(LogKind kind) {
    return kind == LogKind::Error || kind == LogKind::Assert || kind == LogKind::Exception;
}

// Without a slash at the end.
std::string LogUploadEndpoint() {
    std::string address = SdkSettings::Instance().LogUploadUrl;
    if (address.empty()) {
        const std::string& entry = network::ServerEntry::EntryUrl();
        address = entry.substr(0, entry.find('/', entry.find("://") + 3));
    }
    if (address.ends_with('/')) address.pop_back();
    return address;
}

} // namespace

std::filesystem::path LogReporterManager::LogFileName() {
    return PathUtils::PersistentPath() / "account" / "GameLog.txt";
}

void LogReporterManager::OnInitialize() {
    // A log file left by an earlier run is removed, so the file can only hold text from this one.
    PathUtils::SafeDeleteFile(LogFileName());
}

void LogReporterManager::OnUninitialize() {
    if (Enabled()) StopCapture(); // the console keeps its state
}

void LogReporterManager::SetLoggerEnable(bool enable, std::string_view captureLogTags) {
    // Asking for the current state changes nothing, not even the tags. To capture other tags,
    // switch capture off and on again.
    if (enable == Enabled()) return;
    if (enable)
        StartCapture(captureLogTags);
    else
        StopCapture();
    EngineLog::SetQuiet(!enable);
    if (OnEnabledCall) OnEnabledCall(enable);
}

void LogReporterManager::StopCapture() {
    Logger::UnInitLogger();
    // The id is dereferenced unchecked, so callers must make sure that capture is on. The exchange
    // also empties listener_, which makes Enabled() false from here on. The queue is cleared after
    // the listener is gone.
    EngineLog::Unlisten(*std::exchange(listener_, std::nullopt));
    ClearLogs();
}

void LogReporterManager::StartCapture(std::string_view captureLogTags) {
    if (!captureLogTags.empty()) {
        // Each tag becomes the mark that is searched for in a line: "Net,UI" first gives "#Net"
        // and "#UI", and the loop below closes them as "#Net# " and "#UI# ". Spaces around a comma
        // stay part of the tag.
        tagMarks_.assign(1, "#");
        for (const char c : captureLogTags) {
            if (c == ',')
                tagMarks_.emplace_back("#");
            else
                tagMarks_.back() += c;
        }
        for (std::string& mark : tagMarks_) mark += "# ";
    }
    DebuggerManager::InstallLogger();
    // Listening starts after the marks are complete, because CaptureLog reads them without taking
    // the mutex.
    listener_ = EngineLog::Listen([this](const std::string& message, const std::string& stack, LogKind kind) {
        CaptureLog({kind, message, stack});
    });
}

void LogReporterManager::CaptureLog(Log log) {
    const auto isInLine = [&log](const std::string& mark) { return log.condition.find(mark) != std::string::npos; };
    // The filter runs before the lock, so lines that nobody wants don't hold up other threads.
    // With no marks set, none_of is true and only failures pass.
    if (!IsFailure(log.kind) && std::ranges::none_of(tagMarks_, isInLine)) return;
    const std::lock_guard lock(mutex_);
    // At 5000 lines the oldest makes room for the new one, so the queue never grows beyond that.
    if (logs_.size() == MostCapturedLines) logs_.pop_front();
    logs_.push_back(std::move(log));
}

void LogReporterManager::ClearLogs() {
    const std::lock_guard lock(mutex_);
    logs_.clear();
}

std::string LogReporterManager::TextOf(const std::deque<Log>& logs) {
    const auto now = TimeUtility::GetDateTimeByMillisecond(TimeController::Instance().GetMillisecondsGameTime());
    // One stamp serves the whole text: it is the time of the report, not the time at which each
    // line was captured.
    const std::string stamp = Format("{0}-{1}-{2}@{3}:{4}:{5}.{6}", now.Year(), now.Month(), now.Day(), now.Hour(),
                                     now.Minute(), now.Second(), now.Millisecond());
    std::string text;
    for (const Log& log : logs) {
        const char* kind = log.kind == LogKind::Error ? "Error" : log.kind == LogKind::Assert ? "Assert" : "Exception";
        // Failures get their kind and, on an indented line, the stack trace; tagged lines get the
        // message alone. The "Exception" fallback above is therefore used only for real
        // exceptions.
        text += IsFailure(log.kind) ? Format("{0} - {1}:{2}\n    {3}", stamp, kind, log.condition, log.stackTrace)
                                    : stamp + " - " + log.condition;
        text += "\n\n";
    }
    return text;
}

void LogReporterManager::ReportLog() {
    if (!Enabled()) return;
    // The queue is copied under the lock, so formatting and zipping can take their time without
    // blocking threads that log.
    const std::deque<Log> logs = [this] {
        const std::lock_guard lock(mutex_);
        return logs_;
    }();
    if (logs.empty()) return MessageBoxView::ShowTips("无日志可上报");
    // With one to three lines the report is dropped and the lines are discarded.
    if (logs.size() < FewestReportedLines) return ClearLogs();
    const int64_t now = TimeUtility::GetGameTime();
    // A report 10 seconds after the last one is ignored, and its lines stay queued. The time is
    // stored before the work starts, so a failed attempt also counts.
    if (now - lastReportTime_ < ReportTimeInterval) return;
    lastReportTime_ = now;

    const int64_t player = PlayerController::Instance().PlayerID;
    const auto time = TimeUtility::GetDateTimeBySecond(now);
    const std::string name = Format("player{0}_{1}{2}{3}_{4}{5}{6}", player, time.Year(), time.Month(), time.Day(),
                                    time.Hour(), time.Minute(), time.Second());
    try {
        const std::string text = TextOf(logs);
        PathUtils::SafeWriteAllText(LogFileName(), text);
        std::string archive = ZipUtil::ZipEntry(name + ".log", text);
        GAME_LOG("压缩完成");
        scope_.Run(Upload(Format("{0}/player_{1}/{2}.zip", LogUploadEndpoint(), player, name), std::move(archive)));
    } catch (const std::exception& error) { // the lines stay for the next report
        EngineLog::Error("压缩失败：" + std::string(error.what()));
    }
}

// Both texts are taken by value, so the coroutine owns them while it waits for the server. If the
// upload fails, the queue and the file stay as they are.
Task<> LogReporterManager::Upload(std::string address, std::string archive) {
    const network::HttpRsp reply = co_await network::NetManager::PutFile(address, archive);
    if (!reply) co_return;
    ClearLogs();
    PathUtils::SafeDeleteFile(LogFileName());
}

} // namespace client
