/*
 * Looks at the two racing modes, the rankings and the details behind prosperity. What a mode shows
 * depends on the levels passed, so the routes pick them with a pass command or start as a beginner
 * without one. Task progress is set directly on the controllers, which spares the routes from
 * running a race.
 */
#include "client/features/adventure/racing/BossRushController.h"
#include "client/features/adventure/racing/RacingController.h"
#include "client/features/adventure/racing/views/ZoneViews.h"
#include "client/features/adventure/ranks/views/ProsperityViews.h"
#include "client/features/adventure/ranks/views/PublicRankCollectionView.h"
#include "client/features/adventure/ranks/views/RankingMainView.h"
#include "client/features/hall/home/views/HallView.h"
#include "framework/mvc/UIManager.h"
#include "tour/Tour.h"

namespace client {

TOUR(Racing, Race, Advanced, .commands = {"pass $player 101"}) {
    // Progress is set before the window exists, so its first look already has 1200 to show.
    RacingController::Instance().UpdateTaskProcess(1200);
    UIManager::Instance().Show<RacingMainView>();
    tour.Look("RacingMainView");
    game.Tap("btnNext");
    tour.Look("RacingMainView", "second");
    // The window is still open here, and the progress rises from 1200 to 5000 before the rewards
    // are opened.
    RacingController::Instance().UpdateTaskProcess(5000);
    game.Tap("BtnMaxRewardEntry");
    tour.Visit("RacingMaxRewardWnd");
}

TOUR(Racing, Weekend, Advanced) { // when rewards are higher
    // Three days are 259200 seconds. The clock starts on a Wednesday, so this lands on Saturday.
    game.PassServerTime(3 * 86400);
    game.ReturnToHall();
    UIManager::Instance().Show<RacingMainView>();
    tour.Visit("RacingMainView", "weekend");
}

TOUR(Racing, Locked, Beginner) {
    UIManager::Instance().Show<RacingMainView>();
    tour.Visit("RacingMainView", "first-locked");
    UIManager::Instance().Show<BossRushMainView>();
    tour.Visit("BossRushMainView", "locked");
}

// Passing 112 as well as 111 is the one difference in setup from the BossRush route apart from the
// kind of player, and the looks here are for a zone without a challenge.
TOUR(Racing, NoChallenge, Beginner, .commands = {"pass $player 111 112"}) {
    UIManager::Instance().Show<BossRushMainView>();
    tour.Look("BossRushMainView", "no-challenge");
    game.Tap("btnNext");
    tour.Visit("BossRushMainView", "no-challenge-yet");
}

TOUR(Racing, BossRush, Advanced, .commands = {"pass $player 111"}) {
    UIManager::Instance().Show<BossRushMainView>();
    tour.Look("BossRushMainView");
    game.Tap("BtnInfo");
    tour.Look("BossRushMainView", "challenge");
    game.Tap("BtnTipsInfo");
    tour.Look("BossRushMainView", "mode");
    game.Tap("btnNext");
    tour.Look("BossRushMainView", "second");
    // The score is set while the window is open, before the reward entry is tapped.
    BossRushController::Instance().UpdateTaskProcess(1300);
    game.Tap("BtnMaxRewardEntry");
    tour.Visit("BossRushMaxRewardWnd");
    // This undoes the earlier btnNext, since the free mop-up is taken from the first zone. The
    // second of running lets the page turn before the button is tapped.
    game.Tap("btnPrev");
    game.Run(1);
    game.Tap("BtnMopup");
    tour.Visit("MopUpView", "free");
}

TOUR(Racing, Ranks, Advanced) {
    PublicRankCollectionView::Show();
    game.Settle();
    tour.Look("PublicRankCollectionView");
    for (int i = 0; i < 5; i++) {
        // The index chooses the row and also names the look: for i = 2 the tap goes to ListRanks/2
        // and the look is called 2. The path starts from the collection view, so that view has to
        // be in place for all five rounds.
        game.Tap(Format("PublicRankCollectionView/ListRanks/{0}/BtnRankEntry", i));
        tour.Visit("PublicRankView", std::to_string(i));
    }
    RankingMainView::ShowInfiniteModeRank(1);
    game.Settle();
    tour.Visit("RankingMainView", "endless");
    RankingMainView::ShowRankingType(ranking::GameType::Racing);
    game.Settle();
    tour.Visit("RankingMainView");
}

TOUR(Racing, Prosperity, Advanced) {
    // These three detail views are opened directly, without going through a ranking row.
    ProsperityDetailView::Show(8, 0);
    tour.Visit("ProsperityDetailView");
    DpCollectDetailForProsperityRankView::Show(0);
    tour.Visit("DpCollectDetailForProsperityRankView");
    ArtifactRepairDetailForProsperityRankView::Show(0);
    tour.Visit("ArtifactRepairDetailForProsperityRankView");
}

} // namespace client
