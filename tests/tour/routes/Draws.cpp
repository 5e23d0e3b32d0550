/*
 * These routes show the activities in which a player spends fodder or tokens on draws and
 * exchanges. Their commands hand out the currency and, for some, open a festival, whose number
 * must be the one passed to Show. The routes then move between the pages of a window by its label
 * list and let each draw finish before they go on.
 */
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/activities/theme/FestivalActivityMain.h"
#include "client/features/daily/activities/views/ActivityMain.h"
#include "client/features/daily/activities/views/FodderCollectionView.h"
#include "framework/time/TimeUtility.h"
#include "tour/Tour.h"

namespace client {

// Quests, a card board, and exchanges.
TOUR(Draws, Festival, Advanced, .commands = {"give $player Fodder 201 100"}) {
    game.Command("quest $player 851 Completed");
    game.Command("quest $player 852 Rewarded");
    // The quest states were changed by commands, so a new login lets the client take them over
    // before the window opens.
    game.LogInAgain();
    FestivalActivityMain::Show(1);
    game.Tap("ListLabel/2");
    tour.Look("FestivalActivityMain", "quests");
    // A day of server time has to pass before the route turns to the card board and draws there.
    game.PassServerTime(TimeUtility::DaySeconds);
    game.Tap("ListLabel/3");
    game.Tap("FestivalActivityMain/BtnDraw");
    game.Run(3);
    tour.Look("FestivalActivityMain", "board");
    game.Tap("ListLabel/4");
    tour.Visit("FestivalActivityMain", "exchanges");
}

TOUR(Draws, Roulette, Advanced, .commands = {"festival 6 86400", "give $player Fodder 201 100"}) {
    FestivalActivityMain::Show(6);
    tour.Look("FestivalActivityMain", "roulette");
    game.Tap("ListLabel/1");
    tour.Visit("FestivalActivityMain", "market");
}

TOUR(Draws, Doors, Advanced, .commands = {"festival 7 86400", "give $player Fodder 201 100"}) {
    FestivalActivityMain::Show(7);
    // Opens two doors one after the other and lets each finish, so that the picture shows both.
    for (const char* card : {"DrawSlotList/0", "DrawSlotList/1"}) {
        game.Tap(card);
        game.Run(3);
    }
    tour.Visit("FestivalActivityMain", "doors");
}

TOUR(Draws, Turntable, Advanced, .commands = {"give $player Token 94 20"}) {
    // The activity is dereferenced at once, so number 201 must exist among the local activities.
    ChallengeActivityMain::Show(*LocalActivityController::Instance().GetActivity(201));
    tour.Look("ChallengeActivityMain");
    // Animations are switched off before the first draw. After that each draw needs one step back
    // to close its result, or the next button would stay covered.
    game.Tap("BtnSkipAnim");
    game.Tap("BtnMultiDraw");
    game.PressBack();
    game.Tap("BtnMultiDraw");
    game.PressBack();
    game.Tap("BtnSingleDraw");
    game.PressBack();
    tour.Look("ChallengeActivityMain", "after draws");
    game.Tap("BtnInfo");
    game.Tap("BtnChance");
    tour.Look("DrawInfoView");
    game.PressBack();
    game.Tap("BtnRedeem");
    tour.Visit("ActivityModuleView");
}

TOUR(Draws, Collection, Advanced, .commands = {"give $player Fodder 201 100"}) {
    // The collection is opened by its number, and its quest button leads on to the general
    // activity window.
    FodderCollectionView::Show(4);
    tour.Look("FodderCollectionView");
    game.Tap("BtnQuest");
    tour.Visit("GeneralActivityMain");
}

TOUR(Draws, FestivalShop, Advanced, .commands = {"give $player Fodder 201 100"}) {
    // The shop is entered by its button in the hall, so this route also depends on that entry
    // being there.
    game.Tap("BtnFestivalShop");
    tour.Look("FestivalShopView", "stall");
    game.Tap("ListLabel/1");
    tour.Visit("FestivalShopView", "basket");
}

} // namespace client
