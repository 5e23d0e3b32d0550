// The catalogue of relic cards and weapons.
#include "client/features/heroes/collection/views/BrochureViews.h"
#include "tour/Tour.h"

namespace client {

// Goes through the relic cards first and returns to the catalogue for the weapons, since both
// buttons are on the catalogue view.
TOUR(Brochures, All, Advanced) {
    BrochureCatalogView::Show();
    tour.Look("BrochureCatalogView");
    game.Tap("BtnRelicCatalogItem");
    tour.Look("CardRelicBrochureMainView");
    game.Tap("ListCollectItems/0");
    tour.Visit("CardRelicPopupView", "owned");
    game.Tap("ListNotCollectItems/0");
    tour.Visit("CardRelicPopupView", "missing");
    tour.Leave("CardRelicBrochureMainView");
    game.Tap("BtnWeaponCatalogItem");
    tour.Look("WeaponBrochureMainView");
    // The same button opens the filter panel and, after a filter is chosen, closes it again, which
    // gives the "filter" and "filtered" pictures.
    game.Tap("BtnOpenPanel");
    game.Tap("ListFilterTypes/1/ListFilters/0");
    tour.Look("WeaponBrochureMainView", "filter");
    game.Tap("BtnOpenPanel");
    tour.Visit("WeaponBrochureMainView", "filtered");
    tour.Leave("BrochureCatalogView");
}

} // namespace client
