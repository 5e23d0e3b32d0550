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
    RacingController::Instance().UpdateTaskProcess(1200);
    UIManager::Instance().Show(UIID::RacingMainView);
    tour.Look(UIID::RacingMainView);
    game.Tap("btnNext");
    tour.Look(UIID::RacingMainView, "second");
    RacingController::Instance().UpdateTaskProcess(5000);
    game.Tap("BtnMaxRewardEntry");
    tour.Visit(UIID::RacingMaxRewardWnd);
}

TOUR(Racing, Weekend, Advanced) { // when rewards are higher
    game.PassServerTime(3 * 86400);
    game.ReturnToHall();
    UIManager::Instance().Show(UIID::RacingMainView);
    tour.Visit(UIID::RacingMainView, "weekend");
}

TOUR(Racing, Locked, Beginner) {
    UIManager::Instance().Show(UIID::RacingMainView);
    tour.Visit(UIID::RacingMainView, "first-locked");
    UIManager::Instance().Show(UIID::BossRushMainView);
    tour.Visit(UIID::BossRushMainView, "locked");
}

TOUR(Racing, NoChallenge, Beginner, .commands = {"pass $player 111 112"}) {
    UIManager::Instance().Show(UIID::BossRushMainView);
    tour.Look(UIID::BossRushMainView, "no-challenge");
    game.Tap("btnNext");
    tour.Visit(UIID::BossRushMainView, "no-challenge-yet");
}

TOUR(Racing, BossRush, Advanced, .commands = {"pass $player 111"}) {
    UIManager::Instance().Show(UIID::BossRushMainView);
    tour.Look(UIID::BossRushMainView);
    game.Tap("BtnInfo");
    tour.Look(UIID::BossRushMainView, "challenge");
    game.Tap("BtnTipsInfo");
    tour.Look(UIID::BossRushMainView, "mode");
    game.Tap("btnNext");
    tour.Look(UIID::BossRushMainView, "second");
    BossRushController::Instance().UpdateTaskProcess(1300);
    game.Tap("BtnMaxRewardEntry");
    tour.Visit(UIID::BossRushMaxRewardWnd);
    game.Tap("btnPrev");
    game.Run(1);
    game.Tap("BtnMopup");
    tour.Visit(UIID::MopUpView, "free");
}

TOUR(Racing, Ranks, Advanced) {
    PublicRankCollectionView::Show();
    game.Settle();
    tour.Look(UIID::PublicRankCollectionView);
    for (int i = 0; i < 4; i++) {
        game.Tap(Format("PublicRankCollectionView/ListRanks/{0}/BtnRankEntry", i));
        tour.Visit(UIID::PublicRankView, std::to_string(i));
    }
    RankingMainView::ShowInfiniteModeRank(1);
    game.Settle();
    tour.Visit(UIID::RankingMainView, "endless");
    RankingMainView::ShowRankingType(ranking::GameType::Racing);
    game.Settle();
    tour.Visit(UIID::RankingMainView);
}

TOUR(Racing, Prosperity, Advanced) {
    ProsperityDetailView::Show(7, 0);
    tour.Visit(UIID::ProsperityDetailView);
    DpCollectDetailForProsperityRankView::Show(0);
    tour.Visit(UIID::DpCollectDetailForProsperityRankView);
    ArtifactRepairDetailForProsperityRankView::Show(0);
    tour.Visit(UIID::ArtifactRepairDetailForProsperityRankView);
}

} // namespace client
