/*
 * Captures the hall's pages for an advanced and a beginning player, and the show that announces a
 * new feature. The beginner's flight is started from code with the first feature listed, so that
 * list must not be empty.
 */
#include "client/features/hall/newfeatures/UnlockFeatureShow.h"
#include "client/features/hall/newfeatures/views/OnlyFlyMain.h"
#include "tour/Tour.h"

namespace client {

TOUR(Hall, Pages, Advanced) {
    tour.Look("HallView", "adventure");
    game.Tap("entryListRight/btnFolding");
    game.Tap("ComQuest/quest");
    tour.Look("HallView", "unfolded");
    game.Tap("BtnPublicTalent");
    tour.Look("HallView", "talents");
}

TOUR(Hall, Beginner, Beginner) {
    tour.Look("HallView", "beginner");
    OnlyFlyMain::Show(UnlockFeatureShow::All().front(), {});
    tour.Look("OnlyFlyMain", {}, 0.5);
}

TOUR(Hall, NewFeature, Beginner, .hasTutorial = true) {
    tour.Look("NewFeatureUnlockMain");
    game.Tap("NewFeatureUnlockMain/BlackBackground");
    // The short pause catches the flight under way; a longer one could miss it.
    game.Run(0.6);
    tour.Scene("flight");
}

} // namespace client
