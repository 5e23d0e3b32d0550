#include "client/features/progress/newfeatures/UnlockFeatureShow.h"
#include "client/features/progress/newfeatures/views/OnlyFlyMain.h"
#include "tour/Tour.h"

namespace client {

TOUR(Hall, Pages, Advanced) {
    tour.Look(UIID::HallView, "adventure");
    game.Tap("entryListRight/btnFolding");
    game.Tap("ComQuest/quest");
    tour.Look(UIID::HallView, "unfolded");
    game.Tap("BtnPublicTalent");
    tour.Look(UIID::HallView, "talents");
}

TOUR(Hall, Beginner, Beginner) {
    tour.Look(UIID::HallView, "beginner");
    OnlyFlyMain::Show(UnlockFeatureShow::All().front(), {});
    tour.Look(UIID::OnlyFlyMain, {}, 0.5);
}

TOUR(Hall, NewFeature, Beginner, .hasTutorial = true) {
    tour.Look(UIID::NewFeatureUnlockMain);
    game.Tap("NewFeatureUnlockMain/BlackBackground");
    game.Run(0.6);
    tour.Scene("flight");
}

} // namespace client
