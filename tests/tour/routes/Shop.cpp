/*
 * Goes through the shop as a page of the hall and as windows of its own, and through the offers
 * that open by themselves. The first route reaches the shop by taps and buys until goods are sold
 * out. The offers are started by commands, and the parcels and other windows are opened directly
 * by their views.
 */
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
    tour.Look("HallView", "goods");
    game.Tap("ListShopType/2");
    game.Tap("yesBtn");
    game.Tap("ListShopType/3");
    // The advert has to play before it can be closed, and the confirmation comes after that.
    game.Run(5.5);
    game.Tap("AdvertisingView/BtnClose");
    game.Run(0.5);
    game.Tap("yesBtn");
    tour.Look("HallView", "sold-out");
    game.Tap("listTypeLabel/1");
    tour.Look("HallView", "moon-drops");
    // Three taps lead from the first page to the fourth, with a second after each for the page to
    // turn before the next tap.
    for (int page = 0; page < 3; page++) {
        game.Tap("ShopType2/BtnNext");
        game.Run(1);
    }
    tour.Look("HallView", "growth-fund");
}

TOUR(Shop, Offers, Advanced) {
    // The first offer brings two windows, one after the other; the second is waited for only after
    // the first has been closed.
    game.Command("offer $player 1");
    game.RunUntil([&] { return game.IsOpen("GiftBagProgressView"); });
    game.PressBack();
    game.RunUntil([&] { return game.IsOpen("CommodityUnlockView"); });
    tour.Look("CommodityUnlockView", {}, 0.8);
    game.Run(3);
    // The other offers are opened and closed in turn, so that the hall has several of them to
    // show. The first round sends the command with offer 2, then come 3 and 6.
    for (const int offer : {2, 3, 6}) {
        game.Command("offer $player " + std::to_string(offer));
        game.Run(1);
        game.PressBack();
        game.Run(4);
    }
    tour.Look("HallView", "offers");
    game.Tap("BtnGiftBagEntry/BtnGiftBag");
    tour.Look("HallEntryExpandView");
}

TOUR(Shop, Parcels, Advanced) {
    PackageShopView::Show();
    tour.Look("PackageShopView", "daily");
    game.Tap("BtnInfo");
    tour.Look("PackageShopView", "info");
    // Daily is what the view shows without an argument; the other two types are asked for by name.
    PackageShopView::Show(PackageShopView::PackageShopType::Weekly);
    tour.Look("PackageShopView", "weekly");
    PackageShopView::Show(PackageShopView::PackageShopType::Monthly);
    tour.Look("PackageShopView", "monthly");
}

TOUR(Shop, Windows, Advanced) {
    CanteenView::Show();
    tour.Look("CanteenView");
    game.PressBack();
    CanteenView::JumpTo(config::ShopType::Canteen, 2, 6);
    tour.Look("CanteenView", "screws");
    game.PressBack();
    const ShopController& shops = ShopController::Instance();
    // Commodities 32 and 33 are dereferenced without a check, so the shop data must contain both.
    GiftPackPopupView::Show(*shops.GetCommodity(32));
    tour.Look("GiftPackPopupView", "contents");
    game.PressBack();
    GiftPackPopupView::Show(*shops.GetCommodity(33));
    tour.Look("GiftPackPopupView", "choice");
    game.PressBack();
    QuickPurchaseView::Show({1, 3, 21, 22});
    tour.Look("QuickPurchaseView");
    game.PressBack();
    ShopMainView::Show(config::ShopType::Shop);
    tour.Look("ShopMainView");
}

} // namespace client
