// The developer console, cheat panel and inspectors during a run.
#include "tour/Tour.h"

#include "client/debug/ConsoleController.h"
#include "client/debug/DebugPanel.h"
#include "client/debug/DebuggerManager.h"
#include "client/debug/views/BattleConsoleView.h"
#include "client/support/ShownRun.h"
#include "client/ui/battle/pause/PauseView.h"
#include "platform/gui/Gui.h"

namespace client {

// The debugger is switched on before the run is made and off again at the end, as it is a global
// setting that would otherwise carry over into later routes. The other routes here keep the same
// order.
TOUR(Developer, Console, Advanced) {
    DebuggerManager::EnableDebugger();
    ShownRun run(game);
    run.PlayUntil(ShownRun::IsFighting);
    BattleConsoleView::Show();
    game.Tap("BattleConsoleView/list/0");
    game.Tap("BattleConsoleView/list/2");
    tour.Visit("BattleConsoleView");
    DebuggerManager::DisableDebugger();
}

// The cheat panel is reached through the pause window, so the run has to be fighting and the pause
// open before BtnGMCheat can be tapped.
TOUR(Developer, Cheats, Advanced) {
    DebuggerManager::EnableDebugger();
    ShownRun run(game);
    run.PlayUntil(ShownRun::IsFighting);
    PauseView::Show();
    tour.Look("PauseView");
    game.Tap("PauseView/BtnGMCheat");
    game.Tap("HackView/ListUIController/1");
    tour.Look("HackView", "interface");
    game.Tap("HackView/BtnData");
    game.Tap("HackView/PlayerAttackIncrease");
    tour.Look("HackView", "data");
    game.Tap("HackView/BtnRelic");
    game.Tap("HackView/ListRelic/0/BtnIncrease");
    tour.Visit("HackView", "relics");
    DebuggerManager::DisableDebugger();
}

TOUR(Developer, Inspectors, Advanced) {
    DebuggerManager::EnableDebugger();
    ShownRun run(game);
    run.PlayUntil(ShownRun::IsFighting);
    // HandleAll takes several commands separated by semicolons. The buffs are given before the
    // inspector opens and the run plays on, so that the first page has something to list.
    ConsoleController::Instance().HandleAll("buffAllU(31, 60);inspector");
    run.Play(3);
    game.Tap("BattleInspectorWnd/BtnCollapse");
    // This button is tapped again after the last page; in between, the run is held so that the
    // pages show the same moment.
    game.Tap("BattleInspectorWnd/BtnPause");
    tour.Look("BattleInspectorWnd", "buffs");
    const char* const tabs[] = {"attributes", "affixes", "skills", "creature", "damage"};
    // The inspector opens on the buffs, which is button 0, so each name belongs to the button one
    // further: "attributes" is button 1 and "damage" button 5. The limit must follow the length of
    // the array.
    for (int tab = 0; tab < 5; tab++) {
        game.Tap("BattleInspectorWnd/ListBtn/" + std::to_string(tab + 1));
        // Find gives null on pages without this drop-down, so those are shown as they are.
        if (game.Find("BattleInspectorWnd/CbxCID")) {
            game.Tap("BattleInspectorWnd/CbxCID");
            game.Tap("BattleInspectorWnd/ListBtn/" + std::to_string(tab + 1)); // closes the drop-down
        }
        tour.Look("BattleInspectorWnd", tabs[tab]);
    }
    game.Tap("BattleInspectorWnd/BtnPause");

    ConsoleController::Instance().HandleAll("inspector;performance");
    game.Tap("PerformanceInspectorView/Toggle");
    tour.Visit("PerformanceInspectorView");
    DebuggerManager::DisableDebugger();
}

TOUR(Developer, Panel, Advanced) {
    // The letters are loaded before anything is drawn on the Gui layer, which this route shows
    // instead of the usual scene.
    Gui::LoadAllLetters();
    DebuggerManager::EnableDebugger();
    ShownRun run(game);
    run.PlayUntil(ShownRun::IsFighting);
    ConsoleController::Instance().HandleAll("buffAllU(31, 60);skillDebugger;quadTreeDebugger;buffDebugger");
    run.Play(3);
    tour.Scene("debuggers", Layer::Gui);
    // Repeating the commands switches the three debuggers off, so they don't cover the panel.
    ConsoleController::Instance().HandleAll("skillDebugger;quadTreeDebugger;buffDebugger");
    for (const char* const tab : {"Hierarchy", "Log tags", "Options", "Tools"}) {
        DebugPanel::Show(tab);
        game.Run(0.5);
        tour.Scene(std::string("panel ") + tab, Layer::Gui);
    }
    DebuggerManager::DisableDebugger();
}

} // namespace client
