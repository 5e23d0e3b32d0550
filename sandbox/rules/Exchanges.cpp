// Exchanges items collected during a festival for permanent ones.
#include "sandbox/Answers.h"
#include "sandbox/rules/Activities.h"

#include "config/enums/ActivityModule.h"
#include "config/records/ExchangeActivityDefine.h"

namespace sandbox {

namespace {

// Keeps the player's exchanges per activity module in an ExchangeData record under this key: how
// often each exchange was used, how often it reset others, and which rewards for those resets were
// claimed. ReqExchange swaps goods within a limit and advances the counts, and
// ReqExchangeCumulativeReward pays out the tiers that they reach. Tiers still unclaimed in a
// module are gathered by the LEFT_IN_MODULE handler from the same record.
std::string ExchangeKey(int32_t module) {
    return ProgressName(config::ActivityModule::Exchange, module);
}

} // namespace

ActivityExchange ExchangesOf(Account& account) {
    ActivityExchange exchanges;
    for (const OpenModule& open : LeadingModules(config::ActivityModule::Exchange)) {
        exchanges.Data.push_back(account.Get<ExchangeData>(ExchangeKey(open.module)));
        // Set on the copy in the reply; the stored record doesn't carry the schedule.
        exchanges.Data.back().ActivityId = open.schedule;
    }
    return exchanges;
}

LEFT_IN_MODULE(Exchange) {
    // Uses the same claim record as ReqExchangeCumulativeReward, so that tiers claimed there are
    // known here. Rows whose ResetCumulativeID is 0 have no tiers.
    auto& exchanges = account.Change<ExchangeData>(progress);
    for (const config::ExchangeActivityDefine& row : Tables().ExchangeActivity)
        if (row.ID == held.module && row.ResetCumulativeID != 0)
            CollectTiers(row.ResetCumulativeID, exchanges.CumulativeCount.GetOr(row.ExchangeID),
                         exchanges.CumulativeReward[row.ExchangeID].Reward, left);
}

ANSWER(ReqExchange) {
    const auto row = Tables().GetExchangeActivity1(request.ActivityId, request.ExchangeId);
    if (!row || !IsRunning(config::ActivityModule::Exchange, request.ActivityId)) return Code::ExchangeNotOpen;
    if (request.Count < 1) return Code::ParamError;
    auto& exchanges = account.Change<ExchangeData>(ExchangeKey(request.ActivityId));
    // Added in 64 bits, because a large requested count could overflow 32 bits and slip below the
    // limit.
    if (int64_t{exchanges.ExchangeCount.GetOr(request.ExchangeId)} + request.Count > row->MaxNum)
        return Code::ExchangeUsedUp;
    if (!Pay(account, GoodsOf(row->CostGoodsType, row->CostGoodsID, row->CostGoodsNum), request.Count))
        return Code::ExchangeCostNotEnough;
    for (Goods one : GoodsOf(row->RewardGoodsType, row->RewardGoodsID, row->RewardGoodsNum)) {
        // The price was paid for Count exchanges, so the reward is multiplied likewise.
        one.Num *= request.Count;
        Give(account, {one}, reply.Reward);
    }
    exchanges.ExchangeCount[request.ExchangeId] += request.Count;
    // Follows the increase above, so an exchange that lists itself also ends at 0. The exchanges
    // reset here can be used up to their limit again.
    for (const int32_t other : row->ResetExchangeID) exchanges.ExchangeCount[other] = 0;
    // Counts one reset per request, whatever its Count: a request for 3 exchanges adds 3 to the
    // use count but 1 here.
    if (!row->ResetExchangeID.empty() && row->ResetCumulativeID != 0) exchanges.CumulativeCount[request.ExchangeId]++;
    return Code::Success;
}

ANSWER(ReqExchangeCumulativeReward) {
    const auto row = Tables().GetExchangeActivity1(request.ActivityId, request.ExchangeId);
    if (!row || !IsRunning(config::ActivityModule::Exchange, request.ActivityId)) return Code::ExchangeNotOpen;
    auto& exchanges = account.Change<ExchangeData>(ExchangeKey(request.ActivityId));
    return ClaimTier(
        account, row->ResetCumulativeID, request.NeedValue, exchanges.CumulativeCount.GetOr(request.ExchangeId),
        exchanges.CumulativeReward[request.ExchangeId].Reward,
        {Code::ExchangeCumulativeRewardConditionNotMatch, Code::ExchangeCumulativeRewardAlreadyGot}, reply.Reward);
}

} // namespace sandbox
