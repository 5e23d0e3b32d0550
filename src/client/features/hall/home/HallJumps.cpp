/*
 * Gives jumps a small set of steps over UIManager, the view commands and
 * NewFeatureUnlockController. Nothing is stored here.
 */
#include "client/features/hall/home/HallJumps.h"

#include "client/features/hall/home/HallEvents.h"
#include "client/features/hall/home/HallFlowEvents.h"
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/UIManager.h"

namespace client::jumping {

void CloseAboveHall() {
    UIManager::Instance().CloseCurrentAllUIAboveHall();
}

void SwitchToPage(Page page) {
    SendViewCmd(UICMD::SwitchToPage, page);
}

void TriggerHallUnlocks() {
    SendViewCmd(UICMD::HallViewTriggerGuideAndUnlockFeature);
}

// The order matters: the hall must be uncovered and on the right page before it is told to play,
// or the animation would run out of sight.
void ShowUnlockOnPage(Page page) {
    CloseAboveHall();
    SwitchToPage(page);
    TriggerHallUnlocks();
}

void BringUp(int32_t view) {
    UIManager::Instance().CloseAllUIAboveUI(view);
    UIManager::Instance().Show(view);
}

bool HasPlayed(UnlockFeature feature) {
    return NewFeatureUnlockController::Instance().HasPlayed(feature);
}

} // namespace client::jumping
