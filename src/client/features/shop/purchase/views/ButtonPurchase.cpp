/*
 * Draws the purchase button from two independent choices: a state page on m_ctrlPurchase and a
 * price kind on m_ctrlCostType. For a commodity, the shop controller's check picks the state, and
 * a money price takes precedence over a token cost. For a bare token cost, only whether the player
 * has enough matters.
 */
#include "client/features/shop/purchase/views/ButtonPurchase.h"

#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffData.h"
#include "client/features/shop/store/PurchaseFailedReason.h"
#include "client/features/shop/store/ShopController.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

COMPONENT(UI_ButtonPurchase)

using client::PurchaseFailedReason;
using client::UiToolkitExtension::Set;

namespace {

// The order is the page order of m_ctrlPurchase, because the value is passed to SetSelectedIndex
// as it is: Priced selects page 3 and TooDear page 4. EnergyPurchaseWnd selects pages of the same
// controller by number, so a reordering has to reach it too.
enum PurchaseState { Bought, Received, Free, Priced, TooDear, Unavailable, AdvertReady, AdvertCooling };

// Reasons without a page of their own, such as a full bag, fall back to Unavailable.
PurchaseState StateOf(PurchaseFailedReason reason) {
    switch (reason) {
    case PurchaseFailedReason::Purchased: return Bought;
    case PurchaseFailedReason::Received: return Received;
    case PurchaseFailedReason::CannotAfford: return TooDear;
    case PurchaseFailedReason::InAdvertisingCD: return AdvertCooling;
    default: return Unavailable;
    }
}

} // namespace

void UI_ButtonPurchase::RefreshView(const client::Commodity& commodity, int32_t costIndex) {
    RefreshPurchaseCtrl(commodity, costIndex);
    // Once the commodity has a money price, that price is shown whatever costIndex is; costIndex
    // then affects only the state page.
    const std::optional<int32_t> moneyIndex = commodity.MoneyPriceIndex();
    if (moneyIndex)
        RefreshCostTextByMoney(commodity.DisplayPrice(*moneyIndex));
    else if (const auto cost = commodity.CostStuff(costIndex))
        RefreshCostTextByToken(*cost);
    RefreshCostType(moneyIndex.has_value());
}

void UI_ButtonPurchase::RefreshView(const client::StuffData& cost) {
    const bool isEnough = client::SettlementController::Instance().IsEnough(cost);
    m_ctrlPurchase->SetSelectedIndex(isEnough ? Priced : TooDear);
    RefreshCostTextByToken(cost);
    RefreshCostType(false);
}

void UI_ButtonPurchase::RefreshPurchaseCtrl(const client::Commodity& commodity, int32_t costIndex) {
    const client::Purchasability check = client::ShopController::Instance().IsPurchasable(commodity, costIndex);
    // The order decides: a failed check hides everything else, and an advert price is tested
    // before IsFree, so a commodity that meets both shows the advert page.
    const PurchaseState state = !check                                ? StateOf(check.Reason)
                                : commodity.IsAdIncentives(costIndex) ? AdvertReady
                                : commodity.IsFree()                  ? Free
                                                                      : Priced;
    m_ctrlPurchase->SetSelectedIndex(state);
}

void UI_ButtonPurchase::RefreshCostTextByMoney(std::string_view price) {
    Set(m_txtMoney, price);
}

void UI_ButtonPurchase::RefreshCostTextByToken(const client::StuffData& cost) {
    m_loaderToken->SetUrl(cost.Icon(client::IconType::MiniIcon));
    Set(m_txtNum, cost.Num);
}

void UI_ButtonPurchase::RefreshCostType(bool isMoney) {
    m_ctrlCostType->SetSelectedPage(isMoney ? "money" : "gem");
}

} // namespace platform::ui::General
