// Rewards for the number of days with a purchase.
#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/rules/Activities.h"

#include "config/Global.h"
#include "config/enums/ActivityModule.h"
#include "config/records/CumulativeShopingDaysDefine.h"
#include "config/records/GlobalDefine.h"

namespace sandbox {

namespace {

// Counting, listing and claiming all build the name here, which is how they reach the same record.
// Each module has its own, so a later activity starts from zero.
std::string ShoppingDaysName(int32_t module) {
    return ProgressName(config::ActivityModule::PackageShopCumulativeDays, module);
}

} // namespace

// Raises the count at most once a day for each open activity, however many purchases there are.
// Only shops listed in the settings count.
void CountShoppingDay(Account& account, int32_t shop) {
    if (!config::Global::Define()->CumulativeShopingDaysShopID.Contains(shop)) return;
    const int64_t now = Clock::Seconds();
    for (const OpenModule& open : OpenModules(config::ActivityModule::PackageShopCumulativeDays)) {
        auto& days = account.Change<ActivityCumulativePurchaseData>(ShoppingDaysName(open.module));
        // Compares calendar days of the game and not a span of 24 hours, so one purchase just
        // before the change of day and one just after it count as two days.
        if (Clock::DayOf(days.UpdateTimestamp) == Clock::DayOf(now)) continue;
        days.PurchaseCount++;
        days.UpdateTimestamp = now;
    }
}

CumulativePurchaseData ShoppingDaysOf(Account& account) {
    CumulativePurchaseData data;
    for (const OpenModule& open : OpenModules(config::ActivityModule::PackageShopCumulativeDays)) {
        data.Data.push_back(account.Get<ActivityCumulativePurchaseData>(ShoppingDaysName(open.module)));
        // Changes the copy in the answer. The stored record doesn't get this id.
        data.Data.back().ActivityId = open.schedule;
    }
    return data;
}

// Collects the rewards that were earned but not claimed, and marks each as claimed so that it
// can't be handed out again. With 3 days counted, rewards for days 1, 2 and 5, and day 1 claimed,
// only the one for day 2 is left.
LEFT_IN_MODULE(PackageShopCumulativeDays) {
    auto& days = account.Change<ActivityCumulativePurchaseData>(progress);
    for (const config::CumulativeShopingDaysDefine& row : Tables().CumulativeShopingDays)
        if (row.ID == held.module && row.DayTimes <= days.PurchaseCount && !Contains(days.RewardState, row.DayTimes)) {
            days.RewardState.push_back(row.DayTimes);
            left.push_back({row.RewardGoodsType, row.RewardGoodsID, row.RewardGoodsNum});
        }
}

ANSWER(GetCumulativeShoppingReward) {
    // The row is found by activity and day together, so a day without a reward of its own is
    // refused here.
    const auto row = Tables().GetCumulativeShopingDays1(request.ActivityId, request.RewardDay);
    if (!row) return Code::ShoppingDaysRewardIDIllegal;
    if (!IsRunning(config::ActivityModule::PackageShopCumulativeDays, request.ActivityId))
        return Code::CumulativePurchaseActivityNotOpen;
    auto& days = account.Change<ActivityCumulativePurchaseData>(ShoppingDaysName(request.ActivityId));
    if (days.PurchaseCount < request.RewardDay) return Code::ShoppingDaysNotEnough;
    if (Contains(days.RewardState, request.RewardDay)) return Code::AlreadyGetDaysReward;
    // Recorded in the same list that the check above and the module's leftovers read, so a reward
    // goes out by one way only.
    days.RewardState.push_back(request.RewardDay);
    reply.Reward = Give(account, row->RewardGoodsType, row->RewardGoodsID, row->RewardGoodsNum);
    return Code::Success;
}

ANSWER(GetCumulativeShoppingInfo) {
    // The answer has room for a single activity. If several are open, the last one is reported,
    // and if none is, the fields keep their defaults.
    for (const ActivityCumulativePurchaseData& days : ShoppingDaysOf(account).Data) {
        reply.ShoppingDays = days.PurchaseCount;
        reply.LastShoppingTimestamp = days.UpdateTimestamp;
    }
    return Code::Success;
}

} // namespace sandbox
