// A logged-in client in a fight with the real presentation.
#pragma once

#include "battle/rundata/RGDataManager.h"
#include "client/run/RogueLikeGame.h"
#include "client/support/GameTest.h"
#include "client/support/RunFates.h"
#include "client/support/ShownRun.h"
#include "client/ui/common/FGUIBase.h"
#include "engine/shell/GameTime.h"
#include "framework/mvc/UIManager.h"

#include <optional>

namespace client {

class RunFlowTest : public GameTest {
protected:
    explicit RunFlowTest(TestAccount account = TestAccount::Advanced) : GameTest(account) {}

    void StartFight(int32_t level = 2) {
        run.emplace(game, ShownRunOptions{.level = level});
        ASSERT_TRUE(run->PlayUntil(ShownRun::IsFighting));
    }
    static battle::RGPlayer& Player() { return *battle::RGDataManager::Instance().MyOwnPlayer(); }
    bool Opens(NamedView view) {
        return game.RunUntil([&] { return game.IsOpen(view); });
    }
    bool DoesBattleAdvance() {
        const auto frame = engine::GameTime::FrameCount();
        game.Run(0.3);
        return engine::GameTime::FrameCount() > frame;
    }
    void TapResult() {
        ASSERT_TRUE(Opens("BattleResultView"));
        game.Tap(*UIManager::Instance().GetUI<FGUIBase>(NamedView("BattleResultView"))->ContentPanel());
    }
    // Settles the run, so that the holdings can be compared.
    void GiveUpAndReturn() {
        RogueLikeGame::Instance().RequestQuit(QuitReason::Manual, false);
        ReturnFromScoreScreen();
    }
    void ReturnFromScoreScreen() {
        ASSERT_TRUE(Opens("ScoreBalanceView"));
        game.Run(3);
        ASSERT_TRUE(game.BackOutUntil([this] { return game.IsInHall(); }));
    }

    std::optional<ShownRun> run;
};

} // namespace client
