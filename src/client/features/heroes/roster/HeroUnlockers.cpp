/*
 * Ties the hero tabs and the test entry to their feature gates. For three of the tabs an action
 * marks the pending unlock show and sends a view command, while equipment strengthening has the
 * command alone. The test entry registers its gate's conditions and asks the gate again on each
 * unlock event.
 */
#include "client/features/heroes/roster/HeroUnlockers.h"

#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/roster/HeroUnlockShows.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "framework/mvc/BaseController.h"

namespace client {

namespace {

Action AnnouncesHeroTab(bool HeroTabUnlockShow::*tab, const Command<>& command) {
    return [tab, command] {
        // Marked before the command is sent, so a view that reacts to the command already finds
        // the mark.
        ShowSysManager::Instance().TryAddSys<HeroTabUnlockShow>().*tab = true;
        SendViewCmd(command);
    };
}

} // namespace

UNLOCKER(HeroViewUnlocker)
UNLOCKER(HeroTestEntryUnlocker)

void HeroViewUnlocker::InitWithDefine() {
    using Show = HeroTabUnlockShow;
    Flag(AbilityUnlockState, LockGate::Of(Feature::HeroAbilityTab),
         AnnouncesHeroTab(&Show::AbilityTabFirstTimeUnlocked, UICMD::HeroAbilityUnlockStateChanged));
    Flag(ImproveUnlockState, LockGate::Of(Feature::HeroImproveTab),
         AnnouncesHeroTab(&Show::ImproveTabFirstTimeUnlocked, UICMD::ImproveUnlockStateChanged));
    Flag(EquipUnlockState, LockGate::Of(Feature::HeroEquipTab),
         AnnouncesHeroTab(&Show::EquipTabFirstTimeUnlocked, UICMD::EquipUnlockStateChanged));
    Flag(EquipStrUnlockState, LockGate::Of(Feature::EquipStrengthen), UICMD::EquipStrUnlockStateChanged);
}

bool HeroTestEntryUnlocker::IsUnlocked() {
    return LockGate::Of(Feature::HeroTest).IsOpen();
}

void HeroTestEntryUnlocker::InitWithDefine() {
    // A gate that is already open has nothing left to wait for.
    if (!IsUnlocked()) RegisteredTypes.Add(LockGate::Of(Feature::HeroTest).Conditions);
}

void HeroTestEntryUnlocker::OnUnlockEventTrigger(const UnlockConditionData&) {
    if (IsUnlocked()) SendViewCmd(UICMD::OnHeroTestEntryUnlocked);
}

} // namespace client
