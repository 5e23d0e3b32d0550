// The hall's hero page with its tabs, and the windows that it opens.
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/roster/views/HeroExpFodderReturnView.h"
#include "client/features/heroes/roster/views/HeroExpWindows.h"
#include "client/features/heroes/roster/views/HeroStoryViews.h"
#include "client/features/heroes/roster/views/HeroSuccessMainView.h"
#include "config/DataTableManager.h"
#include "config/records/HeroStoryDefine.h"
#include "tour/Tour.h"

namespace client {

TOUR(Heroes, Page, Advanced) {
    game.Tap("BtnHero");
    tour.Look("HallView", "abilities");
    game.Tap("ComHeroWeaponType");
    tour.Look("HallView", "usable weapons");
    game.Tap("BtnEquip");
    tour.Look("HallView", "equipment");
    game.Tap("BtnImprove");
    tour.Look("HallView", "improvement");
    // Raises the level in the client's data alone, with no request to the server. The page does
    // not learn of such a change by itself, hence the refresh command on the next line.
    HeroController::Instance().GetHeroData(1)->Level = HeroData::HeroMaxLevel();
    SendViewCmd(UICMD::RefreshHeroInfo);
    game.Tap("ImproveTab/ListCapabilityLabels/1/LoaderIcon");
    tour.Look("HallView", "at the cap");
    // Picks a hero that the player lacks, for the page's other state.
    game.Tap("ListHero/2");
    tour.Look("HallView", "not owned");
}

TOUR(Heroes, Windows, Advanced) {
    game.Tap("BtnHero");
    game.Tap("BtnAttrHelp");
    // The path names the window as well as the list, which tells this help button apart from
    // others of the same name.
    game.Tap("AttributePopupView/ListAttrs/0/BtnHelp");
    tour.Visit("AttributePopupView");
    game.Tap("BtnHeroDesc");
    tour.Visit("HeroStoryPopupView");
    HeroStoryView::Show(config::DataTableManager::Instance().ConfigData()->HeroStory[0]);
    tour.Visit("HeroStoryView");
    game.Tap("BtnHeroCostume");
    tour.Visit("HeroCostumeView");
    game.Tap("BtnImprove");
    // Written straight into the hero's data before the window opens, so that there is consumed
    // fodder to return.
    HeroController::Instance().GetHeroData(1)->AccConsumeHeroExpCostFodderNum = 30;
    HeroExpFodderReturnView::Show(1);
    game.Tap("BtnHelp");
    tour.Visit("HeroExpFodderReturnView");
    game.Tap("BtnAwaken");
    tour.Visit("AwakenMainView");
    HeroExpFodderPurchasePopupView::Show(1);
    tour.Visit("HeroExpFodderPurchasePopupView");
    HeroLvFastForwardWnd::Show(1);
    tour.Visit("HeroLvFastForwardWnd");
    // No upgrade takes place here. The window needs two differing sets of properties, so hero 2
    // supplies one and hero 1 the other; using hero 1 for both would leave no difference to show.
    const auto now = AttributeUtility::GetPropertiesFromAll(1);
    HeroSuccessMainView::Show(HeroSuccessMainView::SuccessType::Upgrade, 1, AttributeUtility::GetPropertiesFromAll(2),
                              now, 9);
    tour.Visit("HeroSuccessMainView");
}

} // namespace client
