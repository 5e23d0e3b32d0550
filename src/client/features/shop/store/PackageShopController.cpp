/*
 * Keeps the count of days with a paid purchase, claims the rewards for them and decides the red
 * point of the pack shops. The schedule first hands over the activity module, and the server's
 * purchase data then fills it. Purchases raise the count locally, and claims go to the server and
 * are marked when it confirms them. All of this state lives in the module that the model holds,
 * and changes are announced by events and view commands.
 */
#include "client/features/shop/store/PackageShopController.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/archive/DailyMark.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/features/shop/store/StoreEvents.h"
#include "client/services/NamedSteps.h"
#include "client/services/Requests.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/Global.h"
#include "config/enums/MessageType.h"
#include "config/records/CumulativeShopingDaysDefine.h"
#include "config/records/GlobalDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeUtility.h"

#include <algorithm>

namespace client {

using config::CumulativeShopingDaysDefine;

class PackageShopModel final : public BaseModel {
public:
    // Null until the schedule has delivered the module, so users have to test it.
    Ref<ActivityModuleCumulativeShoppingDays> Activity;
    void Reset() override { Activity = nullptr; }
};

MODEL(PackageShopModel)
CONTROLLER(PackageShopController)
ACTIVITY_MODULE(PackageShopCumulativeDays, ActivityModuleCumulativeShoppingDays)

NAMED_STEP(PackageShopController, RegisterActivityHandle) {
    ActivityScheduleController::Instance().RegisterFocusModuleScheduleActivityController(
        config::ActivityModule::PackageShopCumulativeDays,
        Bind<&PackageShopController::OnAddScheduleModule>(&PackageShopController::Instance()));
}
NAMED_STEP_WITH(PackageShopController, InitByPurchaseData, protocol::InitGameActivityDataS2C) {
    // The purchase data is optional in the message; without it the present counts stay.
    if (data.CumulativePurchaseData) PackageShopController::Instance().InitByPurchaseData(*data.CumulativePurchaseData);
}

// --- the activity

bool ActivityModuleCumulativeShoppingDays::IsActive() const {
    // An activity that never ends is active without a look at its progress or its parent.
    return EndTimestamp() == ScheduleActivityData::Never || (IsInProgress() && Parent.IsActive());
}

std::vector<const CumulativeShopingDaysDefine*> ActivityModuleCumulativeShoppingDays::Defines() const {
    std::vector<const CumulativeShopingDaysDefine*> rewards;
    // Several rows share one ID, one for each reward of the activity. The pointers lead into the
    // configuration and are not owned by the caller.
    for (const CumulativeShopingDaysDefine& row : battle::ConfigData().CumulativeShopingDays)
        if (row.ID == ModuleID) rewards.push_back(&row);
    return rewards;
}

ActivityModuleCumulativeShoppingDays::RewardState ActivityModuleCumulativeShoppingDays::StateOf(
    const CumulativeShopingDaysDefine& reward) const {
    // Claimed is tested first, since the count of days still suffices after a claim. With 3
    // shopping days, the reward for 3 is claimable and the one for 5 is too early.
    if (Claimed.contains(reward.DayTimes)) return RewardState::Claimed;
    return ShoppingDays < reward.DayTimes ? RewardState::TooEarly : RewardState::Claimable;
}

bool ActivityModuleCumulativeShoppingDays::HasCanReward() const {
    return std::ranges::any_of(Defines(),
                               [this](const auto* reward) { return StateOf(*reward) == RewardState::Claimable; });
}

bool ActivityModuleCumulativeShoppingDays::IsTodayCounted() const {
    return LogicDay::IsTodayGameTime(LastTimeShopping);
}

// --- the controller

PackageShopController::PackageShopController()
    : model_(Make<PackageShopModel>()), requests_(std::make_unique<Requests>()) {}
PackageShopController::~PackageShopController() = default;

void PackageShopController::OnModuleInitialize() {
    // Old requests are cancelled before the model is exchanged, because their replies write
    // through model_.
    requests_->Cancel();
    model_ = GetModel<PackageShopModel>();
}

void PackageShopController::OnModuleUninitialize() {
    requests_->Cancel();
}

void PackageShopController::OnAddScheduleModule(ScheduleActivityData&, ActivityModuleBase& module) {
    // A module of another type makes the cast give null, which also clears the activity held
    // before.
    model_->Activity = dynamic_cast<ActivityModuleCumulativeShoppingDays*>(&module);
    SendCmd(UICMD::OnPackageShopCumulativeDataUpdate);
}

void PackageShopController::InitByPurchaseData(const protocol::CumulativePurchaseData& data) {
    ActivityModuleCumulativeShoppingDays* activity = model_->Activity.Get();
    // Data that arrives before OnAddScheduleModule has run is dropped, so the module must be
    // registered first. ActivityData is not used here, so an inactive module is filled too.
    if (!activity) return;
    for (const protocol::ActivityCumulativePurchaseData& record : data.Data) {
        // The server's records carry the schedule's ID, whereas rewards and claims go by ModuleID.
        if (record.ActivityId != activity->ScheduleID()) continue;
        activity->ShoppingDays = record.PurchaseCount;
        activity->LastTimeShopping = record.UpdateTimestamp;
        // The server's list replaces the set, including claims that were marked locally.
        activity->Claimed = {record.RewardState.begin(), record.RewardState.end()};
    }
    SendCmd(UICMD::OnPackageShopCumulativeDataUpdate);
    EventDispatcher::TriggerEvent(EventDef::OnPackShopStateChanged);
}

Maybe<ActivityModuleCumulativeShoppingDays> PackageShopController::ActivityData() const {
    return model_->Activity && model_->Activity->IsActive() ? model_->Activity.Get() : nullptr;
}

void PackageShopController::OnPurchasedGoods(const Commodity& commodity, int32_t costIdx) {
    const bool isPaid = !commodity.IsFree() && !commodity.IsAdIncentives(costIdx);
    const bool counts = isPaid && config::Global::Define()->CumulativeShopingDaysShopID.Contains(commodity.ShopID);
    const auto activity = ActivityData();
    // Setting LastTimeShopping makes IsTodayCounted true, so a second purchase on the same day
    // changes nothing: 2 days become 3 and stay 3. The next InitByPurchaseData overwrites the
    // local values.
    if (counts && activity && !activity->IsTodayCounted()) {
        activity->ShoppingDays++;
        activity->LastTimeShopping = TimeUtility::GetGameTime();
        SendCmd(UICMD::RefreshShop);
    }
    // Sent even if the day did not count, because any purchase can change the red point of the
    // packs.
    EventDispatcher::TriggerEvent(EventDef::OnPackShopStateChanged);
}

void PackageShopController::RequestReward(int32_t activityID, int32_t dayTimes) {
    const auto activity = ActivityData();
    if (!activity) return MessageBoxView::ShowTips(config::MessageType::ActivityEnd);
    // A view may still show an earlier activity; its claim must not be booked on the present one.
    if (activityID != activity->ModuleID) return GAME_ERROR("当前的客户端累充活动ID和所要领取的累充活动ID不匹配");
    if (activity->Claimed.contains(dayTimes)) return;
    const auto onReply = [this, dayTimes](const auto& reply) {
        // Tested before failure, so a duplicate reply neither reloads the activities nor grants
        // the reward again.
        if (reply.IsDuplicate) return;
        // An earlier claim may have counted although its reply was lost.
        if (!reply) return ActivityScheduleController::Instance().RequestInitActivityData();
        if (model_->Activity) model_->Activity->Claimed.insert(dayTimes); // it may have been sent again meanwhile
        RewardFlow::Claim(reply->Reward, config::ItemChangeReason::Other);
        // Comes after the insertion into Claimed, so a listener that asks RedPointState no longer
        // finds this reward claimable.
        EventDispatcher::TriggerEvent(EventDef::OnPackShopStateChanged);
        SendCmd(UICMD::RefreshShop);
    };
    requests_->Ask<protocol::MessageID::GetCumulativeShoppingReward>({.ActivityId = activityID, .RewardDay = dayTimes},
                                                                     onReply);
}

bool PackageShopController::RedPointState() const {
    using enum config::ShopType;
    const ShopController& shops = ShopController::Instance();
    // One shop with a red point is enough, and the activity is asked only when none of the three
    // has one.
    if (shops.IsCommodityShowRedPoint(DayGiftBag) || shops.IsCommodityShowRedPoint(WeekGiftBag) ||
        shops.IsCommodityShowRedPoint(MonthGiftBag))
        return true;
    const auto activity = ActivityData();
    return activity && activity->HasCanReward();
}

} // namespace client
