// Developer panels that measure and change the rendering of a run.
#include "tour/Tour.h"

#include "client/debug/DebuggerManager.h"
#include "client/debug/GraphicsSettingsConsole.h"
#include "client/debug/ProfilerCollector.h"
#include "client/support/ShownRun.h"
#include "platform/gui/Gui.h"

namespace client {

TOUR(Developer, Graphics, Advanced) {
    Gui::LoadAllLetters();
    DebuggerManager::EnableDebugger();
    ShownRun run(game);
    // Statistics are switched on before the run plays, so that the panel has 1.2 seconds of frames
    // to report.
    ProfilerCollector::Instance().SetStatisticsEnabled(true);
    run.Play(1.2);
    tour.Scene("profiler", Layer::Gui);
    // The profiler goes before the settings console opens, which keeps it out of the second
    // capture. Both panels are released before the debugger is disabled.
    ProfilerCollector::Release();
    GraphicsSettingsConsole::Instance().SetOpen(true);
    run.Play(0.2);
    tour.Scene("graphics_settings", Layer::Gui);
    GraphicsSettingsConsole::Release();
    DebuggerManager::DisableDebugger();
    run.Leave();
}

} // namespace client
