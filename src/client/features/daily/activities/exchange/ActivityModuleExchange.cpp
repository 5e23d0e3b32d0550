#include "client/features/daily/activities/exchange/ActivityModuleExchange.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/daily/activities/ActivityCumulativeRewardComponent.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/daily/activities/exchange/ExchangeRequest.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/activities/theme/ThemeActivityController.h"
#include "client/features/daily/activities/views/ExchangeRow.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/ui/common/IconLookup.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/enums/Token.h"
#include "config/records/ExchangeActivityDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "network/NetManager.h"

#include <algorithm>

namespace client {

ACTIVITY_MODULE(Exchange, ActivityModuleExchange)

void RequestExchange(int32_t activityID, int32_t exchangeID, int32_t count, const StuffData::Stuffs& costOfOne,
                     Action onExchanged) {
    const auto onReply = [=](const auto& reply) {
        if (!reply) return GAME_ERROR("活动兑换奖励失败,Code = {0}", reply.Code);
        SettlementController::Instance().CostStuffs(ListUtility::MultiplyTo(costOfOne, count),
                                                    config::ItemChangeReason::Other);
        if (onExchanged) onExchanged();
        RewardFlow::Claim(reply->Reward, config::ItemChangeReason::Other);
        LocalActivityController::Instance().OnUpdatedActivity();
    };
    network::NetManager::Call<protocol::MessageID::ReqExchange>(
        {.ActivityId = activityID, .ExchangeId = exchangeID, .Count = count}, onReply);
}

int32_t ActivityModuleExchange::ExchangeData::ExchangeID() const {
    return Define.ExchangeID;
}

int32_t ActivityModuleExchange::ExchangeData::MaxExchangeTimes() const {
    return Define.MaxNum;
}

ActivityModuleExchange::ActivityModuleExchange(int32_t moduleID, ScheduleActivityData& schedule,
                                               const config::RelativeOpenDateInfo& dateInfo)
    : ActivityModuleBase(config::ActivityModule::Exchange, moduleID, schedule, dateInfo) {
    for (const config::ExchangeActivityDefine& row : battle::ConfigData().ExchangeActivity) {
        if (row.ID != moduleID) continue;
        exchanges_.push_back({row, StuffFactory::GenerateList(row.CostGoodsType, row.CostGoodsID, row.CostGoodsNum),
                              StuffFactory::GenerateList(row.RewardGoodsType, row.RewardGoodsID, row.RewardGoodsNum)});
        if (row.ResetCumulativeID != 0)
            CumulativeRewards[row.ExchangeID] =
                Make<ExchangeModuleCumulativeRewardComponent>(row.ResetCumulativeID, row.ExchangeID, this);
    }
}

std::string ActivityModuleExchange::ModuleName() const {
    return exchanges_.empty() ? std::string() : LocalizedStr(exchanges_.front().Define.Name);
}

std::string ActivityModuleExchange::DescText() const {
    return exchanges_.empty() ? std::string() : LocalizedStr(exchanges_.front().Define.DescText);
}

StuffData::Stuffs ActivityModuleExchange::FirstReward() const {
    if (exchanges_.empty() || exchanges_.front().RewardStuffs.empty()) return {};
    return {exchanges_.front().RewardStuffs.front()};
}

// Hunts have a window in a package of their own.
std::string ActivityModuleExchange::GetActivityWndUrl() const {
    return exchanges_.empty() ? std::string() : FindIconUrl("ActivityView", exchanges_.front().Define.WndUI);
}

Maybe<ActivityModuleExchange::ExchangeData> ActivityModuleExchange::Find(int32_t exchangeID) {
    const auto found = std::ranges::find(exchanges_, exchangeID, &ExchangeData::ExchangeID);
    return found == exchanges_.end() ? nullptr : &*found;
}

Maybe<const ActivityModuleExchange::ExchangeData> ActivityModuleExchange::CompositeExchange() const {
    const auto last = std::find_if(exchanges_.rbegin(), exchanges_.rend(), [](const ExchangeData& exchange) {
        return !exchange.Define.ResetExchangeID.empty();
    });
    return last == exchanges_.rend() ? nullptr : &*last;
}

// --- exchanging

ActivityModuleExchange::CantExchangeReason ActivityModuleExchange::WhyNot(const ExchangeData& exchange) const {
    if (!IsActive()) return CantExchangeReason::ActivityEnd;
    if (!exchange.EnoughExchangeTimes()) return CantExchangeReason::ExchangeTimesMax;
    return SettlementController::Instance().IsEnough(exchange.CostStuffs) ? CantExchangeReason::None
                                                                          : CantExchangeReason::NotEnoughFodder;
}

void ActivityModuleExchange::TryReward(int32_t exchangeID, int32_t count) {
    const auto exchange = Find(exchangeID);
    if (!exchange) return;
    switch (WhyNot(*exchange)) {
    case CantExchangeReason::ActivityEnd: return MessageBoxView::ShowTips(config::MessageType::ActivityEnd);
    case CantExchangeReason::ExchangeTimesMax:
        return MessageBoxView::ShowTips(config::MessageType::ExchangeActivityExchangeTimesMax);
    case CantExchangeReason::NotEnoughFodder:
        return MessageBoxView::ShowTips(config::MessageType::ExchangeActivityExchangeCostNotEnough);
    case CantExchangeReason::None: break;
    }
    // The server may send the activity again before it replies.
    const auto onExchanged = [self = Ref<ActivityModuleExchange>(this), exchangeID, count] {
        const Ref<ActivityModuleBase> current = ActivityScheduleController::Instance().GetCurrent(*self);
        auto& module = dynamic_cast<ActivityModuleExchange&>(*current);
        module.OnExchanged(*module.Find(exchangeID), count);
    };
    RequestExchange(ModuleID, exchangeID, count, exchange->CostStuffs, onExchanged);
}

void ActivityModuleExchange::OnExchanged(ExchangeData& exchange, int32_t count) {
    exchange.ExchangeTimes += count;
    bool hasReset = false;
    for (const int32_t id : exchange.Define.ResetExchangeID)
        if (const auto other = Find(id)) {
            other->ExchangeTimes = 0;
            hasReset = true;
        }
    const auto track = CumulativeRewards.find(exchange.ExchangeID());
    if (hasReset && track != CumulativeRewards.end()) track->second->CountValue++;
}

ExchangeRow ActivityModuleExchange::RowOf(const ExchangeData& exchange, bool asksCount) {
    return {.Rewards = exchange.RewardStuffs,
            .Costs = exchange.CostStuffs,
            .Times = exchange.ExchangeTimes,
            .MaxTimes = exchange.MaxExchangeTimes(),
            .SuperValue = static_cast<int32_t>(exchange.Define.SuperValue * 100),
            .BuyWndUI = asksCount ? std::string(exchange.Define.BuyWndUI) : std::string(),
            .Exchange = [self = Ref<ActivityModuleExchange>(this), id = exchange.ExchangeID()](int32_t count) {
                self->TryReward(id, count);
            }};
}

// --- the server's state

void ActivityModuleExchange::RefreshExchangeCount(const protocol::ExchangeData& data) {
    for (const auto& [id, times] : data.ExchangeCount)
        if (const auto exchange = Find(id)) exchange->ExchangeTimes = times;
    for (const auto& [id, track] : CumulativeRewards) {
        track->CountValue = data.CumulativeCount.GetOr(id);
        if (const auto* claimed = data.CumulativeReward.Find(id)) track->SetRewarded(claimed->Reward);
    }
}

// --- the red dot

// Whether the first exchange that is left, isn't paid with gems alone and has its bell on can be made.
bool ActivityModuleExchange::HasFirstNotGemExchangeForStuff() const {
    const auto costsOnlyGems = [](const ExchangeData& exchange) {
        return exchange.CostStuffs.size() == 1 && exchange.CostStuffs.front()->Type == config::GoodsType::Token &&
               exchange.CostStuffs.front()->ID == static_cast<int32_t>(config::Token::Gem);
    };
    const auto first = std::ranges::find_if(exchanges_, [&](const ExchangeData& exchange) {
        return exchange.EnoughExchangeTimes() && !costsOnlyGems(exchange) &&
               ThemeActivityController::Instance().IsTracked(ScheduleID(), exchange.ExchangeID());
    });
    return first != exchanges_.end() && WhyNot(*first) == CantExchangeReason::None;
}

bool ActivityModuleExchange::GetRedDotState() const {
    return IsOpened() &&
           (HasFirstNotGemExchangeForStuff() ||
            std::ranges::any_of(CumulativeRewards, [](const auto& track) { return track.second->HasCanReward(); }));
}

} // namespace client
