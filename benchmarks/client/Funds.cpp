/*
 * Times how long two shop windows take to show, run one frame and close again, and reports the
 * slower of the two in milliseconds.
 */
#include "benchmarks/Bench.h"
#include "client/features/shop/growthfund/views/GrowthRewardView.h"
#include "client/features/shop/monthcards/MonthCards.h"
#include "client/features/shop/monthcards/views/BigMonthCardView.h"
#include "client/support/Client.h"
#include "client/support/TestGame.h"
#include "framework/mvc/UIManager.h"

namespace {

// Opens the windows of monthly cards and growth funds, each with its first frame, without painting. Returns the slower
// one.
BENCH("funds_open_ms", "ms") {
    // The commands are given at the start, so their cost stays outside the measurement.
    client::TestGame game(client::TestAccount::Advanced,
                          {.commands = {"offer $player 11", "offer $player 12", "offer $player 14"}});
    // The name in `view` must be that of the window which `show` opens, as closing goes by name.
    // Closing is timed too, and lets the next round open the window anew.
    const auto open = [&](client::NamedView view, const std::function<void()>& show) {
        return bench::Fastest(10, [&] {
            show();
            game.Client().application.Step(1.0 / 60);
            framework::UIManager::Instance().Close(view);
        });
    };
    // The gift is looked up again in each round and dereferenced, so it has to exist for this
    // account.
    const double cards = open("BigMonthCardView",
                              [] { client::BigMonthCardView::Show(*client::MonthCards::BigMonthCardTriggerGift()); });
    const double funds = open("GrowthRewardView", [] { client::GrowthRewardView::Show(); });
    return std::max(cards, funds) * 1e3;
}

} // namespace
