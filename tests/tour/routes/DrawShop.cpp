/*
 * This route plays the draw shop from its pool and reward lists to a multiple draw and a repeated
 * one. It waits for windows to open rather than for fixed times, since the draw's animation lies
 * between the tap and the result.
 */
#include "client/features/shop/drawshop/views/ShopDrawView.h"
#include "protocol/Types.h"
#include "tour/Tour.h"

namespace client {

TOUR(DrawShop, Box, Advanced) {
    ShopDrawView::Show(protocol::ShopDrawType::RaceRoyalShopDrawType);
    tour.Look("ShopDrawView");
    game.Tap("ButtonReviewPool");
    tour.Visit("RewardPoolView");
    game.Tap("BtnTimesReward"); // the first reward isn't reached yet
    tour.Visit("DrawTimesRewardView");
    game.Tap("drawMultiTime");
    game.Run(1);
    tour.Scene("dive");
    game.RunUntil([&] { return game.IsOpen("DrawPopupView"); });
    tour.Look("DrawPopupView");
    game.Tap("drawAgain");
    game.RunUntil([&] { return game.IsOpen("ShopDrawFrontFxView"); });
    tour.Look("ShopDrawFrontFxView", {}, 0.3);
    // The result window opens a second time, after the effect of the repeated draw; yesBtn is on
    // it.
    game.RunUntil([&] { return game.IsOpen("DrawPopupView"); });
    game.Run(1);
    game.Tap("yesBtn");
    tour.Look("ShopDrawView", "reward-ready");
}

} // namespace client
