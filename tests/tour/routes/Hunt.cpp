/*
 * Visits the monster hunt of a running festival: its main window, quests, exchange, handbook and
 * bag. The setup commands start the festival and grant the tokens, fodder and monsters, and one
 * quest is marked completed before the window opens. From there the tour moves by taps, leaving
 * each side window before it uses the next entry.
 */
#include "client/features/daily/activities/catching/CatchMonsterMainWnd.h"
#include "tour/Tour.h"

namespace client {

TOUR(Hunt, Hunt, Advanced,
     .commands = {"festival 3 86400", "give $player Token 97 60", "give $player Fodder 15 3",
                  "give $player Monster 1 4", "give $player Monster 12 2", "give $player Monster 23 1"}) {
    game.Command("quest $player 871 Completed");
    CatchMonsterMainWnd::Show();
    tour.Look("CatchMonsterMainWnd");
    game.Tap("BtnQuestEntry");
    tour.Visit("CatchMonsterQuestMainWnd");
    game.Tap("BtnExchangeEntry");
    tour.Look("GeneralActivityMain", "hunt");
    game.Tap("ListExchange/1");
    tour.Visit("GeneralExchangePopup", "hunt");
    game.PressBack();
    game.Tap("PlayerIcon");
    tour.Visit("GeneralActivityComponentMain", "hunt");
    game.Tap("BtnHandbook");
    tour.Look("CatchMonsterBrochureMain");
    game.Tap("ListCategory/0/ListMonster/0");
    tour.Visit("MonsterBrochureInfo");
    game.Tap("BtnBagEntry");
    game.Tap("BtnSort");
    tour.Visit("MonsterBagWnd");
}

} // namespace client
