#include "client/features/shop/purchase/views/GiftPackPopupView.h"
#include "client/features/shop/purchase/views/QuickPurchaseView.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/views/CanteenView.h"
#include "client/features/shop/store/views/PackageShopView.h"
#include "client/features/shop/store/views/ShopMainView.h"
#include "tour/Tour.h"

namespace client {

TOUR(Shop, Page, Advanced) {
    game.Tap("BtnHero"); // opens the neighbouring page, so that it is filled
    game.Run(1);
    game.Tap("BtnShopView");
    tour.Look(UIID::HallView, "goods");
    game.Tap("ListShopType/2");
    game.Tap("btnPurchase");
    game.Tap("yesBtn");
    game.Tap("ListShopType/3");
    game.Run(5.5);
    game.Tap("AdvertisingView/BtnClose");
    game.Run(0.5);
    game.Tap("yesBtn");
    tour.Look(UIID::HallView, "sold-out");
    game.Tap("listTypeLabel/1");
    tour.Look(UIID::HallView, "moon-drops");
    for (int page = 0; page < 3; page++) {
        game.Tap("ShopType2/BtnNext");
        game.Run(1);
    }
    tour.Look(UIID::HallView, "growth-fund");
}

TOUR(Shop, Offers, Advanced) {
    game.Command("offer $player 1");
    game.RunUntil([&] { return game.IsOpen(UIID::GiftBagProgressView); });
    game.PressBack();
    game.RunUntil([&] { return game.IsOpen(UIID::CommodityUnlockView); });
    tour.Look(UIID::CommodityUnlockView, {}, 0.8);
    game.Run(3);
    for (const int offer : {2, 3, 6}) {
        game.Command("offer $player " + std::to_string(offer));
        game.Run(1);
        game.PressBack();
        game.Run(4);
    }
    tour.Look(UIID::HallView, "offers");
    game.Tap("BtnGiftBagEntry/BtnGiftBag");
    tour.Look(UIID::HallEntryExpandView);
}

TOUR(Shop, Parcels, Advanced) {
    PackageShopView::Show();
    tour.Look(UIID::PackageShopView, "daily");
    game.Tap("BtnInfo");
    tour.Look(UIID::PackageShopView, "info");
    PackageShopView::Show(PackageShopView::PackageShopType::Monthly);
    tour.Look(UIID::PackageShopView, "monthly");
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
