/*
 * Watches the gates of hall entries, navigation items, challenge modes and map regions. Flags
 * record what is open for screens to read, while the actions refresh data, redraw the entry list
 * or queue a region's popup.
 */
#include "client/features/progress/unlocks/FirstTimeUnlockers.h"

#include "client/features/adventure/map/ChallengeController.h"
#include "client/features/adventure/map/RegionUnlockShowData.h"
#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/session/PlayerController.h"
#include "config/records/LevelDefine.h"

namespace client {

void FirstTimeUnlockAFKEvent::InitWithDefine() {
    Flag(AFKEventUnlockState, LockGate::Of(Feature::AutoCombatEvent), [] {
        PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshAutoCombatEvent);
    });
}

void FirstTimeUnlockChallenge::InitWithDefine() {
    // No mode has an action of its own; whichever opens, OnAnyOpened refreshes the challenges as a
    // whole.
    for (const Feature mode :
         {Feature::Racing, Feature::BossRush, Feature::BranchRegion, Feature::Trophy, Feature::PlotRegion})
        Await(LockGate::Of(mode));
}

void FirstTimeUnlockChallenge::OnAnyOpened() {
    ChallengeController::Instance().Refresh();
}

void FirstTimeUnlockHallEntryList::InitWithDefine() {
    const auto refreshEntries = [] { SendViewCmd(UICMD::RefreshHallViewEntryList); };
    Flag(ShopUnlockState, LockGate::Of(Feature::Shop), refreshEntries);
    Flag(KnapsackUnlockState, LockGate::Of(Feature::Knapsack), refreshEntries);
}

void FirstTimeUnlockHallNavItem::InitWithDefine() {
    // The adventure item has no gate and is open from the start.
    AdventureNavItemUnlockState = true;
    Flag(HeroNavItemUnlockState, LockGate::Of(Feature::HeroTab));
    Flag(ChallengeNavItemUnlockState, LockGate::Of(Feature::Challenge));
    // The same gate as ShopUnlockState of the entry list, but without a redraw.
    Flag(ShopNavItemUnlockState, LockGate::Of(Feature::Shop));
    Flag(PublicTalentUnlockState, LockGate::Of(Feature::PublicTalent));
}

void FirstTimeUnlockRegion::InitWithDefine() {
    // A region opens with its first level, so that level's conditions are awaited while the popup
    // gets the region.
    for (const auto& [region, firstLevel] : RegionUnlockShowData::AllAnnounced())
        Await(LockGate::Of(firstLevel),
              [region] { AutoEjectManager::Instance().AddAutoEject(Make<RegionUnlockShowData>(region), false); });
}

} // namespace client
