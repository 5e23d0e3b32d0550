// The morph screen: both tabs, a morph and an exchange of materials.
#include "client/features/heroes/morph/views/MorphView.h"
#include "tour/Tour.h"

namespace client {

TOUR(Morph, Items, Advanced) {
    MorphView::Show(MorphView::ViewType::Morph, FilterPart::All);
    tour.Look(UIID::MorphView, "bag");
    game.Tap("ListBag/0");
    game.Run(1);
    tour.Look(UIID::MorphView, "target");
    game.Tap("ListBag/0/BtnInfo");
    tour.Look(UIID::MorphView, "information");
    game.Tap("BtnMorph");
    tour.Visit(UIID::MorphSuccessView);
    game.Tap("ListBag/0");
    game.Run(1);
    tour.Look(UIID::MorphView, "again");
    game.Tap("ListBag/0");
    game.Tap("BtnFilter");
    tour.Look(UIID::MorphView, "filter");
    tour.Leave(UIID::MorphView);
}

TOUR(Morph, Materials, Advanced) {
    MorphView::Show(MorphView::ViewType::CoreTransform, FilterPart::All);
    tour.Look(UIID::MorphView, "materials");
    game.Tap("ListBag/0");
    game.Tap("ListBag/0");
    tour.Look(UIID::MorphView, "two inputs");
    game.Tap("BtnTransform");
    tour.Look(UIID::MatTransformView);
    game.Tap("ListTarget/0");
    tour.Visit(UIID::MatTransformView, "target");
    game.Tap("ListTransformFilter/2");
    game.Run(1);
    tour.Look(UIID::MorphView, "stones");
    tour.Leave(UIID::MorphView);
}

} // namespace client
