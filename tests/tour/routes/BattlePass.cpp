#include "client/features/battlepass/BattlePassController.h"
#include "client/features/battlepass/views/BattlePassPopups.h"
#include "client/features/battlepass/views/BattlePassView.h"
#include "client/features/battlepass/views/HeroTrialLevelMain.h"
#include "config/records/BattlePassDefine.h"
#include "tour/Tour.h"

namespace client {

TOUR(BattlePass, Pass, Advanced) {
    game.Tap("BtnBattleEntry");
    tour.Look(UIID::BattlePassView);
    game.Tap("BtnInfo");
    tour.Look(UIID::BattlePassView, "description");
    game.Tap("BattlePassView/BtnBuyPassTier1");
    tour.Visit(UIID::BattlePassPurchaseView);
    game.Tap("BattlePassView/BtnPurchaseLevel");
    game.Tap("BtnAdd");
    tour.Visit(UIID::BattlePassPurchaseLevelView);
    game.Tap("BtnHeroTrial");
    tour.Visit(UIID::HeroTrialLevelMain);
    BattlePassExtraRewardInfoView::Show();
    tour.Visit(UIID::BattlePassExtraRewardInfoView);
    tour.Leave(UIID::BattlePassView);
}

} // namespace client
