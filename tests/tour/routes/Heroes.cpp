// The hall's hero page with its tabs, and the windows that it opens.
#include "client/features/character/views/AdventureLvNewView.h"
#include "client/features/heroes/views/HeroExpWindows.h"
#include "tour/Tour.h"

namespace client {

TOUR(Heroes, Page, Advanced) {
    game.Tap("BtnHero");
    tour.Look(UIID::HallView, "abilities");
    game.Tap("BtnEquip");
    tour.Look(UIID::HallView, "equipment");
    game.Tap("BtnImprove");
    tour.Look(UIID::HallView, "improvement");
    game.Tap("ListHero/2");
    tour.Look(UIID::HallView, "not owned");
}

TOUR(Heroes, Windows, Advanced) {
    game.Tap("BtnHero");
    game.Tap("BtnAttrHelp");
    tour.Visit(UIID::AttributePopupView);
    game.Tap("BtnHeroDesc");
    tour.Visit(UIID::HeroStoryPopupView);
    game.Tap("BtnHeroCostume");
    tour.Visit(UIID::HeroCostumeView);
    game.Tap("BtnImprove");
    game.Tap("BtnAwaken");
    tour.Visit(UIID::AwakenMainView);
    HeroExpFodderPurchasePopupView::Show(1);
    tour.Visit(UIID::HeroExpFodderPurchasePopupView);
    HeroLvFastForwardWnd::Show(1);
    tour.Visit(UIID::HeroLvFastForwardWnd);
    AdventureLvNewView::Show();
    tour.Visit(UIID::AdventureLvNewView);
}

} // namespace client
