/*
 * Walks through the points race from an unranked first visit to the end of a round, along with the
 * hero sheet and the climb in the ranking. Each route first brings about the state it wants to
 * show: a race command gives a score, passing server time moves the round on, and a hand-made
 * record feeds the ranking change. After time has passed, the routes return to the hall before
 * they open the main view again.
 */
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/pointsrace/views/DailyClearViews.h"
#include "client/features/adventure/pointsrace/views/RaceRoyalMainView.h"
#include "client/features/adventure/pointsrace/views/RankingChangeView.h"
#include "client/features/heroes/roster/views/HeroInfoOverviewMainView.h"
#include "client/features/social/profile/views/PlayerInfoView.h"
#include "tour/Tour.h"

namespace client {

TOUR(PointsRace, First, Advanced) {
    RaceRoyalMainView::Show();
    game.Settle();
    tour.Look("RaceRoyalMainView", "unranked");
    game.Tap("BtnPrepareEntry");
    tour.Look("BattleDeployMainView", "relics");
    game.Tap("ListCardItems/0/BtnIncrease");
    game.Tap("ListCardItems/0/BtnCardIcon");
    tour.Scene("relic-info"); // a copy of the card covers it
    // The copy of the card covers the view, so the mask is tapped to put it away before the hero
    // tab is used.
    game.Tap("CheckMask");
    game.Tap("BtnHeroTab");
    tour.Look("BattleDeployMainView", "heroes");
    // The help button sits inside the slot; tapping it explains the slot, while tapping the slot
    // itself opens the selection.
    game.Tap("BackupFightSlot/BtnHelp");
    tour.Look("BattleDeployMainView", "slot-help");
    game.Tap("BackupFightSlot");
    tour.Visit("FightSlotSelectionPopupView");
}

TOUR(PointsRace, Ranked, Advanced, .commands = {"race $player 3000"}) {
    RaceRoyalMainView::Show();
    game.Settle();
    tour.Look("RaceRoyalMainView", "ranked");
    game.Tap("Header/LoaderRankIcon");
    tour.Look("RaceRoyalRuleMainView", "rules");
    game.Tap("BtnGroup");
    tour.Visit("RaceRoyalRuleMainView", "group");
    DailyClearIntroMainView::Show();
    game.Run(2); // the bar fills
    tour.Visit("DailyClearIntroMainView");
    // 16 * 3600 is 57600 seconds, so the main view opened next shows the race sixteen hours
    // further on.
    game.PassServerTime(16 * 3600);
    game.ReturnToHall();
    RaceRoyalMainView::Show();
    game.Settle();
    tour.Look("RaceRoyalMainView", "coins");
    DailyClearMainView::ShowWithCloseBtn();
    tour.Visit("DailyClearMainView");
}

TOUR(PointsRace, Over, Advanced, .commands = {"race $player 3000"}) {
    // Two days are 172800 seconds, which carries the clock past the end of the round, so opening
    // the main view leads to the season's settlement.
    game.PassServerTime(2 * 86400);
    game.ReturnToHall();
    RaceRoyalMainView::Show();
    game.Settle();
    tour.Look("SeasonClearMainView");
    game.Tap("BtnYes");
    tour.Look("SeasonClearShowView", "reward");
    game.Tap("SeasonClearShowView/CloseTab");
    tour.Look("SeasonClearShowView", "group");
}

// The round ends on Thursday at 8, and the next one begins on Friday.
TOUR(PointsRace, Between, Advanced) {
    // The hours add up from one pass to the next: 27 hours lead to the settling state, and 3 more,
    // 30 in all, to the time between rounds. The first pair is written out so that the braces of
    // the second can take its type.
    for (const auto& [hours, state] : {std::pair(27, "settling"), {3, "between"}}) {
        game.PassServerTime(hours * 3600);
        game.ReturnToHall();
        RaceRoyalMainView::Show();
        game.Settle();
        tour.Visit("RaceRoyalMainView", state);
    }
}

TOUR(PointsRace, LineUp, Advanced, .commands = {"race $player 3000"}) {
    // The player's own ID is passed here, so the route needs no second account to show a line-up
    // from the profile.
    PlayerInfoView::ShowBattleDeployInfo(game.PlayerID());
    game.Settle();
    tour.Look("PlayerInfoView", "line-up");
    game.Tap("DefaultFightSlot");
    tour.Visit("HeroInfoOverviewMainView", "other");
}

TOUR(PointsRace, HeroSheet, Advanced) {
    HeroInfoOverviewMainView::Show(FightSlot::None, 1);
    tour.Visit("HeroInfoOverviewMainView");
}

TOUR(PointsRace, Climb, Advanced) {
    // Rising from rank 5 to rank 2 passes three players, so the loop adds three. Their scores are
    // 3500, 3000 and 2500, between the old 1200 and the new 4200, and their IDs -1 to -3 can't
    // clash with the player's 1.
    RankingRise change{.PreRanking = 5, .CurRanking = 2, .PreScore = 1200, .Player = {.UID = 1, .Score = 4200}};
    for (int32_t i = 1; i <= 3; i++)
        change.TranscendPlayers.push_back({.UID = -i, .Score = 4000 - 500 * i, .IsFake = true});
    RankingChangeView::Show(change, {});
    game.Run(5); // the player's row rises
    tour.Visit("RankingChangeView");
}

} // namespace client
