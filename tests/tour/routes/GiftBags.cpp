/*
 * Triggers six gift offers by server command and visits the view that each one opens, then shows
 * the hero gift bag directly in two variants. Every offer is awaited and visited before the next
 * is sent.
 */
#include "client/features/shop/giftbags/views/GiftBagAscendViews.h"
#include "client/features/shop/giftbags/views/GiftBagHeroView.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/purchase/CommodityHelper.h"
#include "client/features/shop/store/ShopController.h"
#include "tour/Tour.h"

namespace client {

TOUR(GiftBags, Offers, Advanced) {
    const std::pair<int, NamedView> offers[] = {{1, "GiftBagProgressView"},   {22, "GiftBagHeroCultivationView"},
                                                {3, "GiftBagSkillStoneView"}, {6, "GiftBagAscend1View"},
                                                {23, "GiftBagAscend0View"},   {21, "GiftBagHeroView"}};
    for (const auto& [offer, view] : offers) {
        // The command takes the offer's number, while the view's name is what the wait checks:
        // offer 22, for example, must open GiftBagHeroCultivationView.
        game.Command("offer $player " + std::to_string(offer));
        game.RunUntil([&] { return game.IsOpen(view); });
        tour.Visit(view);
        // Offer 6 alone is expected to bring up a second view, which is awaited after the visit to
        // the first.
        if (offer == 6) {
            game.RunUntil([&] { return game.IsOpen("CommodityUnlockView"); });
            tour.Look("CommodityUnlockView", "ascend", 0.8);
        }
        game.Run(4); // until it has moved to its entry
    }
    GiftBagHeroView::Show(3);
    tour.Visit("GiftBagHeroView", "videos");
    GiftBagHeroView::Show(2); // without videos
    tour.Look("GiftBagHeroView", "picture");
}

} // namespace client
