#include "client/features/daily/activities/concert/ActivityModuleBeat.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/utility/TimeFormulateHelper.h"
#include "config/OrEmpty.h"
#include "config/records/BeatActivityDefine.h"
#include "config/records/BeatRegionDefine.h"
#include "config/records/LevelDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Package.h"

#include <algorithm>

namespace client {

ACTIVITY_MODULE(Beat, ActivityModuleBeat)

// --- a region

std::string BeatRegion::NameText() const {
    return LocalizedStr(Define->RegionNameText);
}

const config::LevelDefine& BeatRegion::LevelDefine() const {
    return AdventureController::Instance().GetLevelData(Define->LevelID)->LevelDefine();
}

Ref<StuffData> BeatRegion::EnterLevelCostStuff() const {
    return StuffFactory::GenerateToken(LevelDefine().EnergyType, LevelDefine().EnergyCost);
}

bool BeatRegion::IsUnlock() const {
    return LockGate::Of(LevelDefine()).IsOpen();
}

BeatRegion::EnterFailReason BeatRegion::WhyNotEnterable() const {
    if (Parent->TotalUnlockLevelCount() < Index) return EnterFailReason::Time;
    return IsUnlock() ? EnterFailReason::None : EnterFailReason::Condition;
}

std::string BeatRegion::GetTimeLockDes() const {
    const int32_t days = Index - Parent->TotalUnlockLevelCount();
    return TimeFormulateHelper::TimeFormulate1(TimeUtility::GetNextRefreshTimeByPassDay(days));
}

std::string BeatRegion::GetConditionLockDes() const {
    return LockGate::Of(LevelDefine()).LockedText();
}

// --- the module

ActivityModuleBeat::ActivityModuleBeat(int32_t moduleID, ScheduleActivityData& schedule,
                                       const config::RelativeOpenDateInfo& dateInfo)
    : ActivityModuleBase(config::ActivityModule::Beat, moduleID, schedule, dateInfo),
      BeatDefine(config::OrEmpty(battle::ConfigData().GetBeatActivityByID(moduleID))) {
    for (int32_t i = 0; i < BeatDefine.BeatRegionID.Count(); i++) {
        const int32_t id = BeatDefine.BeatRegionID[i];
        if (const auto region = battle::ConfigData().GetBeatRegionByID(id))
            regions_.push_back({.Parent = this, .Define = region.Get(), .OpenFirst = BeatDefine.OpenFirst[i]});
        else
            EngineLog::Error(Format("Concert {0} names the unknown region {1}.", moduleID, id));
    }
    std::ranges::stable_sort(regions_, {}, [](const BeatRegion& region) {
        return std::pair(!region.OpenFirst, region.OpenFirst ? region.Define->ID : 0);
    });
    for (int32_t index = 0; BeatRegion & region : regions_) region.Index = ++index;
}

int32_t ActivityModuleBeat::OpenFirstCount() const {
    return static_cast<int32_t>(std::ranges::count(regions_, true, &BeatRegion::OpenFirst));
}

int32_t ActivityModuleBeat::UnlockLevelCount() const {
    const int32_t day = TimeUtility::GetPassDayFromLogicTimestamp(TimeUtility::ToLogicTime(BeginTimestamp));
    const int32_t openFirst = OpenFirstCount();
    return openFirst == 0 ? day : std::min(static_cast<int32_t>(regions_.size()) - openFirst, day - 1);
}

std::string ActivityModuleBeat::GetActivityWndUrl() const {
    return ui::Package::ItemUrl("ActivityView", BeatDefine.WndUI);
}

} // namespace client
