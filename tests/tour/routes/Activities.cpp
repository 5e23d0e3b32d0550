/*
 * Tours of the activity windows, each independent of the others. The main windows are opened
 * through their static Show, and taps lead to a further state of the same window or to the hall's
 * activity entry. Look is used while a window still has steps to come, Visit as the last step in
 * it.
 */
#include "client/features/daily/activities/challenge/LocalActivityController_Challenge.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/activities/theme/FestivalActivityMain.h"
#include "client/features/daily/activities/views/ActivityMain.h"
#include "client/features/daily/activities/views/DrawInfoView.h"
#include "client/features/daily/exposure/views/ExposurePositionMain.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenData.h"
#include "tour/Tour.h"

namespace client {

TOUR(Activities, Challenge, Advanced, .commands = {"quest $player 841 Completed", "quest $player 831 Completed"}) {
    game.Tap("BtnThemeActivityEntry/BtnActivity");
    tour.Look("HallEntryExpandView", "activities");
    game.PressBack();
    // Activity 101 has to exist for this player, as the result is dereferenced at once.
    ChallengeActivityMain::Show(*LocalActivityController::Instance().GetActivity(101));
    tour.Visit("ChallengeActivityMain");
}

TOUR(Activities, Festival, Advanced) {
    FestivalActivityMain::Show(1);
    tour.Visit("FestivalActivityMain");
}

TOUR(Activities, Promotions, Advanced) {
    ExposurePositionMain::Show();
    tour.Look("ExposurePositionMain");
    game.Tap("ListLabel/1");
    tour.Visit("ExposurePositionMain", "words");
}

TOUR(Activities, DrawInfo, Advanced) {
    // Each reward is paired with its chance as a fraction, so 0.125f is one in eight. The two add
    // up to 0.625, not to 1.
    DrawInfoView::Show(*LocalActivityController::Instance().GetActivity(101),
                       {{StuffFactory::GenerateToken(config::Token::Gem, 50), 0.125f},
                        {StuffFactory::GenerateToken(config::Token::Gold, 500), 0.5f}});
    tour.Look("DrawInfoView");
    game.Tap("BtnChance");
    tour.Visit("DrawInfoView", "chances");
}

} // namespace client
