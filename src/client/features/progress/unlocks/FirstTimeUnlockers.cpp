#include "client/features/progress/unlocks/FirstTimeUnlockers.h"

#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/ChallengeController.h"
#include "client/features/adventure/map/RegionUnlockShowData.h"
#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/session/PlayerController.h"
#include "config/records/ChapterDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/RegionDefine.h"
#include "framework/mvc/UICMD.h"

#include <algorithm>

namespace client {

void FirstTimeUnlockAFKEvent::InitWithDefine() {
    Flag(AFKEventUnlockState, LockGate::Of(Feature::AutoCombatEvent), [] {
        PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshAutoCombatEvent);
    });
}

void FirstTimeUnlockChallenge::InitWithDefine() {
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
    AdventureNavItemUnlockState = true;
    Flag(HeroNavItemUnlockState, LockGate::Of(Feature::HeroTab));
    Flag(ChallengeNavItemUnlockState, LockGate::Of(Feature::Challenge));
    Flag(ShopNavItemUnlockState, LockGate::Of(Feature::Shop));
    Flag(PublicTalentUnlockState, LockGate::Of(Feature::PublicTalent));
}

// The first region of the table and the first region of a chapter get no pop-up.
void FirstTimeUnlockRegion::InitWithDefine() {
    const config::Config& tables = battle::ConfigData();
    for (int32_t i = 1; i < tables.Region.Count(); i++) {
        const config::RegionDefine& region = tables.Region[i];
        const auto beginsWithRegion = [&](const auto& chapter) { return chapter.RegionID.Get(0) == region.ID; };
        if (region.LevelID.empty() || std::ranges::any_of(tables.Chapter, beginsWithRegion)) continue;
        if (const auto firstLevel = tables.GetLevelByID(region.LevelID[0]))
            Await(LockGate::Of(*firstLevel), [id = region.ID] {
                AutoEjectManager::Instance().AddAutoEject(Make<RegionUnlockShowData>(id), false);
            });
    }
}

} // namespace client
