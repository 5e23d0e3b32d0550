// The retinues: the line-up, the bag, the choice for a slot, and the explanation.
#include "client/features/heroes/retinues/views/RetinueMainView.h"
#include "tour/Tour.h"

namespace client {

TOUR(Retinues, LineUp, Advanced) {
    RetinueMainView::Show();
    tour.Look(UIID::RetinueMainView, "empty");
    game.Tap("ComMainSlot");
    tour.Look(UIID::RetinueSelectView, "placing");
    game.Tap("ListSelector/0/BtnRetinueFight");
    game.Tap("ListHelperSlots/0");
    game.Tap("ListSelector/0/BtnRetinueFight");
    tour.Look(UIID::RetinueMainView, "fighting");
    game.Tap("ListHelperSlots/0");
    game.Tap("ListBtn/1");
    tour.Visit(UIID::RetinueSelectView, "replacing");
    tour.Leave(UIID::GeneralRetinuePopup);
    game.Tap("BtnRetinueBag");
    tour.Look(UIID::RetinueBagView);
    game.Tap("BtnRetinueFilterFold");
    tour.Visit(UIID::RetinueBagView, "filter");
    game.Tap("BtnAttributeDetail");
    tour.Visit(UIID::RetinueInfoWnd);
    tour.Leave(UIID::RetinueMainView);
}

} // namespace client
