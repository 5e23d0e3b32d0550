/*
 * Hosts the page of one festival shop in a window. The module id is passed as a parameter, and
 * Refresh and OnCmd look the shop up again by it, so a replaced or ended shop is noticed. Refresh
 * loads the module's page into the host and fills the top bar with the currencies of the
 * commodities on sale.
 */
#include "client/features/shop/festivalshop/views/FestivalShopView.h"

#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/shop/festivalshop/FestivalShopController.h"
#include "client/features/shop/festivalshop/FestivalShopEvents.h"
#include "client/features/shop/purchase/CommodityHelper.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/FestivalShop.h"

namespace client {

VIEW(FestivalShopView, UICMD::FestivalShopAborted, UICMD::CloseFestivalShopView, UICMD::RefreshShop,
     UICMD::RefreshActivity)

void FestivalShopView::Show(FestivalShopData& data, Action onClose) {
    UIManager::Instance().Show<FestivalShopView>(data.FestivalShopID(), std::move(onClose));
}

void FestivalShopView::OnBind(ui::Component& pane) {
    ActivityHostView::OnBind(pane);
    main_ = pane.As<ui::FestivalShop::UI_FestivalShopView>();
    main_->m_BtnClose->OnClick().Set(Bind<&FestivalShopView::CloseSelf>(this));
}

void FestivalShopView::OnShow() {
    ActivityHostView::OnShow();
    TryGetParam(1, onClose_);
    Refresh();
}

void FestivalShopView::OnHide() {
    host_.Close();
    // Emptied before the call, so the action runs at most once for each showing, even if it opens
    // this window again.
    if (const Action onClose = std::exchange(onClose_, {})) onClose();
}

void FestivalShopView::OnResume() {
    ActivityHostView::OnResume();
    Refresh();
}

void FestivalShopView::OnCmd(const ViewCmd& cmd) {
    const Ref<FestivalShopData> data = FestivalShopController::Instance().GetFestivalShopDataByID(Param<int32_t>(0));
    // Checked before any command is handled: FestivalShopAborted does not say which shop closed,
    // so the window tests its own and stays if that one is still active.
    if (!data || !data->IsActive()) {
        CloseSelf();
        return MessageBoxView::ShowTips(config::MessageType::ActivityEnd);
    }
    ActivityHostView::OnCmd(cmd);
    if (cmd.Cmd == UICMD::RefreshShop) Refresh();
    if (cmd.Cmd == UICMD::CloseFestivalShopView) CloseSelf();
}

void FestivalShopView::Refresh() {
    const Ref<FestivalShopData> data = FestivalShopController::Instance().GetFestivalShopDataByID(Param<int32_t>(0));
    if (!data) return;
    ActivityModuleFestivalShop& module = *data->FestivalShopModule;
    host_.Show(*main_->m_LoaderWnd, module.GetActivityWndUrl(), module, &ActivityWndHelperBase::CreateHelpersByModule);

    std::vector<Ref<Commodity>> goods;
    for (const Ref<ShopData>& shop : module.Shops())
        goods.insert(goods.end(), shop->Commodities.begin(), shop->Commodities.end());
    StuffData::Stuffs currencies = CommodityHelper::CurrenciesOf(goods);
    // Gem leads the bar even when nothing on sale costs it.
    currencies.insert(currencies.begin(), StuffFactory::GenerateToken(config::Token::Gem, 0));
    main_->m_TopBar->As<ui::General::UI_TopBarCom>()->RefreshView(std::move(currencies));
}

} // namespace client
