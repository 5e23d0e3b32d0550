#include "benchmarks/Bench.h"
#include "client/features/daily/battlepass/views/BattlePassView.h"
#include "client/support/Client.h"
#include "client/support/TestGame.h"
#include "framework/mvc/UIManager.h"

namespace {

// Opens the battle pass with all its levels and runs its first frame, without painting.
BENCH("battlepass_open_ms", "ms") {
    client::TestGame game(client::TestAccount::Advanced);
    return bench::Fastest(10,
                          [&] {
                              client::BattlePassView::Show();
                              game.Client().application.Step(1.0 / 60);
                              framework::UIManager::Instance().Close<client::BattlePassView>();
                          }) *
           1e3;
}

} // namespace
