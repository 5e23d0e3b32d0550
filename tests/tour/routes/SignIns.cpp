#include "client/features/activities/local/LocalActivityController.h"
#include "client/features/activities/views/ActivityMain.h"
#include "client/features/dailysign/views/DailySignView.h"
#include "tour/Tour.h"

namespace client {

TOUR(SignIns, Daily, Advanced) {
    DailySignView::Show();
    tour.Visit(UIID::DailySignView);
}

TOUR(SignIns, Calendars, Advanced) {
    for (const int id : {1, 2}) {
        ActivityMain::Show(*LocalActivityController::Instance().GetActivity(id));
        tour.Visit(UIID::ActivityMain, Format("sign-in {0}", id));
    }
}

} // namespace client
