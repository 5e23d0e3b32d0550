/*
 * Plays the effects of one or several draws and hands over to the result window. Parameter 0 picks
 * the transition; its "change" hook calls ShowResult, which swaps the draw shop for DrawPopupView,
 * and its end closes this view. The flag isResultDue_ is set by OnShow and cleared by the first
 * ShowResult, so the result opens at most once per showing, whether the hook or OnHide asks for
 * it.
 */
#include "client/features/shop/drawshop/views/ShopDrawFrontFxView.h"

#include "base/Logger.h"
#include "base/MainThread.h"
#include "client/app/Stages.h"
#include "client/features/shop/drawshop/views/DrawPopupView.h"
#include "client/features/shop/drawshop/views/ShopDrawParts.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

#include <utility>

namespace client {

class ShopDrawView;

VIEW(ShopDrawFrontFxView)

namespace {

enum Effect { OneDraw, ManyDraws };

} // namespace

void ShopDrawFrontFxView::ShowDanChouFx() {
    UIManager::Instance().Show<ShopDrawFrontFxView>(static_cast<int32_t>(OneDraw));
}

void ShopDrawFrontFxView::ShowDuoChouFx() {
    UIManager::Instance().Show<ShopDrawFrontFxView>(static_cast<int32_t>(ManyDraws));
}

void ShopDrawFrontFxView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::ShopDraw::UI_Fx>();
    // A failed load only logs a warning. The transition runs on, so the result still appears.
    main_->m_Ani_FxPose1->SetHook("Fx_danchou", [this] {
        if (!effect_.Play(main_->m_Fx_danchou, "UEF_Lottery_Pose1_1", 0.6f))
            GAME_WARNING("抽奖鸭单抽特效UEF_Lottery_Pose1_1加载失败");
    });
    main_->m_Ani_FxPose2->SetHook("Fx_wuchou", [this] {
        if (!effect_.Play(main_->m_Fx_wuchou, "UEF_Lottery_Pose2_1", 0.95f))
            GAME_WARNING("抽奖鸭5抽特效UEF_Lottery_Pose2_1加载失败");
    });
    for (ui::Transition* show : {main_->m_Ani_FxPose1.Get(), main_->m_Ani_FxPose2.Get()})
        show->SetHook("change", Bind<&ShopDrawFrontFxView::ShowResult>(this));
}

void ShopDrawFrontFxView::OnShow() {
    // Set before the transition starts, since ShowResult does nothing while the flag is false.
    isResultDue_ = true;
    const bool isOne = Param<int32_t>(0) == OneDraw;
    (isOne ? main_->m_Ani_FxPose1 : main_->m_Ani_FxPose2)->Play(Bind<&ShopDrawFrontFxView::CloseSelf>(this));
}

void ShopDrawFrontFxView::OnHide() {
    effect_.Clear();
    for (ui::Transition* show : {main_->m_Ani_FxPose1.Get(), main_->m_Ani_FxPose2.Get()}) show->Stop(false);
    // Closed from outside. No view may open now, so the result follows in the next frame.
    if (isResultDue_) MainThread::Post(Action(Bind<&ShopDrawFrontFxView::ShowResult>(this)));
}

void ShopDrawFrontFxView::ShowResult() {
    // The exchange clears the flag even when the stage check then fails, so a result that comes
    // due outside the hall is dropped and not shown later.
    if (!std::exchange(isResultDue_, false) || !IsInHallStage()) return;
    UIManager::Instance().Close<ShopDrawView>();
    DrawPopupView::Show();
}

} // namespace client
