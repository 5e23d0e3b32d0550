// The catalogue of relic cards and weapons.
#include "client/features/heroes/collection/views/BrochureViews.h"
#include "tour/Tour.h"

namespace client {

TOUR(Brochures, All, Advanced) {
    BrochureCatalogView::Show();
    tour.Look(UIID::BrochureCatalogView);
    game.Tap("BtnRelicCatalogItem");
    tour.Look(UIID::CardRelicBrochureMainView);
    game.Tap("ListCollectItems/0");
    tour.Visit(UIID::CardRelicPopupView, "owned");
    game.Tap("ListNotCollectItems/0");
    tour.Visit(UIID::CardRelicPopupView, "missing");
    tour.Leave(UIID::CardRelicBrochureMainView);
    game.Tap("BtnWeaponCatalogItem");
    tour.Look(UIID::WeaponBrochureMainView);
    game.Tap("BtnOpenPanel");
    game.Tap("ListFilterTypes/1/ListFilters/0");
    tour.Look(UIID::WeaponBrochureMainView, "filter");
    game.Tap("BtnOpenPanel");
    tour.Visit(UIID::WeaponBrochureMainView, "filtered");
    tour.Leave(UIID::BrochureCatalogView);
}

} // namespace client
