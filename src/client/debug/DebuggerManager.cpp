#include "client/debug/DebuggerManager.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/analytics/LogReporterManager.h"
#include "client/app/Main.h"
#include "client/debug/LogTag.h"
#include "config/DataTableManager.h"
#include "framework/common/PathUtils.h"

namespace client {

namespace {

// Writes the game's and the configuration's log into the engine's log.
class EngineLogger final : public ILogger, public config::IDataConfigLogger {
public:
    void Assert(bool condition, const std::string& information) override {
        if (!condition) EngineLog::Write(LogKind::Assert, information);
    }
    void Log(const std::string& log, LogArgs args) override { EngineLog::Log(FormatArgs(log, args)); }
    void LogT(const std::string& tag, const std::string& log, LogArgs args) override {
        if (LogTag::IsOnByDefault(tag)) EngineLog::Log("#" + tag + "# " + FormatArgs(log, args));
    }
    void LogWarning(const std::string& log, LogArgs args) override { EngineLog::Warning(FormatArgs(log, args)); }
    void LogError(const std::string& log, LogArgs args) override { EngineLog::Error(FormatArgs(log, args)); }

    void Info(const std::string& log) override { EngineLog::Log(log); }
    void Warning(const std::string& log) override { EngineLog::Warning(log); }
    void Error(const std::string& log) override { EngineLog::Error(log); }
};

} // namespace

void DebuggerManager::OnInitialize() {
    Main::EnablePreReleaseEnv();
    LogReporterManager::CreateInstance();
    if (PathUtils::ReadTemporaryText("enable.txt").value_or("").empty())
        DisableDebugger();
    else
        EnableDebugger();
}

void DebuggerManager::InstallLogger() {
    Logger::InitLogger(std::make_shared<EngineLogger>());
}

void DebuggerManager::EnableDebugger() {
    const auto logger = std::make_shared<EngineLogger>();
    Logger::InitLogger(logger);
    config::DataTableManager::Instance().SetLogger(logger);
    Main::EnableHeadInfo();
}

void DebuggerManager::DisableDebugger() {
    Logger::UnInitLogger();
    config::DataTableManager::Instance().SetLogger(nullptr);
    Main::DisableHeadInfo();
}

} // namespace client
