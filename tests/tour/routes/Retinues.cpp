// The retinues: the line-up, the bag, the choice for a slot, and the explanation.
#include "client/features/heroes/retinues/views/RetinueMainView.h"
#include "tour/Tour.h"

namespace client {

TOUR(Retinues, LineUp, Advanced) {
    RetinueMainView::Show();
    tour.Look("RetinueMainView", "empty");
    game.Tap("ComMainSlot");
    tour.Look("RetinueSelectView", "placing");
    // The main slot was tapped first, so this retinue goes there; the next two taps do the same
    // for the first helper slot.
    game.Tap("ListSelector/0/BtnRetinueFight");
    game.Tap("ListHelperSlots/0");
    game.Tap("ListSelector/0/BtnRetinueFight");
    tour.Look("RetinueMainView", "fighting");
    // The helper slot is filled by now, so tapping it offers buttons, and the second of them leads
    // to the choice of a replacement.
    game.Tap("ListHelperSlots/0");
    game.Tap("ListBtn/1");
    tour.Visit("RetinueSelectView", "replacing");
    // The popup has to go before the bag button of the main view can be tapped.
    tour.Leave("GeneralRetinuePopup");
    game.Tap("BtnRetinueBag");
    tour.Look("RetinueBagView");
    game.Tap("BtnRetinueFilterFold");
    tour.Visit("RetinueBagView", "filter");
    game.Tap("BtnAttributeDetail");
    tour.Visit("RetinueInfoWnd");
    tour.Leave("RetinueMainView");
}

} // namespace client
