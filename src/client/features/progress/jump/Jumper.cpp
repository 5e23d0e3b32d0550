#include "client/features/progress/jump/Jumper.h"

#include "base/Exceptions.h"
#include "client/features/hall/home/HallEvents.h"
#include "client/features/hall/home/HallFlowEvents.h"
#include "client/features/progress/newfeatures/NewFeatureUnlockController.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/UIManager.h"

namespace client {

const Jumper& JumperFactory::Generate(const JumpLink& link) {
    static const Jumper NoneJumper;
    // In the order of UIJumpWndType.
    static const Jumper* const jumpers[] = {&NoneJumper,        &PurchasePopupJumper, &AfkJumper,
                                            &GachaJumper,       &LevelJumper,         &HeroJumper,
                                            &BossRushJumper,    &RacingJumper,        &RacingTrophyJumper,
                                            &ShopJumper,        &RegionJumper,        &PurchasedEnergyMainJumper,
                                            &BranchLevelJumper, &PublicTalentJumper};
    const auto type = static_cast<int32_t>(link.WndType);
    if (type < 0 || type >= std::ssize(jumpers)) ThrowOutOfRange(type, std::size(jumpers));
    return *jumpers[type];
}

namespace jumping {

void CloseAboveHall() {
    UIManager::Instance().CloseCurrentAllUIAboveHall();
}

void SwitchToPage(Page page) {
    SendViewCmd(UICMD::SwitchToPage, page);
}

void TriggerHallUnlocks() {
    SendViewCmd(UICMD::HallViewTriggerGuideAndUnlockFeature);
}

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

} // namespace jumping

} // namespace client
