// The rule of one kind of jump link, and the steps that the kinds share. Callers use UiJumper.h.
#pragma once

#include "client/Names.h"
#include "client/features/hall/home/HallNavItem.h"
#include "client/features/progress/newfeatures/UnlockFeature.h"
#include "config/records/UIJumpWnd.h"
#include "framework/mvc/ViewTable.h"

#include <string_view>

namespace client {

using JumpLink = config::UIJumpWnd;

struct Jumper {
    bool CloseAllWnd = false; // closes everything above the hall before the jump
    bool (*IsUnlocked)(const JumpLink&) = [](const JumpLink&) { return true; };
    void (*ShowLockTips)(const JumpLink&) = [](const JumpLink&) {};
    void (*JumpWnd)(const JumpLink&) = [](const JumpLink&) {};
};

struct JumperFactory {
    static const Jumper& Generate(const JumpLink& link);
};

// FeatureJumpers.cpp
extern const Jumper PurchasePopupJumper, PurchasedEnergyMainJumper, ShopJumper, GachaJumper, HeroJumper,
    PublicTalentJumper, AfkJumper;
// LevelJumpers.cpp
extern const Jumper LevelJumper, RegionJumper, BranchLevelJumper, RacingJumper, BossRushJumper, RacingTrophyJumper;

namespace jumping {

using Page = HallNavItem;

void CloseAboveHall();
void SwitchToPage(Page page);
// Makes the hall play its pending unlock animations and guides.
void TriggerHallUnlocks();
// Closes everything above the hall and plays the pending unlocks on this page.
void ShowUnlockOnPage(Page page);
// Closes everything above the view, and opens it without arguments.
void BringUp(int32_t view);
template <class View>
void BringUp() {
    BringUp(UIID::GetID<View>());
}
// Whether the first-time unlock animation of this feature has been played.
bool HasPlayed(UnlockFeature feature);

} // namespace jumping

} // namespace client
