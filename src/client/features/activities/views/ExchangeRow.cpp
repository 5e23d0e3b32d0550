/*
 * Fills one row of an exchange list and handles the click on it. Fill hands FillChildren a table
 * of child names and fillers that covers several row layouts, then sets the row's state pages.
 * Open either asks for a count in a popup or exchanges once directly.
 */
#include "client/features/activities/views/ExchangeRow.h"

#include "client/features/activities/views/ActivityRefreshHelper.h"
#include "client/features/items/SettlementController.h"
#include "client/features/purchase/views/GeneralExchangePopup.h"
#include "client/ui/common/ChildRules.h"
#include "client/ui/common/UiToolkitExtension.h"

namespace client {

void ExchangeRow::Fill(ui::Component& row) const {
    const auto rewards = [this](ui::List& list) { ActivityRefreshHelper::FillRewards(list, Rewards); };
    const auto costs = [this](ui::List& list) { ActivityRefreshHelper::FillCosts(list, Costs); };
    const auto count = [this](ui::TextField& text) {
        // A MaxTimes of 0 means no limit, so there is no count to show.
        text.SetVisible(MaxTimes > 0);
        UiToolkitExtension::RefreshValues(&text, {{"cur", Times}, {"max", MaxTimes}});
    };
    const auto badge = [this](ui::Component& value) {
        value.SetVisible(SuperValue > 0);
        FillChildren(value, {{"txtValue", [this](ui::TextField& text) {
                                  UiToolkitExtension::RefreshValue(&text, "value", SuperValue);
                              }}});
    };
    // Set by the button filler while FillChildren runs, so it may be read only after that call.
    bool hasButton = false;
    const auto button = [&](ui::Component& exchange) {
        hasButton = true;
        const bool isPossible = !IsUsedUp() && SettlementController::Instance().IsEnough(Costs);
        TrySelectPage(exchange, "CtrlExchangeState", !isPossible);
        exchange.SetGreyed(!isPossible);
        // The handler holds a copy of the data, since a click comes long after Fill and this
        // object may be gone by then.
        exchange.OnClick().Set([data = *this] { data.Open(); });
    };
    FillChildren(row, {{"ListExchangeReward", rewards},
                       {"ListRewardSlot", rewards},
                       {"ListConsume", costs},
                       {"TxtExchange", count},
                       {"TxtNum", count},
                       {"SuperValuable", badge},
                       {"BtnExchange", button}});
    TrySelectPage(row, "CtrlCanReward", IsUsedUp());
    TrySelectPage(row, "ctrlRewardState", SuperValue > 0);
    // In a layout without BtnExchange the whole row takes the click.
    if (!hasButton) row.OnClick().Set([data = *this] { data.Open(); });
}

void ExchangeRow::Open() const {
    // With MaxTimes 5 and Times 3, 2 are left. Without a limit the largest int32_t stands in, so
    // only the costs bound the count.
    const int32_t left = MaxTimes > 0 ? MaxTimes - Times : INT32_MAX;
    const bool asks = !BuyWndUI.empty() && left > 0 && SettlementController::Instance().IsEnough(Costs);
    // A row without a popup, used up or not affordable skips the question and calls Exchange with
    // a count of 1.
    if (!asks) return Exchange(1);
    GeneralExchangePopup::Show(BuyWndUI, {.TargetStuffs = Rewards,
                                          .CostStuffs = Costs,
                                          .LessCount = GeneralExchangePopup::AffordableCount(Costs, left),
                                          .SuperValue = SuperValue,
                                          .OnClickExchange = Exchange});
}

} // namespace client
