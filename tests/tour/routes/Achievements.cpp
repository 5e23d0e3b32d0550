#include "client/features/achievements/views/AchievementMain.h"
#include "tour/Tour.h"

namespace client {

TOUR(Achievements, Main, Advanced) {
    AchievementMain::Show();
    tour.Look(UIID::AchievementMain);
}

} // namespace client
