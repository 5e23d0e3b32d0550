/*
 * Times the opening of the odds window through a helper that shows a window, steps the application
 * once and closes the window by its name.
 */
#include "benchmarks/Bench.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/features/shop/gacha/views/GachaPoolInfoWnd.h"
#include "client/support/Client.h"
#include "client/support/TestGame.h"
#include "framework/mvc/UIManager.h"

namespace {

// `view` has to name the window that `open` shows; otherwise that window would stay open and later
// rounds wouldn't measure a fresh opening.
template <class Open>
double OpeningMs(client::TestGame& game, client::NamedView view, Open open) {
    return bench::Fastest(10,
                          [&] {
                              open();
                              game.Client().application.Step(1.0 / 60);
                              // Within the timed function, so the result includes closing.
                              framework::UIManager::Instance().Close(view);
                          }) *
           1e3;
}

// Opens the odds of a capsule machine and runs the first frame, without painting.
BENCH("gacha_odds_open_ms", "ms") {
    // Created before the timing starts, so logging in doesn't count.
    client::TestGame game(client::TestAccount::Advanced);
    return OpeningMs(game, "GachaPoolInfoWnd", [] {
        // Pool 1 must exist, since the result is dereferenced.
        client::GachaPoolInfoWnd::Show(*client::GashaponController::Instance().GetGashaponPoolByID(1));
    });
}

} // namespace
