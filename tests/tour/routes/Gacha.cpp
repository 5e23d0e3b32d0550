/*
 * Drives the shop's draw machine, its pool pages and the windows about odds and wishes, and
 * captures them at named moments. The draw tour reaches its views by tapping controls until the
 * history, which it opens from code. The order of taps matters throughout, since a control can be
 * tapped once the page that holds it is open.
 */
#include "client/features/shop/gacha/GashaponController.h"
#include "client/features/shop/gacha/views/GachaHistoryView.h"
#include "client/features/shop/gacha/views/GachaPoolInfoWnd.h"
#include "client/features/shop/wishes/views/WishView.h"
#include "tour/Tour.h"

namespace client {

TOUR(Gacha, Draws, Advanced) {
    game.Command("give $player Fodder 12 30");
    game.Tap("BtnShopView");
    game.Run(1);
    game.Tap("listTypeLabel/2");
    tour.Look("HallView", "corner");
    game.Tap("BtnGachaMulti");
    tour.Look("GachaEffectMainView", {}, 0.5);
    // Waits for the view itself, so the pauses of 0.6 and 1 second below count from its opening,
    // however long the effect before it takes.
    game.RunUntil([&] { return game.IsOpen("GachaResultView"); });
    game.Run(0.6);
    tour.Scene("falling");
    game.Run(1);
    tour.Scene("all");
    // Skipping comes after two captures of the unskipped show; tapped earlier, it would cut short
    // what they are meant to catch.
    game.Tap("BtnSkipShow");
    game.Run(0.2);
    tour.Scene("burst");
    game.Run(3);
    tour.Look("GachaResultView", "ten");
    game.Tap("GachaResultView/BtnClose");
    game.Run(1);
    tour.Look("HallView", "after");
    game.Tap("BtnGachaSingle");
    // The single draw waits for the skip button instead of the result view, and so skips as soon
    // as it can.
    game.RunUntil([&] { return game.Find("BtnSkipShow") != nullptr; });
    game.Tap("BtnSkipShow");
    game.Run(3);
    tour.Look("GachaResultView", "one");
    game.Tap("GachaResultView/BtnClose");
    game.Run(1);
    GachaHistoryView::Show(0);
    tour.Look("GachaHistoryView");
    game.Tap("BtnHistoryType");
    tour.Look("GachaHistoryView", "groups");
}

TOUR(Gacha, Page, Advanced) {
    game.Tap("BtnShopView");
    game.Run(1);
    game.Tap("listTypeLabel/2");
    game.Tap("ShopType3/BtnMachine");
    tour.Look("GachaMainView", "corner");
    game.Tap("ListPoolTips/0");
    tour.Look("GachaMainView", "stairs");
    game.Tap("ListPoolTips/1");
    tour.Look("GachaMainView", "festive");
}

TOUR(Gacha, Odds, Advanced) {
    // The pool is dereferenced at once, so the configuration must have a pool with ID 1.
    GachaPoolInfoWnd::Show(*GashaponController::Instance().GetGashaponPoolByID(1));
    tour.Look("GachaPoolInfoWnd", "odds");
    game.Tap("BtnDesc");
    tour.Look("GachaPoolInfoWnd", "rules");
    game.Tap("BtnOverview");
    tour.Look("GachaPoolInfoWnd", "overview");
    game.PressBack();
    WishView::Show(1);
    tour.Look("WishView", "empty");
    game.Tap("WishView/ListSlot/0/LoaderIcon");
    tour.Look("WishView", "chosen");
}

} // namespace client
