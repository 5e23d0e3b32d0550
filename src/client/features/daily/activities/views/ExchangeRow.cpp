/*
 * Fills a list row for one exchange and connects the tap that makes it. Fill defines one rule for
 * each kind of child and passes them to FillChildren together, so rows with different layouts
 * share this code. If the row has neither a button nor a box, the row itself takes the tap. Taps
 * end in Open, which either exchanges once or shows the pop-up that asks for a count.
 */
#include "client/features/daily/activities/views/ExchangeRow.h"

#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/shop/purchase/views/GeneralExchangePopup.h"
#include "client/ui/common/ChildRules.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"

#include <algorithm>

namespace client {

namespace {

void FillHeld(ui::List& list, const StuffData::Stuffs& items) {
    FillList<ui::Component>(&list, items, [](ui::Component& row, StuffData* item) {
        const int32_t held = SettlementController::Instance().GetNum(*item);
        // A copy of the item with the held amount as its number, so the cell shows what the player
        // has while the text beside it shows what one exchange needs.
        const Ref<StuffData> shown = StuffFactory::Generate(item->Type, item->ID, held);
        FillChildren(
            row,
            {{"ComReward", [&](ui::Component& cell) { ActivityRefreshHelper::RefreshAsRewardCom(cell, shown); }},
             {"+TxtNeed", [&](ui::TextField& text) { UiToolkitExtension::RefreshValue(&text, "num", item->Num); }}});
        // Page 1 once the player holds enough for one exchange, page 0 before. Holding 3 of 5
        // gives page 0, and 5 of 5 gives page 1.
        TrySelectPage(row, "CtrlState", held >= item->Num);
    });
}

} // namespace

void ExchangeRow::Fill(ui::Component& row) const {
    const auto rewards = [this](ui::List& list) { ActivityRefreshHelper::FillRewards(list, Rewards); };
    const auto costs = [this](ui::List& list) { ActivityRefreshHelper::FillCosts(list, Costs); };
    const auto name = [this](ui::TextField& text) {
        std::string names;
        // The separator goes before each name but the first, so two rewards read "A · B" and one
        // stands alone.
        for (const Ref<StuffData>& reward : Rewards) names += (names.empty() ? "" : " · ") + reward->Name();
        text.SetText(names);
    };
    const auto count = [this](ui::TextField& text) {
        text.SetVisible(MaxTimes > 0);
        // Clamped, since Times may exceed MaxTimes: 6 of 5 gives 0 left instead of -1. Without a
        // limit the text is hidden above.
        UiToolkitExtension::RefreshValues(&text, {{"cur", std::max(0, MaxTimes - Times)}, {"max", MaxTimes}});
    };
    const auto badge = [this](ui::Component& value) {
        value.SetVisible(SuperValue > 0);
        FillChildren(value, {{"txtValue", [this](ui::TextField& text) {
                                  UiToolkitExtension::RefreshValue(&text, "value", SuperValue);
                              }}});
    };
    // Set by the button and box rules while FillChildren runs, and read after it to decide whether
    // the row itself needs a tap handler.
    bool hasButton = false;
    const auto button = [&](ui::Component& exchange) {
        hasButton = true;
        TrySelectPage(exchange, "CtrlExchangeState", IsUsedUp());
        exchange.SetGreyed(IsUsedUp() || !SettlementController::Instance().IsEnough(Costs));
        // Captures a copy of the exchange, because the tap comes after Fill has returned and this
        // object may be gone by then. The handler is set even when the button is grey.
        exchange.OnClick().Set([data = *this] { data.Open(); });
    };
    const auto box = [&](ui::Component& opener) {
        enum BoxPage { Closed, Ready, Empty };
        hasButton = true;
        const bool isReady = !IsUsedUp() && SettlementController::Instance().IsEnough(Costs);
        // Being used up takes precedence over the price: a used-up box is Empty even if the player
        // could pay again, and Closed means that the price is still lacking.
        TrySelectPage(opener, "CtrlState", isReady ? Ready : IsUsedUp() ? Empty : Closed);
        FillChildren(opener, {{"Icon",
                               [this](ui::Loader& icon) {
                                   if (!Rewards.empty()) icon.SetUrl(Rewards.front()->Icon(IconType::MediumIcon));
                               }},
                              {"+TxtGain",
                               [this](ui::TextField& text) {
                                   const int32_t gain = Rewards.empty() ? 0 : Rewards.front()->Num;
                                   UiToolkitExtension::RefreshValue(&text, "num", gain);
                               }},
                              {"num", [this](ui::TextField& text) {
                                   // Counts the exchanges made, unlike TxtNum in the row, which
                                   // counts those left. With 2 of 5 made, this gets 2 and the
                                   // other 3.
                                   UiToolkitExtension::RefreshValues(&text, {{"num", Times}, {"max", MaxTimes}});
                               }}});
        opener.OnClick().Set([data = *this] { data.Open(); });
    };
    FillChildren(row, {{"Box", box},
                       {"ListFodderIcon", [this](ui::List& list) { FillHeld(list, Costs); }},
                       {"ListExchangeReward", rewards},
                       {"ListRewardSlot", rewards},
                       {"ListConsume", costs},
                       {"+TxtItem", name},
                       {"TxtExchange", count},
                       {"TxtNum", count},
                       {"SuperValuable", badge},
                       {"BtnExchange", button}});
    TrySelectPage(row, "CtrlCanReward", IsUsedUp());
    for (const std::string_view badgeController :
         {"ctrlRewardState", "CtrlRewardState"}) // packages differ in the spelling
        TrySelectPage(row, badgeController, SuperValue > 0);
    // A button or box already makes the exchange, so a handler on the row as well could open it
    // twice for one tap.
    if (hasButton) return;
    if (IsUsedUp())
        row.OnClick().Clear();
    else
        row.OnClick().Set([data = *this] { data.Open(); });
}

void ExchangeRow::Open() const {
    // A used-up exchange skips the pop-up and still calls Exchange, which a tap on BtnExchange or
    // Box can reach.
    if (BuyWndUI.empty() || IsUsedUp()) return Exchange(1);
    // Positive here, since used-up exchanges returned above: 2 of 5 made leaves 3. Without a
    // limit, the largest int leaves only the costs to bound the count.
    const int32_t left = MaxTimes > 0 ? MaxTimes - Times : INT32_MAX;
    GeneralExchangePopup::Show(BuyWndUI, {.TargetStuffs = Rewards,
                                          .CostStuffs = Costs,
                                          .LessCount = GeneralExchangePopup::AffordableCount(Costs, left),
                                          .SuperValue = SuperValue,
                                          .OnClickExchange = Exchange});
}

} // namespace client
