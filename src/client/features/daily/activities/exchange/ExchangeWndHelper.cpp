// Fills the windows of exchanges and of the turntable's shop.
#include "client/features/daily/activities/ScheduleActivityData.h"
#include "client/features/daily/activities/exchange/ActivityModuleExchange.h"
#include "client/features/daily/activities/exchange/ExchangeRequest.h"
#include "client/features/daily/activities/local/Activity.h"
#include "client/features/daily/activities/theme/ThemeActivityController.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/daily/activities/views/ActivityWndHelper.h"
#include "client/features/daily/activities/views/ExchangeRow.h"
#include "client/features/daily/activities/views/ModuleWnd.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/shop/purchase/Tips.h"
#include "client/features/shop/store/ShopController.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/ActivityUIType.h"
#include "config/records/ActivityScheduleDefine.h"
#include "config/records/ExchangeActivityDefine.h"

#include <algorithm>

namespace client {

using UiToolkitExtension::Set;

namespace {

// The mark beside a row: the player wants to be told when it can be exchanged.
ChildRule TipsMark(bool isOn, Delegate<void(bool isOn)> onToggled) {
    return {"tips", [=](ui::Component& mark) {
                TrySelectPage(mark, "CtrlSelected", isOn);
                mark.OnClick().Set([=] { onToggled(!isOn); });
            }};
}

StuffData::Stuffs CostsOf(const auto& exchanges) {
    StuffData::Stuffs costs;
    for (const auto& exchange : exchanges)
        costs.insert(costs.end(), exchange.CostStuffs.begin(), exchange.CostStuffs.end());
    return costs;
}

} // namespace

// --- of a scheduled activity

class ScheduleExchangeActivityHelper final : public ActivityWndHelperOf<ActivityModuleExchange> {
public:
    using ActivityWndHelperOf::ActivityWndHelperOf;

private:
    void Fill() override {
        const auto fillList = [this](ui::List& list) { FillExchanges(list); };
        const auto composite = Data().CompositeExchange();
        FillModuleWnd(Com(),
                      {.Module = Data(),
                       .Desc = Data().DescText(),
                       .Currencies = CostsOf(Data().ExchangeDatas()),
                       .TrackID = composite ? composite->ExchangeID() : 0},
                      Filled(), {{"ExchangeList", fillList}, {"ListExchange", fillList}});
    }

