// The shop of daily, weekly and monthly packs, and the activity beside it, which rewards days with a paid purchase.
#pragma once

#include "client/features/daily/activities/ActivityModuleBase.h"
#include "client/features/shop/store/Commodity.h"
#include "framework/mvc/BaseController.h"

#include <memory>
#include <set>

namespace config {
struct CumulativeShopingDaysDefine;
}
namespace protocol {
struct CumulativePurchaseData;
}

namespace client {

class PackageShopModel;
class Requests;
class ScheduleActivityData;

class ActivityModuleCumulativeShoppingDays final : public ActivityModuleBase {
public:
    ActivityModuleCumulativeShoppingDays(int32_t moduleID, ScheduleActivityData& schedule,
                                         const config::RelativeOpenDateInfo& dateInfo)
        : ActivityModuleBase(config::ActivityModule::PackageShopCumulativeDays, moduleID, schedule, dateInfo) {}

    enum class RewardState { TooEarly, Claimable, Claimed };

    int32_t ShoppingDays = 0;
    int64_t LastTimeShopping = 0;
    std::set<int32_t> Claimed; // by the days that the reward needs

    bool IsActive() const override;
    // The rewards, by rising numbers of days.
    std::vector<const config::CumulativeShopingDaysDefine*> Defines() const;
    RewardState StateOf(const config::CumulativeShopingDaysDefine& reward) const;
    bool HasCanReward() const;
    bool IsTodayCounted() const;
};

class PackageShopController final : public BaseController<PackageShopController> {
public:
    PackageShopController();
    ~PackageShopController() override;

    void OnAddScheduleModule(ScheduleActivityData& activity, ActivityModuleBase& module);
    void InitByPurchaseData(const protocol::CumulativePurchaseData& data);
    // Counts at most one day with a purchase for each day of the game.
    void OnPurchasedGoods(const Commodity& commodity, int32_t costIdx);
    void RequestReward(int32_t activityID, int32_t dayTimes);

    // Null unless it is running.
    Maybe<ActivityModuleCumulativeShoppingDays> ActivityData() const;
    bool RedPointState() const;

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;

    Ref<PackageShopModel> model_;
    std::unique_ptr<Requests> requests_;
};

} // namespace client
