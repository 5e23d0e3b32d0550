// Jump links to the talents that all heroes share.
#include "client/features/hall/home/HallJumps.h"
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"
#include "client/features/progress/jump/Jumper.h"
#include "client/features/progress/unlocks/LockGate.h"

namespace client::jumping {
namespace {

void OpenPublicTalent(const JumpLink&) {
    // This is a separate test from the lock gate below: the gate can be open while the unlock has
    // not been played, and the link then leads to the Adventure page.
    if (!HasPlayed(UnlockFeature::PublicTalent)) return ShowUnlockOnPage(Page::Adventure);
    SwitchToPage(Page::PublicTalent);
    CloseAboveHall();
    // An unlock still waiting to play takes the player back to Adventure, so that page is the one
    // left showing.
    if (NewFeatureUnlockController::Instance().GetWaitingPlayingUnlockFeature(UnlockFeature::PublicTalent))
        SwitchToPage(Page::Adventure);
}

} // namespace

JUMPER(
    PublicTalent, .IsUnlocked = [](const JumpLink&) { return LockGate::Of(Feature::PublicTalent).IsOpen(); },
    .ShowLockTips = [](const JumpLink&) { LockGate::Of(Feature::PublicTalent).ShowLockedText(); },
    .JumpWnd = OpenPublicTalent)

} // namespace client::jumping
