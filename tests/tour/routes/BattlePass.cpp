#include "client/features/daily/battlepass/BattlePassController.h"
#include "client/features/daily/battlepass/views/BattlePassPopups.h"
#include "client/features/daily/battlepass/views/BattlePassView.h"
#include "client/features/daily/battlepass/views/HeroTrialLevelMain.h"
#include "config/records/BattlePassDefine.h"
#include "platform/ui/List.h"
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

TOUR(BattlePass, LastPage, Advanced) {
    BattlePassController& passes = BattlePassController::Instance();
    passes.RequestPurchaseLevel(passes.ActiveBattlePassData()->BattlePassModule->MaxLevel() - 1);
    game.Settle();
    game.Command("errands $player 13");
    passes.OnPassDay();
    game.Settle();
    game.Tap("BtnBattleEntry");
    dynamic_cast<ui::List&>(*game.Find("ListPassLevel"))
        .ScrollToView(passes.ActiveBattlePassData()->BattlePassModule->MaxLevel());
    tour.Look(UIID::BattlePassView, "last page");
    tour.Leave(UIID::BattlePassView);
}

} // namespace client
