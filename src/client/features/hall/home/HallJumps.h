// Steps that the jumps of many features share. A jump whose target's unlock animation hasn't been played yet leads to
// the hall, which plays it.
#pragma once

#include "client/features/hall/home/HallNavItem.h"
#include "client/features/hall/newfeatures/UnlockFeature.h"
#include "framework/mvc/ViewTable.h"

namespace client::jumping {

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
    BringUp(framework::UIID::GetID<View>());
}
// Whether the first-time unlock animation of this feature has been played.
bool HasPlayed(UnlockFeature feature);

} // namespace client::jumping
