/*
 * Covers the idle income, its errands and the territory, for advanced and beginning players. The
 * main view leads by taps to the income, acceleration and team windows. Errand states are not
 * played out: the tour hands messages to the event controller, as the server would, and reopens
 * the view for each. Other tours move the server's clock or start with a beginner to reach the
 * remaining states.
 */
#include "client/features/daily/idle/AfkController.h"
#include "client/features/daily/idle/AfkEvent.h"
#include "client/features/daily/idle/views/AfkEventViews.h"
#include "client/features/daily/idle/views/AfkMainView.h"
#include "client/features/hall/territory/views/TerritoryView.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeController.h"
#include "protocol/Types.h"
#include "tour/Tour.h"

namespace client {

// A declaration is enough, because the type serves only as a template argument for the UI manager.
class AfkTreasureInfoView;

TOUR(Idle, Main, Advanced) {
    AfkMainView::Show(true);
    game.Settle();
    tour.Look("AfkEventAnimWnd", {}, 0.5);
    game.Run(4);
    tour.Look("AfkMainView");
    game.Tap("AfkMainView/Rate");
    tour.Look("AfkMainView", "rate");
    game.Tap("BtnAfkEventLevel");
    tour.Look("AfkMainView", "errands");
    game.Tap("BtnCheckAfkIncome");
    tour.Visit("AfkTreasureInfoView");
    game.Tap("BtnAccelerate");
    tour.Visit("AfkAccelerateView");
    game.Tap("BtnAfkTeamSetting");
    tour.Look("AfkTeamView");
    game.Tap("ComHeroDispatch/ListSlot/0");
    tour.Look("AfkTeamView", "hero");
    game.Tap("ComHeroDispatch/ListSlot/1");
    tour.Visit("AfkDispatchView");
}

TOUR(Idle, Errand, Advanced) {
    AfkMainView::Show();
    game.Settle();
    AfkEventView::Show();
    tour.Visit("AfkEventView", "light");
    // The states that the server sends after a battle.
    const int64_t now = TimeController::Instance().GetGameTime();
    const protocol::AutoCombatEvent light{.Id = 1, .LevelId = 131, .RefreshTime = now, .FightTimes = 2};
    const protocol::AutoCombatEvent hard{
        .Id = 1, .Difficulty = protocol::AutoCombatDifficulty::Hard, .LevelId = 133, .RefreshTime = now};
    // Both copies differ from the hard errand in their start time alone. Without one it can still
    // be prepared; started now, it is preparing; started 7200 seconds, or two hours, ago, it is
    // ready.
    protocol::AutoCombatEvent waiting = hard;
    waiting.StartTime = now;
    protocol::AutoCombatEvent ready = hard;
    ready.StartTime = now - 7200;
    // The first pair spells out its type, and the braced ones after it take that type over.
    for (const auto& [event, state] :
         {std::pair(light, "again"), {hard, "prepare"}, {waiting, "preparing"}, {ready, "ready"}}) {
        // The controller must hold the new state before the view is shown.
        AfkEventController::Instance().RefreshAfkEventData(event);
        AfkEventView::Show();
        tour.Visit("AfkEventView", state);
    }
    AfkEventController::Instance().GiveUp();
    AfkEventView::Show();
    tour.Visit("AfkEventView", "over");
}

TOUR(Idle, Weekend, Advanced) {
    // Moves the server on by three days, or 259200 seconds; the return to the hall comes before
    // the idle view is opened.
    game.PassServerTime(3 * 86400);
    game.ReturnToHall();
    AfkMainView::Show();
    game.Run(5);
    tour.Look("AfkMainView", "weekend");
    game.Tap("BtnAccelerate");
    tour.Visit("AfkAccelerateView", "weekend");
}

TOUR(Idle, Beginning, Beginner) {
    AfkMainView::Show();
    game.Settle();
    game.Run(2);
    tour.Visit("AfkMainView", "beginning");
    UIManager::Instance().Show<AfkTreasureInfoView>();
    tour.Look("AfkTreasureInfoView", "beginning");
    // Spends on upgrades four times, with a pause after each for its show, to arrive at a player
    // who has little left.
    for (int i = 0; i < 4; i++) {
        game.Tap("UpgradeBtn");
        game.Run(4);
    }
    tour.Visit("AfkTreasureInfoView", "poor");
}

TOUR(Territory, Town, Advanced) {
    TerritoryView::Show();
    tour.Visit("TerritoryView");
}

TOUR(Territory, Locked, Beginner) {
    TerritoryView::Show();
    tour.Visit("TerritoryView", "locked");
}

} // namespace client
