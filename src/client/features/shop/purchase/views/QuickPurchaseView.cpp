/*
 * Lists commodities in a window and buys straight from their rows. Both Show overloads pass IDs
 * instead of commodities, and RefreshView looks them up again on show and on a RefreshShop
 * command, so the rows follow the shop's present data. The callback waits in slot 1 until Buy
 * passes it on, and slot 2 holds a shop name only if a whole shop was given.
 */
#include "client/features/shop/purchase/views/QuickPurchaseView.h"

#include "base/EngineLog.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/shop/purchase/Tips.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/features/shop/store/views/CommodityDecorators.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"
#include "ui/ShopView.h"

namespace platform::ui::ShopView {

using namespace client;

class UI_QuickPuchaseCommodity : public UI_QuickPuchaseCommodityBase {
public:
    void Refresh(const Commodity& commodity, Action onBuy) {
        GeneralStuffShow::RefreshAsReward(m_loader, commodity.StuffData, {.isReceived = commodity.IsSoldOut()});
        // A limit of 0 selects page 0, and another limit page 1. With 5 allowed and 3 left, the
        // text gets current 3 and total 5.
        SelectPage(m_CtrlShowStock, commodity.CanPurchaseTimes() != 0);
        UiToolkitExtension::RefreshValues(
            m_TxtStock, {{"current", commodity.RemainingStock()}, {"total", commodity.CanPurchaseTimes()}});
        ComponentDecorator::Create<PriceWithDiscountDecorator>(m_BtnBuy)->Refresh(commodity, 0);
        m_BtnBuy->OnClick().Set(std::move(onBuy));
    }
};
COMPONENT(UI_QuickPuchaseCommodity)

} // namespace platform::ui::ShopView

namespace client {

VIEW(QuickPurchaseView, UICMD::RefreshShop)

void QuickPurchaseView::Show(const ShopData& shop, PurchaseCallback onPurchased) {
    std::vector<int32_t> ids;
    for (const Ref<Commodity>& commodity : shop.Commodities) ids.push_back(commodity->ID);
    UIManager::Instance().Show<QuickPurchaseView>(std::move(ids), std::move(onPurchased), shop.ShopName());
}

void QuickPurchaseView::Show(std::vector<int32_t> commodityIDs, PurchaseCallback onPurchased) {
    UIManager::Instance().Show<QuickPurchaseView>(std::move(commodityIDs), std::move(onPurchased));
}

void QuickPurchaseView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::ShopView::UI_QuickPurchaseWnd>();
}

void QuickPurchaseView::OnShow() {
    std::string shopName;
    // The missing third parameter is what marks a plain list of IDs; the title text is then empty.
    const bool isShop = TryGetParam(2, shopName);
    SelectPage(main_->m_CtrlTitle, isShop);
    main_->m_TxtTitle2->SetText(shopName);
    RefreshView();
}

void QuickPurchaseView::RefreshView() {
    std::vector<Ref<Commodity>> commodities;
    // An ID that finds no commodity is logged and skipped, and the others still show.
    for (const int32_t id : Param<std::vector<int32_t>>(0)) {
        if (const auto commodity = ShopController::Instance().GetCommodity(id))
            commodities.emplace_back(commodity.Get());
        else
            EngineLog::Error(Format("找不到商品{0}", id));
    }
    using Row = ui::ShopView::UI_QuickPuchaseCommodity;
    FillList<Row>(main_->m_List, commodities, [this](Row& row, const Ref<Commodity>& commodity) {
        // The handler keeps the ID, not the commodity, so that Buy fetches whatever the shop holds
        // for it at the click.
        row.Refresh(*commodity, Bind(this, [this, id = commodity->ID] { Buy(id); }));
    });
}

void QuickPurchaseView::Buy(int32_t commodityID) {
    const Ref<Commodity> commodity = ShopController::Instance().GetCommodity(commodityID).Get();
    if (!commodity) return;
    // Copies the callback out of the parameters, so it doesn't depend on the window still being
    // open when the purchase finishes.
    const auto onPurchased = [callback = Param<PurchaseCallback>(1), commodityID](const StuffData::Stuffs& items) {
        if (callback) callback(commodityID, items);
    };
    const PurchaseFailedReason reason = ShopController::Instance().Purchase(*commodity, 0, onPurchased);
    if (reason != PurchaseFailedReason::None) Tips::ShowTips(reason, commodity, 0);
}

} // namespace client
