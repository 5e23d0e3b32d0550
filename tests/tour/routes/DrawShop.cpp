#include "client/features/shop/drawshop/views/ShopDrawView.h"
#include "protocol/Types.h"
#include "tour/Tour.h"

namespace client {

TOUR(DrawShop, Box, Advanced) {
    ShopDrawView::Show(protocol::ShopDrawType::RaceRoyalShopDrawType);
    tour.Look(UIID::ShopDrawView);
    game.Tap("ButtonReviewPool");
    tour.Visit(UIID::RewardPoolView);
    game.Tap("BtnTimesReward"); // the first reward isn't reached yet
    tour.Visit(UIID::DrawTimesRewardView);
    game.Tap("drawMultiTime");
    game.Run(1);
    tour.Scene("dive");
    game.RunUntil([&] { return game.IsOpen(UIID::DrawPopupView); });
    tour.Look(UIID::DrawPopupView);
    game.Tap("drawAgain");
    game.RunUntil([&] { return game.IsOpen(UIID::ShopDrawFrontFxView); });
    tour.Look(UIID::ShopDrawFrontFxView, {}, 0.3);
    game.RunUntil([&] { return game.IsOpen(UIID::DrawPopupView); });
    game.Run(1);
    game.Tap("yesBtn");
    tour.Look(UIID::ShopDrawView, "reward-ready");
}

} // namespace client
