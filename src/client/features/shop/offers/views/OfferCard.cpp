#include "client/features/shop/offers/views/OfferCard.h"

#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/purchase/views/ButtonPurchase.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Controller.h"
#include "platform/ui/Loader.h"

#include <algorithm>

namespace client {

namespace {

void SetOfferText(const OfferParts::Text& text, const Value& value) {
    if (!text.field) return;
    if (text.variable.empty())
        UiToolkitExtension::Set(text.field, value);
    else
        UiToolkitExtension::RefreshValue(text.field, text.variable, value);
}

void SetOfferPage(ui::Controller* controller, bool isOn) {
    if (controller) controller->SetSelectedIndex(isOn);
}

// The button has "CtrlCostType", "LoaderToken", "TxtNum", "TxtMoney" and optionally "CtrlIsEnough".
void ShowCost(const ui::Component& button, const Commodity& commodity, int32_t costIdx) {
    enum CostType { Token, Money, MoneyWithoutPrice };
    const Maybe<ui::Controller> type = button.GetController("CtrlCostType");
    if (commodity.IsCostByMoney(costIdx)) {
        const std::string price = commodity.SkuPrice(); // empty until the store's product is ready
        type->SetSelectedIndex(price.empty() ? MoneyWithoutPrice : Money);
        if (!price.empty()) UiToolkitExtension::Set(button.GetChild<ui::TextField>("TxtMoney"), price);
        return;
    }
    type->SetSelectedIndex(Token);
    const Maybe<StuffData> cost = commodity.CostStuff(costIdx);
    if (!cost) return;
    button.GetChild<ui::Loader>("LoaderToken")->SetUrl(cost->Icon(IconType::MiniIcon));
    UiToolkitExtension::Set(button.GetChild<ui::TextField>("TxtNum"), cost->Num);
    if (const Maybe<ui::Controller> isEnough = button.GetController("CtrlIsEnough"))
        isEnough->SetSelectedIndex(SettlementController::Instance().IsEnough(*cost) ? 0 : 1);
}

} // namespace

StuffData::Stuffs OfferCard::ContentsOf(const Commodity& commodity) {
    const StuffData::Stuffs once = commodity.GetDisplayStuffs();
    const int32_t packs = commodity.StuffType() == config::GoodsType::GiftPack ? commodity.StuffNum() : 1;
    if (packs == 1) return once;
    StuffData::Stuffs all;
    for (int32_t i = 0; i < packs; i++) all.insert(all.end(), once.begin(), once.end());
    return ItemUtility::OverlayStuffDataList(all);
}

StuffData::Stuffs OfferCard::HeroContentsOf(const Commodity& commodity) {
    StuffData::Stuffs contents = ContentsOf(commodity);
    std::ranges::stable_sort(
        contents, [](const auto& a, const auto& b) { return GeneralStuffShow::StuffComparison1(*a, *b) < 0; });
    return contents;
}

void OfferCard::ShowPrice(ui::Component& button, const Commodity& commodity, int32_t costIdx) {
    if (auto* purchase = dynamic_cast<ui::General::UI_ButtonPurchase*>(&button))
        purchase->RefreshView(commodity, costIdx);
    else
        ShowCost(button, commodity, costIdx);
}

void OfferCard::Show(const Commodity& commodity, const OfferParts& parts) {
    SetOfferText(parts.name, commodity.Name());
    if (parts.desc) UiToolkitExtension::Set(parts.desc, commodity.Desc());
    if (parts.contents) GeneralStuffShow::FillRewards(parts.contents, ContentsOf(commodity));
    for (size_t i = 0; i < parts.prices.size(); i++)
        if (parts.prices[i]) ShowPrice(*parts.prices[i], commodity, static_cast<int32_t>(i));
    SetOfferPage(parts.isSoldOut, commodity.IsSoldOut());
    SetOfferPage(parts.hasLimit, commodity.CanPurchaseTimes() > 0);
    if (parts.limit)
        UiToolkitExtension::RefreshValues(parts.limit,
                                          {{"cur", commodity.RemainingStock()}, {"max", commodity.CanPurchaseTimes()}});
    SetOfferPage(parts.hasValue, commodity.SuperValuable() != 0);
    SetOfferText(parts.value, commodity.SuperValuable());
    ShowTime(commodity, parts);
}

void OfferCard::ShowTime(const Commodity& commodity, const OfferParts& parts) {
    countdown_.Cancel();
    if (!parts.time.field) return;
    const OfferTime time = TriggerGiftController::Instance().GetCD(commodity.ID);
    const bool counts = time.IsRunning && !time.IsForever && !commodity.IsSoldOut();
    SetOfferPage(parts.hasTime, counts);
    if (!counts) return;
    countdown_ = Countdown::Run(
        parts.time.field, time.EndTime,
        {.variable = parts.time.variable, .onEnd = [] { ShopController::Instance().SendCmd(UICMD::RefreshShop); }});
}

} // namespace client
