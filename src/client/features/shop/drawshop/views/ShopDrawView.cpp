/*
 * Runs the draw shop's main window, from choosing the shop to starting the effects of a draw. The
 * buy buttons go through Draw to ShopDrawController; when ShopDrawDrawing arrives, OnCmd poses the
 * model and opens ShopDrawFrontFxView. Page 1 of m_ctrlDrawPlay marks a draw being played: Draw
 * then does nothing and the escape key is refused. RefreshView sets it back to page 0.
 */
#include "client/features/shop/drawshop/views/ShopDrawView.h"

#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/shop/drawshop/DrawShopEvents.h"
#include "client/features/shop/drawshop/views/RewardPoolView.h"
#include "client/features/shop/drawshop/views/ShopDrawFrontFxView.h"
#include "client/features/shop/drawshop/views/ShopDrawParts.h"
#include "config/records/ShopDrawDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/mvc/ViewCmd.h"
#include "framework/resource/ModelResource.h"
#include "protocol/Types.h"

namespace client {

VIEW(ShopDrawView, UICMD::ShopDrawDrawing)

void ShopDrawView::Show(protocol::ShopDrawType type) {
    UIManager::Instance().Show<ShopDrawView>(type);
}

// Passes no type, so OnShow keeps the shop that the controller already has.
void ShopDrawView::ShowCurrent() {
    UIManager::Instance().Show<ShopDrawView>();
}

// Static, because the refusal may come when the window is closed or not yet bound; it then has no
// effect here.
void ShopDrawView::OnDrawFailed(ShopDrawController::FailCode code) {
    auto* view = UIManager::Instance().GetUI<ShopDrawView>().Get();
    if (view && view->main_) view->main_->m_rewardBar->OnDrawFailed(code);
}

void ShopDrawView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::ShopDraw::UI_ShopDrawMain>();
    main_->m_drawOnce->OnClick().Set(Bind(this, [this] { Draw(1); }));
    // The number of draws is read at the tap, not at binding, so it fits whichever shop is current
    // by then.
    main_->m_drawMultiTime->OnClick().Set(
        Bind(this, [this] { Draw(ShopDrawController::Instance().CurrentShop()->ShopDrawData->Define.DrawNum); }));
    main_->m_ButtonReviewPool->OnClick().Set(&RewardPoolView::Show);
    main_->m_closeBtn->OnClick().Set(Bind<&ShopDrawView::CloseSelf>(this));
    // While the opening animation runs, a tap only cuts it short. A later one closes the window,
    // unless a draw is being played.
    main_->m_BlackBackground->OnClick().Set(Bind(this, [this] {
        if (main_->m_RacingShop->m_begin->IsPlaying())
            main_->m_RacingShop->m_begin->Stop(true, true);
        else if (main_->m_ctrlDrawPlay->SelectedIndex() == 0)
            CloseSelf();
    }));
}

void ShopDrawView::OnShow() {
    // The shop must be set before CurrentShop is read below. Without a type, the last one stays.
    if (protocol::ShopDrawType type; TryGetParam(0, type))
        ShopDrawController::Instance().SetCurrentShop(type);
    else
        GAME_LOG_T(LogTag::ShopDraw, "没有传入商店类型,将使用当前的商店");
    const auto shop = ShopDrawController::Instance().CurrentShop();
    // RefreshView uses the shop's data without a check, so a missing shop has to end here.
    if (!shop || !shop->ShopDrawData) return CloseSelf();
    RefreshView();
    box_.Show(main_->m_model, "UI_Lottery_00");
    if (!appearEffect_.Play(main_->m_Fx_ModelAppear, "UEF_Lottery_Pose", 0.8f))
        GAME_WARNING("抽奖鸭出现时特效加载失败");
    SelectPage(main_->m_CtrlShowAccTimes, !shop->HasAccTimesReward());
    if (shop->HasAccTimesReward()) main_->m_rewardBar->Refresh(*shop);
}

void ShopDrawView::OnUnbind() {
    box_.Clear();
    appearEffect_.Clear();
}

// Runs on opening and again after each draw, when the tokens spent may have changed which prices
// the player can pay.
void ShopDrawView::RefreshView() {
    const config::ShopDrawDefine& shop = ShopDrawController::Instance().CurrentShop()->ShopDrawData->Define;
    main_->m_drawOnce->Refresh(shop, 1);
    main_->m_drawMultiTime->Refresh(shop, shop.DrawNum);
    main_->m_CtrlUIType->TrySetSelectedIndex(shop.UIType);
    SelectPage(main_->m_ctrlDrawPlay, 0);
    TopBar()->InitAsToken({shop.CostToken});
    TopBar()->RefreshView();
}

void ShopDrawView::Draw(int32_t times) {
    if (main_->m_ctrlDrawPlay->SelectedIndex() == 0)
        ShopDrawController::Instance().DrawReward(times, &ShopDrawView::OnDrawFailed);
}

void ShopDrawView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::ShopDrawDrawing) OnShopDrawDrawingCmd();
}

void ShopDrawView::OnShopDrawDrawingCmd() {
    const bool isOne = ShopDrawController::Instance().DrawTimes() == 1;
    // Has to come before page 1 is selected, because RefreshView resets m_ctrlDrawPlay to page 0
    // and would allow another draw during the effects.
    RefreshView();
    main_->m_ctrlDrawPlay->SetSelectedIndex(1);
    // The model may not be there yet. The draw then goes on without its pose.
    if (const auto box = box_.Resource(); box && box->Animator()) box->Animator()->Play(isOne ? "Pose1" : "Pose2");
    if (isOne)
        ShopDrawFrontFxView::ShowDanChouFx();
    else
        ShopDrawFrontFxView::ShowDuoChouFx();
}

bool ShopDrawView::OnEscapeButtonDown() {
    return main_->m_ctrlDrawPlay->SelectedIndex() == 0 && FGUIBase::OnEscapeButtonDown();
}

} // namespace client
