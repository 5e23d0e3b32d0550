// Help, the energy window with its resource bar, and flying rewards.
#include "client/features/hall/help/views/HelpView.h"
#include "client/features/items/fly/FlyStuffEffect.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/shop/purchase/views/EnergyPurchaseWnd.h"
#include "framework/time/TimeController.h"
#include "protocol/Types.h"
#include "tour/Tour.h"

namespace client {

// Both topics use the same view, so the first visit has to come before the second topic is shown.
TOUR(Kit, Help, Advanced) {
    HelpView::Show(config::HelpType::GameHelp);
    tour.Visit("HelpView", "game");
    // Nothing between here and the forge topic closes the energy window, so BlurEffectView is
    // looked at while the help stands over another window.
    EnergyPurchaseWnd::Show();
    game.Run(0.5);
    HelpView::Show(config::HelpType::ForgeHelp);
    tour.Look("BlurEffectView");
    tour.Visit("HelpView", "forge");
}

TOUR(Kit, Energy, Advanced) {
    EnergyPurchaseWnd::Show();
    tour.Look("EnergyPurchaseWnd");
    // One reading fills both times below, so the last restore and the last advert purchase fall at
    // the same instant, with no time gone by since either.
    const int64_t now = TimeController::Instance().GetGameTime();
    const protocol::EnergyRefreshInfo advertSeen{.LatestEnergyRestoreTime = now,
                                                 .CurEnergyNum = 100,
                                                 .DailyPurchaseRemainCount = 3,
                                                 .LastDailyAdPurchaseTime = now};
    // The refresh goes to the controller while the window is already open, so the next look shows
    // the open window after a change.
    TokenController::Instance().Refresh(&advertSeen);
    tour.Look("EnergyPurchaseWnd", "advert later");
    // DailyPurchaseRemainCount was set to 3 above, and i = 0, 1, 2 pays three times, which leads
    // to the sold-out look.
    for (int i = 0; i < 3; i++) game.Tap("BtnPay");
    game.Run(4);
    game.Tap("Topbar/descBtn");
    tour.Visit("EnergyPurchaseWnd", "sold out");
}

TOUR(Kit, Flights, Advanced) {
    using config::GoodsType;
    FlyStuffEffect::Instance().PlayRewardEffect(
        {StuffFactory::Generate(GoodsType::Token, 2, 500), StuffFactory::Generate(GoodsType::Fodder, 1, 3)});
    game.Run(0.7);
    tour.Look("FlyTokenRootView", "", 0);
}

} // namespace client
