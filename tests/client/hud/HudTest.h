// A visible run in its first fight, with a hero who can't be hurt.
#pragma once

#include "battle/shell/GameCoreFacade.h"
#include "client/support/GameTest.h"
#include "client/support/Panes.h"
#include "client/support/ShownRun.h"
#include "framework/event/EventDispatcher.h"
#include "ui/BattleInside.h"

namespace client {

class HudTest : public AdvancedTest {
protected:
    void StartFight(ShownRunOptions options = {.level = 2, .rooms = {2}}) {
        run.emplace(game, options);
        ASSERT_TRUE(run->PlayUntil(ShownRun::IsFighting));
    }
    static ui::BattleInside::UI_GameMain& MainPane() { return *Pane<ui::BattleInside::UI_GameMain>("GameMainView"); }

    std::optional<ShownRun> run;
};

} // namespace client
