// The endless mode of one region: how far the player got, which rewards were claimed, and the relics that one run hands
// on to the next. RegionController holds the records and sends the requests.
#pragma once

#include "base/Object.h"
#include "battle/rundata/BreakPoint.h"
#include "client/Names.h"
#include "client/features/heroes/collection/RelicData.h"

#include <optional>
#include <set>

namespace client {

// The interrupted run, for display.
struct InfBreakPoint {
    int32_t CurFloor = 0;
    std::vector<battle::BattleRelic> Relics;
    std::vector<battle::BattleHero> Heroes;
    int32_t ResumeCount = 0;
};

class InfiniteModeData final : public Object {
public:
    InfiniteModeData(int32_t regionID, int32_t levelID) : LevelID(levelID), RegionID(regionID) {}

    const int32_t LevelID;
    const int32_t RegionID;
    std::vector<RelicData> WaitForUseRelicList; // of the last run; the player has yet to choose among them
    std::vector<RelicData> InUsedRelicList;     // chosen for the next run
    int32_t ReachedFloor = 0;
    std::set<int32_t> ReceivedRewardIndexList;
    std::optional<InfBreakPoint> BreakPoint; // absent until it was fetched

    std::string ToString() const;
};

} // namespace client
