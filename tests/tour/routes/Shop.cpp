#include "client/features/purchase/views/GiftPackPopupView.h"
#include "client/features/purchase/views/QuickPurchaseView.h"
#include "client/features/shop/ShopController.h"
#include "client/features/shop/views/CanteenView.h"
#include "client/features/shop/views/ShopMainView.h"
#include "tour/Tour.h"

namespace client {

TOUR(Shop, Page, Advanced) {
    game.Tap("BtnShopView");
    tour.Look(UIID::HallView, "goods");
    game.Tap("listTypeLabel/1");
    tour.Look(UIID::HallView, "moon-drops");
}

TOUR(Shop, Offers, Advanced) {
    game.Command("offer $player 1");
    game.RunUntil([&] { return game.IsOpen(UIID::CommodityUnlockView); });
    tour.Look(UIID::CommodityUnlockView, {}, 0.8);
    game.Run(3);
    for (const int offer : {2, 3, 6}) game.Command("offer $player " + std::to_string(offer));
    game.Run(8);
    tour.Look(UIID::HallView, "offers");
    game.Tap("BtnGiftBagEntry/BtnGiftBag");
    tour.Look(UIID::HallEntryExpandView);
}

TOUR(Shop, Windows, Advanced) {
    CanteenView::Show();
    tour.Look(UIID::CanteenView);
    game.PressBack();
    const ShopController& shops = ShopController::Instance();
    GiftPackPopupView::Show(*shops.GetCommodity(32));
    tour.Look(UIID::GiftPackPopupView, "contents");
    game.PressBack();
    GiftPackPopupView::Show(*shops.GetCommodity(33));
    tour.Look(UIID::GiftPackPopupView, "choice");
    game.PressBack();
    QuickPurchaseView::Show({1, 3, 21, 22});
    tour.Look(UIID::QuickPurchaseView);
    game.PressBack();
    ShopMainView::Show(config::ShopType::Shop);
    tour.Look(UIID::ShopMainView);
}

} // namespace client
