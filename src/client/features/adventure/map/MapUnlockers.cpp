// What the map does when regions and modes open. LevelUnlocker.h asks for new levels.
#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/map/ChallengeController.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/RegionUnlockShowData.h"
#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "config/DefineExtensions.h"
#include "config/records/LevelDefine.h"
#include "config/records/RegionDefine.h"
#include "framework/event/EventDispatcher.h"

#include <algorithm>
#include <set>

namespace client {

namespace {

// Opens a region's endless mode when the level it is played on is passed for the first time. The
// set of those levels is built from the region table, and the listener filters the pass events by
// it.
class InfiniteModeUnlocker final : public UnlockerBase {
    void InitWithDefine() override;
    void LevelFirstPassListener(int32_t levelID);

    // Ids from the region table, used both to filter events and to tell whether an endless mode
    // was opened before.
    std::set<int32_t> infModeLevelIDs_;
};

class FirstTimeUnlockRegion final : public UnlockerBase {
    void InitWithDefine() override;
};

class FirstTimeUnlockChallenge final : public UnlockerBase {
    void InitWithDefine() override;
    void OnAnyOpened() override;
};

} // namespace

UNLOCKER(InfiniteModeUnlocker)
UNLOCKER(FirstTimeUnlockRegion)
UNLOCKER(FirstTimeUnlockChallenge)

void InfiniteModeUnlocker::InitWithDefine() {
    // A repeated init has to start empty, or ids from the earlier fill would stay in the set.
    infModeLevelIDs_.clear();
    // InfiniteLevelNumber counts from 1 and the list from 0, so number 5 takes the id at index 4.
    for (const config::RegionDefine& region : battle::ConfigData().Region)
        if (config::RegionDefineExtension::HasInfiniteMode(region))
            infModeLevelIDs_.insert(region.LevelID.Get(region.InfiniteLevelNumber - 1));
    Scope.Add(
        EventDispatcher::Listen(EventDef::LevelFirstPass, Bind<&InfiniteModeUnlocker::LevelFirstPassListener>(this)));
}

void InfiniteModeUnlocker::LevelFirstPassListener(int32_t levelID) {
    // The event comes for other levels too, and those end here.
    if (!infModeLevelIDs_.contains(levelID)) return;
    const Maybe<RegionData> region = RegionController::Instance().GetRegionDataByLevelID(levelID);
    if (!region) return;
    RegionController::Instance().UnlockRegionInfiniteModeData(region->ID);
    // The first one explains the mode. Those of later regions only open.
    const auto isKnown = [levelID](int32_t other) {
        // The level just passed is left out, because it may already count as passed when the event
        // arrives and would then suppress its own show.
        return other != levelID && AdventureController::Instance().IsLevelPassed(other);
    };
    // With endless levels 105 and 210, passing 105 first queues the show. Passing 210 later finds
    // 105 passed and only unlocks the data.
    if (std::ranges::none_of(infModeLevelIDs_, isKnown))
        RegionController::Instance().Add_InfModeRegionIDUnlockShow(region->ID);
}

void FirstTimeUnlockRegion::InitWithDefine() {
    // The callback copies the region, since it can run long after this loop has ended.
    for (const auto& [region, firstLevel] : RegionUnlockShowData::AllAnnounced())
        Await(LockGate::Of(firstLevel),
              [region] { AutoEjectManager::Instance().AddAutoEject(Make<RegionUnlockShowData>(region), false); });
}

void FirstTimeUnlockChallenge::InitWithDefine() {
    // No mode brings an action of its own; OnAnyOpened is the common answer to these gates.
    for (const Feature mode :
         {Feature::Racing, Feature::BossRush, Feature::BranchRegion, Feature::Trophy, Feature::PlotRegion})
        Await(LockGate::Of(mode));
}

void FirstTimeUnlockChallenge::OnAnyOpened() {
    ChallengeController::Instance().Refresh();
}

} // namespace client
