// A capsule machine ("pool") with the player's counters in it, and an entry of the draw history. The server decides
// every draw; the counters only tell the player how far the next certain prize is.
#pragma once

#include "client/features/daily/activities/ActivityModuleBase.h"
#include "client/features/items/stuff/StuffData.h"
#include "config/records/GashaponDefine.h"

#include <limits>

namespace protocol {
struct JackpotInfo;
}

namespace client {

// The layout of a pool's screen.
enum class GachaPoolType : int32_t { HeroCommon, WeaponCommon, HeroUp, WeaponUp };
BASE_ENUM(GachaPoolType, HeroCommon, WeaponCommon, HeroUp, WeaponUp)

class GashaponPool final : public Object {
public:
    static constexpr int64_t NeverCloses = std::numeric_limits<int64_t>::max();
    static constexpr int32_t NoPrize = std::numeric_limits<int32_t>::max();

    GashaponPool(const config::GashaponDefine& define, const protocol::JackpotInfo& info);

    const int32_t ID;
    const config::GashaponDefine& GachaPoolDefine;
    int32_t PullTimes_1 = 0;    // unlucky draws that count towards the consolation prize
    int32_t PullTimes_2 = 0;    // and towards the grand prize
    int32_t GrandTimes = 0;     // grand prizes won
    int32_t LimitPullTimes = 0; // draws made today
    int64_t LastTimeAdGacha = 0;

    std::string Name() const;
    GachaPoolType Type() const { return static_cast<GachaPoolType>(GachaPoolDefine.UIType); }
    int32_t Collection() const { return GachaPoolDefine.RecordCollection; }
    int32_t DrawNum() const { return GachaPoolDefine.DrawNum; }
    int32_t MaxLimitPullTimes() const { return GachaPoolDefine.DailyDrawMax; }

    // What one draw costs, in each currency that it can be paid in.
    StuffData::Stuffs CostStuffList() const;
    // Several draws at once have a price of their own, in gems.
    bool OnlyMultiCostByGem() const { return GachaPoolDefine.DrawNumCostGemNum != 0; }
    Ref<StuffData> MultiCostStuff() const; // null without one
    // What that many draws would cost in gems one by one. Null if the pool takes no gems.
    Ref<StuffData> UndiscountedGems(int32_t times) const;
    StuffData::Stuffs PreviewStuffData() const;
    StuffData::Stuffs UPStuffData() const;

    bool HasConsolationPrize() const { return GachaPoolDefine.LuckPointJackPotID != 0; }
    bool HasGrandPrize() const { return GachaPoolDefine.LuckPointJackPotID_2 != 0; }
    // Draws without luck after which the prize is certain; NoPrize without one.
    int32_t ConsolationPrizeNeedPullTimes() const;
    int32_t GrandNeedPullTimes() const;
    // The draw that brings it at the latest, counted from now.
    int32_t NextConsolationPrizeNeedPullTimes() const;
    int32_t NextGrandNeedPullTimes() const;
    // The first grand prize comes from a bag of its own.
    bool HasFirstGrandPrize() const { return !GachaPoolDefine.GrandPrizeBag.empty() && GrandTimes < 1; }

    bool IsUnlock() const;
    bool IsShow() const;
    int64_t PoolCloseTime() const;

    bool IsAdGachaUnlock() const;
    bool CanAdGacha() const;
    int64_t NextAdGachaTimestamp() const { return LastTimeAdGacha + GachaPoolDefine.AdvertisingIncentivesCDTime; }
    std::string NextAdGachaTime() const;

    // An activity has opened the pool since the player last looked at it.
    bool UpPoolRedPoint() const;
};

// That many times the price of one draw.
Ref<StuffData> PriceOf(const StuffData& one, int32_t draws);

// The part of an activity that opens a pool while it runs.
class ActivityModuleGashapon final : public ActivityModuleBase {
public:
    ActivityModuleGashapon(int32_t moduleID, ScheduleActivityData& schedule,
                           const config::RelativeOpenDateInfo& dateInfo)
        : ActivityModuleBase(config::ActivityModule::GashaponDropRateUP, moduleID, schedule, dateInfo) {}

    int32_t GashaponPoolID() const { return ModuleID; }
};

// One item of a draw.
struct GashaponHistory {
    int32_t PoolID = 0;
    Ref<StuffData> Stuff;
    int64_t Time = 0; // Unix seconds

    // The group of pools that the entry is listed under; 0 without one.
    int32_t Collection() const;
};

} // namespace client
