#include "client/features/shop/giftbags/views/GiftBagAscendViews.h"
#include "client/features/shop/giftbags/views/GiftBagHeroView.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/purchase/CommodityHelper.h"
#include "client/features/shop/store/ShopController.h"
#include "tour/Tour.h"

namespace client {

TOUR(GiftBags, Offers, Advanced) {
    const std::pair<int, int32_t> offers[] = {{1, UIID::GiftBagProgressView},   {22, UIID::GiftBagHeroCultivationView},
                                              {3, UIID::GiftBagSkillStoneView}, {6, UIID::GiftBagAscend1View},
                                              {23, UIID::GiftBagAscend0View},   {21, UIID::GiftBagHeroView}};
    for (const auto& [offer, view] : offers) {
        game.Command("offer $player " + std::to_string(offer));
        game.RunUntil([&] { return game.IsOpen(view); });
        tour.Visit(view);
        if (offer == 6) {
            game.RunUntil([&] { return game.IsOpen(UIID::CommodityUnlockView); });
            tour.Look(UIID::CommodityUnlockView, "ascend", 0.8);
        }
        game.Run(4); // until it has moved to its entry
    }
    GiftBagHeroView::Show(3);
    tour.Visit(UIID::GiftBagHeroView, "videos");
    GiftBagHeroView::Show(2); // without videos
    tour.Look(UIID::GiftBagHeroView, "picture");
}

} // namespace client
