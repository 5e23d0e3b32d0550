// The regions of a concert: levels that are played to a beat. Some are open from the first day, and each further day
// opens one more.
#pragma once

#include "client/features/daily/activities/ActivityModuleBase.h"
#include "client/features/items/stuff/StuffData.h"

namespace config {
struct BeatActivityDefine;
struct BeatRegionDefine;
struct LevelDefine;
} // namespace config

namespace client {

class ActivityModuleBeat;

struct BeatRegion {
    enum class EnterFailReason { None, Time, Condition };

    const ActivityModuleBeat* Parent;
    const config::BeatRegionDefine* Define;
    bool OpenFirst;
    int32_t Index = 0; // from 1, in the order of display

    std::string NameText() const;
    const config::LevelDefine& LevelDefine() const;
    Ref<StuffData> EnterLevelCostStuff() const;
    // By the conditions of its level alone.
    bool IsUnlock() const;
    // A region that waits for its day reports that first.
    EnterFailReason WhyNotEnterable() const;
    bool Enterable() const { return WhyNotEnterable() == EnterFailReason::None; }
    std::string GetTimeLockDes() const;
    std::string GetConditionLockDes() const;
};

class ActivityModuleBeat final : public ActivityModuleBase {
public:
    ActivityModuleBeat(int32_t moduleID, ScheduleActivityData& schedule, const config::RelativeOpenDateInfo& dateInfo);

    const config::BeatActivityDefine& BeatDefine;

    // The regions that are open from the first day come first.
    const std::vector<BeatRegion>& BeatRegions() const { return regions_; }
    int32_t OpenFirstCount() const;
    // The regions that the days have opened. May exceed their number.
    int32_t UnlockLevelCount() const;
    int32_t TotalUnlockLevelCount() const { return OpenFirstCount() + UnlockLevelCount(); }

    std::string GetActivityWndUrl() const override;

private:
    std::vector<BeatRegion> regions_;
};

} // namespace client
