// The regions that scheduled activities open, and the level that the player last fought in each.
#pragma once

#include "base/OrderedMap.h"
#include "client/archive/Archive.h"
#include "client/features/daily/activities/ActivityModuleElementRegion.h"
#include "client/features/daily/activities/ScheduleActivityData.h"
#include "framework/mvc/BaseModel.h"

#include <span>

namespace config {
struct ElementRegionDefine;
}

namespace client {

struct ActivityElementRegion {
    Ref<client::ScheduleActivityData> ScheduleActivityData;
    Ref<ActivityModuleElementRegion> ElementRegionModule;

    bool IsActive() const { return ScheduleActivityData->IsActive() && ElementRegionModule->IsActive(); }
};

class ElementRegionModel final : public BaseModel, public IExposable {
public:
    std::vector<ActivityElementRegion> ActivityElementRegions;

    static std::span<const config::ElementRegionDefine> Configs();
    void AddElementRegionData(ScheduleActivityData* schedule, ActivityModuleElementRegion* module);
    // Tells the views that the scheduled activities changed.
    void RefreshModel();
    // 0 for a region that the player hasn't fought in.
    int32_t GetElementRegionInitLevel(int32_t regionID) const { return lastFightLevel_.GetOr(regionID); }
    void SetElementRegionInitLevel(int32_t regionID, int32_t levelID);

    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;

private:
    OrderedMap<int32_t, int32_t> lastFightLevel_;
};

} // namespace client
