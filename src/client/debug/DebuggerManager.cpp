/*
 * Switches the developer aids together with the log sink behind them. EnableDebugger installs one
 * EngineLogger for both the game's log and the data tables' log and turns the head info on;
 * DisableDebugger takes these back and also closes the open tools. The choice is made at
 * initialization from enable.txt and can be changed later by a server message.
 */
#include "client/debug/DebuggerManager.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/analytics/LogReporterManager.h"
#include "client/app/Main.h"
#include "client/debug/ARPGLogConfig.h"
#include "client/debug/Debuggers.h"
#include "client/debug/GraphicsSettingsConsole.h"
#include "client/debug/ProfilerCollector.h"
#include "client/debug/SceneAids.h"
#include "client/services/NamedSteps.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/DataTableManager.h"
#include "framework/common/PathUtils.h"
#include "framework/mvc/UIManager.h"
#include "network/PushMessageHandlers.h"
#include "protocol/Push.h"

namespace client {

class BattleConsoleView;
class BattleInspectorWnd;
class HackView;
class PerformanceInspectorView;

namespace {

// Writes the game's and the configuration's log into the engine's log.
class EngineLogger final : public ILogger, public config::IDataConfigLogger {
public:
    void Assert(bool condition, const std::string& information) override {
        // Only a failed condition is written; one that holds leaves no line.
        if (!condition) EngineLog::Write(LogKind::Assert, information);
    }
    void Log(const std::string& log, LogArgs args) override { EngineLog::Log(FormatArgs(log, args)); }
    void LogT(const std::string& tag, const std::string& log, LogArgs args) override {
        // A tag that is not enabled in ARPGLogConfig is dropped before its text is formatted. With
        // the tag "net" and the text "ok" the line reads "#net# ok".
        if (ARPGLogConfig::Instance().IsEnabled(tag)) EngineLog::Log("#" + tag + "# " + FormatArgs(log, args));
    }
    void LogWarning(const std::string& log, LogArgs args) override { EngineLog::Warning(FormatArgs(log, args)); }
    void LogError(const std::string& log, LogArgs args) override { EngineLog::Error(FormatArgs(log, args)); }

    void Info(const std::string& log) override { EngineLog::Log(log); }
    void Warning(const std::string& log) override { EngineLog::Warning(log); }
    void Error(const std::string& log) override { EngineLog::Error(log); }
};

// Ends whatever the tools may have left running, the changed game speed included. A new tool that
// outlives its command has to be added here, or it stays after the aids are switched off.
void CloseTools() {
    ReleaseDebuggers();
    ProfilerCollector::Release();
    GraphicsSettingsConsole::Release();
    GameSpeedMultiplier::Enable(false);
    // Without a UIManager there are no views to close, so the rest is skipped.
    if (!UIManager::HasInstance()) return;
    for (const int32_t view : {UIID::GetID<BattleConsoleView>(), UIID::GetID<HackView>(),
                               UIID::GetID<BattleInspectorWnd>(), UIID::GetID<PerformanceInspectorView>()})
        if (UIManager::Instance().GetUI(view)) UIManager::Instance().Close(view);
}

} // namespace

void DebuggerManager::OnInitialize() {
    Main::EnablePreReleaseEnv();
    // Comes before the switch below, since both ways can reach for the reporter's instance.
    LogReporterManager::CreateInstance();
    // A missing file and an empty one both count as off.
    if (PathUtils::ReadTemporaryText("enable.txt").value_or("").empty())
        DisableDebugger();
    else
        EnableDebugger();
}

void DebuggerManager::InstallLogger() {
    Logger::InitLogger(std::make_shared<EngineLogger>());
}

void DebuggerManager::EnableDebugger(bool withReporter, std::string_view captureLogTags) {
    isEnabled_ = true;
    // One object serves both logs, as it implements both interfaces, and the two owners share it.
    const auto logger = std::make_shared<EngineLogger>();
    Logger::InitLogger(logger);
    config::DataTableManager::Instance().SetLogger(logger);
    Main::EnableHeadInfo();
    // The reporter is touched only on request, so a plain call leaves its capturing as it was;
    // DisableDebugger keeps the same rule.
    if (withReporter) LogReporterManager::Instance().SetLoggerEnable(true, captureLogTags);
}

void DebuggerManager::DisableDebugger(bool withReporter) {
    isEnabled_ = false;
    Logger::UnInitLogger();
    config::DataTableManager::Instance().SetLogger(nullptr);
    Main::DisableHeadInfo();
    CloseTools();
    if (withReporter) LogReporterManager::Instance().SetLoggerEnable(false);
}

void DebuggerManager::OnReceivedLogSystemAction(const protocol::LogSystemActionS2C& message) {
    // Switching off needs no answer. Switching on happens only in onYes, and with the default
    // arguments, so the reporter is left alone.
    if (!message.Enable) return DisableDebugger();
    MessageBoxView::DirectShowWnd({.title = "Debug警告",
                                   .content = "已打开实时日志",
                                   .onYes = [] { EnableDebugger(); },
                                   .yesTitle = "确认",
                                   .noTitle = ""});
}

PUSH_STEP(DebuggerManager, OnReceivedLogSystemAction, LogSystemAction)

} // namespace client
