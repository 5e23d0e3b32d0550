/*
 * Shows the prizes of the last draw from what ShopDrawController holds: the current shop, the
 * number of draws and the reward list. Show passes no parameter, so the controller must have the
 * result before it is called. Both buttons open the draw shop first and then close this window;
 * the second also draws the same number again.
 */
#include "client/features/shop/drawshop/views/DrawPopupView.h"

#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "client/features/hall/home/HallFlowEvents.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/shop/drawshop/views/ShopDrawParts.h"
#include "client/features/shop/drawshop/views/ShopDrawView.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/ShopDrawDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/mvc/ViewCmd.h"

namespace client {

VIEW(DrawPopupView)

void DrawPopupView::Show() {
    UIManager::Instance().Show<DrawPopupView>();
}

void DrawPopupView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::ShopDraw::UI_DrawPopup>();
    // An empty handler, so a tap beside the prizes does nothing.
    main_->m_BlackBackground->OnClick().Set([] {});
    main_->m_yesBtn->OnClick().Set(Bind(this, [this] {
        ShopDrawView::ShowCurrent();
        CloseSelf();
    }));
    main_->m_drawAgain->OnClick().Set(Bind<&DrawPopupView::OnDrawAgainButtonClick>(this));
    main_->m_showWithGuide->TrySetHook("onDrawPopupStart", [this] { SelectPage(main_->m_ctrlTouch, 0); });
    main_->m_showWithGuide->TrySetHook("onDrawPopupEnd", [this] { SelectPage(main_->m_ctrlTouch, 1); });
}

void DrawPopupView::OnShow() {
    const ShopDrawController& draws = ShopDrawController::Instance();
    const auto shop = draws.CurrentShop();
    if (!shop || !shop->ShopDrawData) {
        GAME_LOG_T(LogTag::ShopDraw, "传入的shopDrawData为空");
        return CloseSelf();
    }
    const config::ShopDrawDefine& define = shop->ShopDrawData->Define;
    UiToolkitExtension::RefreshValue(main_->m_drawAgain->m_desc, "drawTime", draws.DrawTimes());
    // The price covers the whole repeat: after 5 draws at 20 tokens each, the button shows 100.
    main_->m_drawAgain->m_price->Refresh(define.CostToken, define.CostTokenNum * draws.DrawTimes());
    using Cell = ui::ShopDraw::UI_DrawItem;
    FillList<Cell>(main_->m_drawList, draws.RewardList(),
                   [](Cell& cell, const Ref<StuffData>& item) { cell.SetData(*item); });
    // Page 0 is for a shop with rewards for many draws, page 1 for one without. The bar is filled
    // only in the first case.
    SelectPage(main_->m_CtrlShowAccTimes, !shop->HasAccTimesReward());
    if (shop->HasAccTimesReward()) main_->m_rewardBar->Refresh(*shop);
}

// A refusal leaves the player in the shop, with a tip.
void DrawPopupView::OnDrawAgainButtonClick() {
    ShopDrawController& draws = ShopDrawController::Instance();
    // The shop has to be open before the draw is requested: OnDrawFailed looks up the open
    // ShopDrawView and does nothing if it finds none.
    ShopDrawView::ShowCurrent();
    draws.DrawReward(draws.DrawTimes(), &ShopDrawView::OnDrawFailed);
    CloseSelf();
}

void DrawPopupView::CloseSelf() {
    SendViewCmd(UICMD::CheckHallViewAddFlow);
    FGUIBase::CloseSelf();
}

} // namespace client
