/*
 * Measures adding a batch of goods while three bars that show these goods are on screen. The grant
 * is timed together with the frame after it, so work put off until that frame counts too.
 */
#include "benchmarks/Bench.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/support/TestGame.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"

namespace client {

// Grants 100 tokens and materials and runs the frame in which three top bars are updated.
BENCH("grant_100_with_bars_ms", "ms") {
    using config::GoodsType;
    TestGame game(TestAccount::Advanced);
    StuffData::Stuffs items;
    // Cycles through four goods: i = 0 to 3 give Fodder 1, Token 1, Fodder 2 and Token 2, so each
    // is listed 25 times.
    for (int32_t i = 0; i < 100; i++)
        items.push_back(StuffFactory::Generate(i % 2 ? GoodsType::Token : GoodsType::Fodder, 1 + i / 2 % 2, 3));
    for (int i = 0; i < 3; i++) {
        const auto bars = ui::Package::Create<ui::General::UI_TopBarCom>();
        ui::Root::Inst().AddChild(bars);
        bars->RefreshView(items);
    }
    const auto grant = [&] {
        SettlementController::Instance().AddStuffs(items, config::ItemChangeReason::Quest);
        game.Run(0.01);
    };
    return bench::Fastest(20, grant) * 1e3;
}

} // namespace client
