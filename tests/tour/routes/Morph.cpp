// The morph screen: both tabs, a morph and an exchange of materials.
#include "client/features/heroes/morph/views/MorphView.h"
#include "tour/Tour.h"

namespace client {

TOUR(Morph, Items, Advanced) {
    MorphView::Show(MorphView::ViewType::Morph, FilterPart::All);
    tour.Look("MorphView", "bag");
    // Row 0 has to be picked first, because BtnInfo and BtnMorph below act on the picked item.
    game.Tap("ListBag/0");
    game.Run(1);
    tour.Look("MorphView", "target");
    game.Tap("ListBag/0/BtnInfo");
    tour.Look("MorphView", "information");
    game.Tap("BtnMorph");
    tour.Visit("MorphSuccessView");
    // After the success view the same steps run again on row 0, which shows the screen ready for
    // another morph.
    game.Tap("ListBag/0");
    game.Run(1);
    tour.Look("MorphView", "again");
    game.Tap("ListBag/0");
    game.Tap("BtnFilter");
    tour.Look("MorphView", "filter");
    tour.Leave("MorphView");
}

TOUR(Morph, Materials, Advanced) {
    MorphView::Show(MorphView::ViewType::CoreTransform, FilterPart::All);
    tour.Look("MorphView", "materials");
    game.Tap("ListBag/0");
    // The second tap goes to the same row as the first, so the transform gets its two inputs
    // without needing a second row.
    game.Tap("ListBag/0");
    tour.Look("MorphView", "two inputs");
    game.Tap("BtnTransform");
    tour.Look("MatTransformView");
    game.Tap("ListTarget/0");
    tour.Visit("MatTransformView", "target");
    // Indexes start at 0, so this is the third filter.
    game.Tap("ListTransformFilter/2");
    game.Run(1);
    tour.Look("MorphView", "stones");
    tour.Leave("MorphView");
}

} // namespace client
