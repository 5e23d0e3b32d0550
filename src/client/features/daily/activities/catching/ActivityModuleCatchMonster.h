// The hunting grounds of a hunt, with its leaderboard.
#pragma once

#include "client/features/daily/activities/ActivityRankListComponent.h"

namespace config {
struct CatchMonsterActivityDefine;
struct CatchMonsterRegionDefine;
} // namespace config

namespace client {

class ActivityModuleCatchMonster final : public ActivityModuleBase {
public:
    ActivityModuleCatchMonster(int32_t moduleID, ScheduleActivityData& schedule,
                               const config::RelativeOpenDateInfo& dateInfo);

    const config::CatchMonsterActivityDefine& ActivityDefine;
    Ref<CatchMonsterModuleRankListComponent> RankListComponent; // null for a hunt without a leaderboard

    // In the order of display; without ids that the tables don't know.
    std::vector<const config::CatchMonsterRegionDefine*> Regions() const;
    std::string GetActivityWndUrl() const override;
    void OnPassDayRefresh() override;
};

} // namespace client
