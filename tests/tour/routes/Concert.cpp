/*
 * This route follows the concert festival from its main view through the lobby to the quests and
 * exchanges. Its commands open festival 2 and prepare tokens and quests, and the number has to
 * match the one given to Show.
 */
#include "client/features/daily/activities/concert/BeatActivityLobbyView.h"
#include "client/features/daily/activities/concert/BeatActivityMainView.h"
#include "client/features/daily/activities/concert/BeatActivityModuleView.h"
#include "tour/Tour.h"

namespace client {

TOUR(Concert, Concert, Advanced,
     .commands = {"festival 2 86400", "give $player Token 94 60", "quest $player 863 Completed"}) {
    game.Command("quest $player 861 Completed");
    BeatActivityMainView::Show(2);
    tour.Look("BeatActivityMainView", "open");
    game.Tap("BtnInfo");
    tour.Look("BeatActivityMainView", "info");
    game.Tap("nextBtn");
    tour.Look("BeatActivityMainView", "locked");
    game.Tap("ComLobby");
    tour.Look("BeatActivityLobbyView");
    game.Tap("BtnDailyQuest");
    tour.Look("BeatActivityModuleView", "daily");
    game.PressBack();
    game.Tap("BtnRewardQuest");
    tour.Look("BeatActivityModuleView", "applause");
    // Here the path names the view, because the main view has a ComLobby of its own.
    game.Tap("BeatActivityModuleView/ComLobby");
    tour.Visit("BeatActivityModuleView", "exchanges");
}

} // namespace client
