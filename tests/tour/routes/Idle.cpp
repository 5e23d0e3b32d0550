#include "client/features/idle/AfkController.h"
#include "client/features/idle/AfkEvent.h"
#include "client/features/idle/views/AfkEventViews.h"
#include "client/features/idle/views/AfkMainView.h"
#include "client/features/territory/views/TerritoryView.h"
#include "framework/mvc/UIManager.h"
#include "tour/Tour.h"

namespace client {

TOUR(Idle, Main, Advanced) {
    AfkMainView::Show(true);
    game.Settle();
    tour.Look(UIID::AfkEventAnimWnd, {}, 0.5);
    game.Run(4);
    tour.Look(UIID::AfkMainView);
    game.Tap("AfkMainView/Rate");
    tour.Look(UIID::AfkMainView, "rate");
    game.Tap("BtnAfkEventLevel");
    tour.Look(UIID::AfkMainView, "errands");
    game.Tap("BtnCheckAfkIncome");
    tour.Visit(UIID::AfkTreasureInfoView);
    game.Tap("BtnAccelerate");
    tour.Visit(UIID::AfkAccelerateView);
    game.Tap("BtnAfkTeamSetting");
    tour.Look(UIID::AfkTeamView);
    game.Tap("ComHeroDispatch/ListSlot/0");
    tour.Look(UIID::AfkTeamView, "hero");
    game.Tap("ComHeroDispatch/ListSlot/1");
    tour.Visit(UIID::AfkDispatchView);
}

TOUR(Idle, Errand, Advanced) {
    AfkMainView::Show();
    game.Settle();
    AfkEventView::Show();
    tour.Visit(UIID::AfkEventView, "light");
    AfkEventController::Instance().UpdateData(true);
    AfkEventView::Show();
    tour.Visit(UIID::AfkEventView, "prepare");
    AfkEventView::Show();
    game.Tap("BtnEvent1");
    tour.Visit(UIID::AfkEventView, "preparing");
    AfkEventController::Instance().GiveUp();
    AfkEventView::Show();
    tour.Visit(UIID::AfkEventView, "over");
}

TOUR(Idle, Beginning, Beginner) {
    AfkMainView::Show();
    game.Settle();
    game.Run(2);
    tour.Visit(UIID::AfkMainView, "beginning");
    UIManager::Instance().Show(UIID::AfkTreasureInfoView);
    tour.Visit(UIID::AfkTreasureInfoView, "beginning");
}

TOUR(Territory, Town, Advanced) {
    TerritoryView::Show();
    tour.Visit(UIID::TerritoryView);
}

TOUR(Territory, Locked, Beginner) {
    TerritoryView::Show();
    tour.Visit(UIID::TerritoryView, "locked");
}

} // namespace client
