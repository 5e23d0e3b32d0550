/*
 * Opens the daily sign-in, two sign-in calendars and the weekend sign-in with its exchange of
 * weapons. The weekend route has to move the server's clock first. It then picks the weapon to
 * give and the one to get before it confirms the change.
 */
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/activities/views/ActivityMain.h"
#include "client/features/daily/dailysign/views/DailySignView.h"
#include "client/features/daily/weekendsign/views/WeekendSignView.h"
#include "framework/time/TimeUtility.h"
#include "tour/Tour.h"

namespace client {

TOUR(SignIns, Daily, Advanced) {
    DailySignView::Show();
    tour.Visit("DailySignView");
}

TOUR(SignIns, Calendars, Advanced) {
    for (const int id : {1, 2}) {
        ActivityMain::Show(*LocalActivityController::Instance().GetActivity(id));
        tour.Visit("ActivityMain", Format("sign-in {0}", id));
    }
}

// The server's clock starts on a Wednesday.
TOUR(SignIns, Weekend, Advanced) {
    // Three days on from Wednesday is Saturday, and the return to the hall comes after the change
    // of day.
    game.PassServerTime(3 * TimeUtility::DaySeconds);
    game.Run(2);
    game.ReturnToHall();
    game.Tap("BtnThemeActivityEntry/BtnActivity");
    tour.Look("HallEntryExpandView", "on Saturday");
    game.PressBack();
    WeekendSignView::Show();
    game.Settle();
    tour.Look("WeekendSignView");
    // Both inputs use the same picker, so the first choice is finished with BtnNext before the
    // second is opened.
    game.Tap("weaponChange/input1");
    game.Tap("WeaponChangeInputView/list/0");
    tour.Look("WeaponChangeInputView", "to give");
    game.Tap("WeaponChangeInputView/BtnNext");
    game.Tap("weaponChange/input2");
    game.Tap("WeaponChangeInputView/list/0");
    tour.Look("WeaponChangeInputView", "to get");
    game.Tap("WeaponChangeInputView/BtnNext");
    // Both inputs are filled by now, and the change is still confirmed in a dialog.
    game.Tap("BtnChange");
    tour.Look("WeaponChangeDialogView");
    game.Tap("BtnConfirm");
    tour.Visit("WeaponChangeResultView");
    tour.Visit("WeekendSignView", "swapped");
}

} // namespace client
