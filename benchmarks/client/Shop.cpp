#include "benchmarks/Bench.h"
#include "client/features/shop/store/views/ShopMainView.h"
#include "client/support/Client.h"
#include "client/support/TestGame.h"
#include "framework/mvc/UIManager.h"

namespace {

// Opens the shop with all its cells and runs its first frame, without painting.
BENCH("shop_open_ms", "ms") {
    client::TestGame game(client::TestAccount::Advanced);
    return bench::Fastest(10,
                          [&] {
                              client::ShopMainView::Show(config::ShopType::Shop);
                              game.Client().application.Step(1.0 / 60);
                              framework::UIManager::Instance().Close<client::ShopMainView>();
                          }) *
           1e3;
}

} // namespace