    // Concerts and hunts list the exchanges that are used up last, and ask how many times to exchange.
    void FillExchanges(ui::List& list) {
        const config::ActivityUIType type = Data().Parent.ScheduleDefine.UIType;
        const bool asksCount =
            type == config::ActivityUIType::CatchMonster || type == config::ActivityUIType::BeatActivity;
        std::vector<const ActivityModuleExchange::ExchangeData*> exchanges;
        for (const auto& exchange : Data().ExchangeDatas()) exchanges.push_back(&exchange);
        if (asksCount)
            std::ranges::stable_partition(exchanges,
                                          [](const auto* exchange) { return exchange->EnoughExchangeTimes(); });
        FillList<ui::Component>(&list, exchanges, [&](ui::Component& row, const auto* exchange) {
            Data().RowOf(*exchange, asksCount).Fill(row);
            const int32_t schedule = Data().ScheduleID();
            const int32_t id = exchange->ExchangeID();
            FillChildren(
                row, {TipsMark(ThemeActivityController::Instance().IsTracked(schedule, id), [schedule, id](bool isOn) {
                    ThemeActivityController::Instance().SaveFestivalActivityData(schedule, id, isOn);
                })});
        });
    }
};
ACTIVITY_WND_HELPER(ScheduleExchangeActivityHelper)

// --- of a local activity

class ExchangeActivityHelper final : public ActivityWndHelperOf<ExchangeModule> {
public:
    using ActivityWndHelperOf::ActivityWndHelperOf;

private:
    void Fill() override {
        const auto fillRow = [](ui::Component& row, const ExchangeModule::ExchangeData& data) {
            const auto exchange = [id = data.Define->ID, exchangeID = data.Define->ExchangeID, costs = data.CostStuffs](
                                      int32_t count) { RequestExchange(id, exchangeID, count, costs); };
            ExchangeRow{.Rewards = data.RewardStuffs,
                        .Costs = data.CostStuffs,
                        .MaxTimes = data.Define->MaxNum,
                        .SuperValue = data.SuperValue(),
                        .Exchange = exchange}
                .Fill(row);
        };
        FillChildren(
            Com(),
            {{"TopBar", [&](ui::General::UI_TopBarCom& bar) { bar.RefreshView(CostsOf(Data().ExchangeDataList)); }},
             {"title", [&](ui::TextField& text) { Set(&text, Data().TitleTxt()); }},
             {"desc", [&](ui::TextField& text) { Set(&text, Data().DescTxt()); }},
             {"ComCumulative", [&](ui::Component& track) { track.SetVisible(false); }},
             {"Time",
              [&](ui::Component& time) {
                  ActivityRefreshHelper::RefreshAsTime(time, Data().BelongActivity, Filled());
              }},
             {"ExchangeList",
              [&](ui::List& list) { FillList<ui::Component>(&list, Data().ExchangeDataList, fillRow); }}});
    }
};
ACTIVITY_WND_HELPER(ExchangeActivityHelper)

class ShopActivityHelper final : public ActivityWndHelperOf<ShopModule> {
public:
    using ActivityWndHelperOf::ActivityWndHelperOf;

private:
    void Fill() override {
        const Maybe<ShopData> shop = Data().ShopData();
        const std::vector<Ref<Commodity>> commodities = shop ? shop->Commodities : std::vector<Ref<Commodity>>();
        StuffData::Stuffs currencies;
        for (const Ref<Commodity>& commodity : commodities)
            if (const auto cost = commodity->CostStuff(0)) currencies.emplace_back(cost);
        FillChildren(Com(), {{"TopBar", [&](ui::General::UI_TopBarCom& bar) { bar.RefreshView(currencies); }},
                             {"title", [&](ui::TextField& text) { Set(&text, Data().TitleTxt()); }},
                             {"desc", [&](ui::TextField& text) { text.SetVisible(false); }},
                             {"Time",
                              [&](ui::Component& time) {
                                  ActivityRefreshHelper::RefreshAsTime(time, Data().BelongActivity, Filled());
                              }},
                             {"ExchangeList", [&](ui::List& list) {
                                  FillList<ui::Component>(&list, commodities,
                                                          [&](ui::Component& row, const auto& commodity) {
                                                              FillCommodity(row, commodity);
                                                          });
                              }}});
    }

    void FillCommodity(ui::Component& row, const Ref<Commodity>& commodity) {
        const Maybe<StuffData> cost = commodity->CostStuff(0);
        ExchangeRow{.Rewards = {commodity->StuffData},
                    .Costs = cost ? StuffData::Stuffs{cost.Get()} : StuffData::Stuffs(),
                    .Times = commodity->PurchaseCount,
                    .MaxTimes = commodity->CanPurchaseTimes(),
                    .Exchange = [this, commodity](int32_t) { Buy(*commodity); }}
            .Fill(row);
        FillChildren(row, {TipsMark(Data().IsPurchaseNotice(commodity->ID), Bind(this, [this, commodity](bool isOn) {
                                        Data().SetPurchaseNotice(commodity->ID, isOn);
                                        Refresh();
                                    }))});
    }

    void Buy(const Commodity& commodity) {
        const auto onPurchased = Scope().Guard([this](const StuffData::Stuffs& items) {
            RewardFlow::Show(items);
            Refresh();
            Data().RefreshNotice();
        });
        const PurchaseFailedReason reason = ShopController::Instance().Purchase(commodity, 0, onPurchased);
        if (reason != PurchaseFailedReason::None) Tips::ShowTips(reason, &commodity, 0);
    }
};
ACTIVITY_WND_HELPER(ShopActivityHelper)

} // namespace client
