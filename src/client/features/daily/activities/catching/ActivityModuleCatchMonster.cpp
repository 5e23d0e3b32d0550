/*
 * Gives a hunt its config row, its regions and, if the row names one, its leaderboard. The
 * constructor finds the row by module id, and the other methods read from that row or use the
 * leaderboard made beside it.
 */
#include "client/features/daily/activities/catching/ActivityModuleCatchMonster.h"

#include "battle/config/ConfigData.h"
#include "config/OrEmpty.h"
#include "config/records/CatchMonsterActivityDefine.h"
#include "config/records/CatchMonsterRegionDefine.h"
#include "platform/ui/Package.h"

namespace client {

ACTIVITY_MODULE(CatchMonster, ActivityModuleCatchMonster)

ActivityModuleCatchMonster::ActivityModuleCatchMonster(int32_t moduleID, ScheduleActivityData& schedule,
                                                       const config::RelativeOpenDateInfo& dateInfo)
    : ActivityModuleBase(config::ActivityModule::CatchMonster, moduleID, schedule, dateInfo),
      ActivityDefine(config::OrEmpty(battle::ConfigData().GetCatchMonsterActivityByID(moduleID))) {
    // With a rank id of 0 the component stays null, which is why OnPassDayRefresh checks it.
    if (const int32_t rank = ActivityDefine.ActivityRankID)
        RankListComponent = Make<CatchMonsterModuleRankListComponent>(rank, this);
}

std::vector<const config::CatchMonsterRegionDefine*> ActivityModuleCatchMonster::Regions() const {
    std::vector<const config::CatchMonsterRegionDefine*> regions;
    // Ids without a row are dropped, so the result may be shorter than the list. If it is empty,
    // CatchMonsterActivityController doesn't take the hunt.
    for (const int32_t id : ActivityDefine.CatchMonsterRegionID)
        if (const auto region = battle::ConfigData().GetCatchMonsterRegionByID(id)) regions.push_back(region.Get());
    return regions;
}

std::string ActivityModuleCatchMonster::GetActivityWndUrl() const {
    return ui::Package::ItemUrl("CatchMonster", ActivityDefine.WndUI);
}

void ActivityModuleCatchMonster::OnPassDayRefresh() {
    if (RankListComponent) RankListComponent->RequestRefreshRankList();
}

} // namespace client
