/*
 * Claims quest rewards in the achievement window until the player has enough points, with a look
 * before and after.
 */
#include "client/features/progress/achievements/AchievementController.h"
#include "client/features/progress/achievements/views/AchievementMain.h"
#include "tour/Tour.h"

namespace client {

TOUR(Achievements, Main, Advanced) {
    AchievementMain::Show();
    tour.Look("AchievementMain");
    // Reaching 40 points is the only way out; every pass taps the top quest of the list.
    while (AchievementController::Instance().AchievementPoint() < 40) {
        game.Tap("ListAchievementQuest/0/BtnReward");
        game.BackOutUntil([&] { return !game.IsOpen("GeneralRewardView"); });
    }
    game.Run(3);
    tour.Look("AchievementMain", "points reward");
}

} // namespace client
