/*
 * Records the floor, relics and claimed rewards of each region's endless mode, skipping regions
 * without any progress.
 */
#include "client/features/adventure/map/InfiniteModeData.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/support/Holdings.h"

namespace client {

HOLDINGS(EndlessModes) {
    // Joins the relics in their order, each followed by a semicolon, so a changed order is a
    // difference too. No relics give an empty text.
    const auto list = [](const std::vector<RelicData>& relics) {
        std::string text;
        for (const RelicData& relic : relics) text += relic.ToString() + ";";
        return text;
    };
    for (const auto& [region, mode] : RegionController::Instance().GetAllInfiniteModeData()) {
        // Both must hold: a region at floor 0 with a relic still waiting is recorded.
        if (mode->ReachedFloor == 0 && mode->WaitForUseRelicList.empty()) continue; // as good as no record
        holdings.Add(Format("endless mode {0}: floor", region), mode->ReachedFloor);
        holdings.Add(Format("endless mode {0}: waiting relics", region), list(mode->WaitForUseRelicList));
        holdings.Add(Format("endless mode {0}: chosen relics", region), list(mode->InUsedRelicList));
        holdings.Add(Format("endless mode {0}: claimed rewards", region), mode->ReceivedRewardIndexList.size());
    }
}

} // namespace client
