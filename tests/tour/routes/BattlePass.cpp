/*
 * These two routes drive the battle pass screens and record each state they reach. The first opens
 * the main view and goes through its description, the two purchase views, the hero trial and the
 * extra rewards. The second raises the pass first, so that the end of the level list can be shown.
 * Both end by leaving BattlePassView.
 */
#include "client/features/daily/battlepass/BattlePassController.h"
#include "client/features/daily/battlepass/views/BattlePassPopups.h"
#include "client/features/daily/battlepass/views/BattlePassView.h"
#include "client/features/daily/battlepass/views/HeroTrialLevelMain.h"
#include "config/records/BattlePassDefine.h"
#include "platform/ui/List.h"
#include "tour/Tour.h"

namespace client {

TOUR(BattlePass, Pass, Advanced) {
    BattlePassView::Show();
    tour.Look("BattlePassView");
    game.Tap("BtnInfo");
    tour.Look("BattlePassView", "description");
    game.Tap("BattlePassView/BtnBuyPassTier1");
    tour.Visit("BattlePassPurchaseView");
    game.Tap("BattlePassView/BtnPurchaseLevel");
    game.Tap("BtnAdd");
    tour.Visit("BattlePassPurchaseLevelView");
    game.Tap("BtnHeroTrial");
    tour.Visit("HeroTrialLevelMain");
    BattlePassExtraRewardInfoView::Show();
    tour.Visit("BattlePassExtraRewardInfoView");
    tour.Leave("BattlePassView");
}

TOUR(BattlePass, LastPage, Advanced) {
    BattlePassController& passes = BattlePassController::Instance();
    // The request asks for one less than the maximum, so 49 if MaxLevel() is 50. It settles before
    // the command and OnPassDay change the pass further.
    passes.RequestPurchaseLevel(passes.ActiveBattlePassData()->BattlePassModule->MaxLevel() - 1);
    game.Settle();
    game.Command("errands $player 13");
    passes.OnPassDay();
    game.Settle();
    BattlePassView::Show();
    // The cast is to a reference, so an element of another type under this name throws
    // std::bad_cast instead of skipping the scroll.
    dynamic_cast<ui::List&>(*game.Find("ListPassLevel"))
        .ScrollToView(passes.ActiveBattlePassData()->BattlePassModule->MaxLevel());
    tour.Look("BattlePassView", "last page");
    tour.Leave("BattlePassView");
}

} // namespace client
