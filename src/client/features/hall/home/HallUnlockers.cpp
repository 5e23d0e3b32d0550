/*
 * Ties the flags of the hall's unlockers to their conditions. Each InitWithDefine passes a flag to
 * Flag with its gate and, where something must be redrawn, a command or a callback. Shop has a
 * flag both in the side list and in the navigation bar, behind the same gate.
 */
#include "client/features/hall/home/HallUnlockers.h"

#include "battle/config/ConfigData.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "config/records/CharacterGrowDefine.h"
#include "framework/mvc/BaseController.h"

namespace client {

UNLOCKER(HallViewItemUnlocker)
UNLOCKER(TerritoryUnlocker)
UNLOCKER(FirstTimeUnlockHallEntryList)
UNLOCKER(FirstTimeUnlockHallNavItem)

void HallViewItemUnlocker::InitWithDefine() {
    // Without the record for ID 1 the flag is never bound and stays false.
    if (const auto first = battle::ConfigData().GetCharacterGrowByID(1))
        Flag(BtnLvUnlockState, {first->ShowUnlockCondition, first->UnlockConditionOperation},
             UICMD::BtnLvUnlockStateChanged);
}

void TerritoryUnlocker::InitWithDefine() {
    Flag(ManualUnlockState, LockGate::Of(Feature::Manual), UICMD::RefreshTerritoryMain);
    Flag(CanteenUnlockState, LockGate::Of(Feature::Canteen), UICMD::RefreshTerritoryMain);
    // No command is given here, so readers of this flag must look at it themselves.
    Flag(RankUnlockState, LockGate::Of(Feature::PublicRank));
}

void FirstTimeUnlockHallEntryList::InitWithDefine() {
    const auto refreshEntries = [] { SendViewCmd(UICMD::RefreshHallViewEntryList); };
    Flag(ShopUnlockState, LockGate::Of(Feature::Shop), refreshEntries);
    Flag(KnapsackUnlockState, LockGate::Of(Feature::Knapsack), refreshEntries);
}

void FirstTimeUnlockHallNavItem::InitWithDefine() {
    // Adventure has no gate; it is also the page that EntryList assumes when there is no hall
    // view.
    AdventureNavItemUnlockState = true;
    Flag(HeroNavItemUnlockState, LockGate::Of(Feature::HeroTab));
    Flag(ChallengeNavItemUnlockState, LockGate::Of(Feature::Challenge));
    Flag(ShopNavItemUnlockState, LockGate::Of(Feature::Shop));
    Flag(PublicTalentUnlockState, LockGate::Of(Feature::PublicTalent));
}

} // namespace client
