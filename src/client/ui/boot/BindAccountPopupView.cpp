/*
 * Holds the caller's callback until the pop-up is really finished, and runs it at most once. The
 * close button goes through CloseSelf, which only asks; a confirmed refusal and a successful
 * binding go on to CloseForGood. A close from elsewhere reaches the callback through OnHide.
 */
#include "client/ui/boot/BindAccountPopupView.h"

#include "base/Logger.h"
#include "client/features/hall/binding/AccountBindingController.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/sdk/PlatformUtil.h"
#include "client/sdk/SDKEvents.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/List.h"
#include "ui/General.h"
#include "ui/Login.h"

namespace client {

VIEW(BindAccountPopupView)

void BindAccountPopupView::Show(Action closeCall) {
    UIManager::Instance().Show<BindAccountPopupView>(std::move(closeCall));
}

void BindAccountPopupView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Login::UI_BindAccountPopup>();
    main_->m_ButtonClose->OnClick().Set(Bind<&BindAccountPopupView::CloseSelf>(this));
    main_->m_ButtonGoBind->OnClick().Set([] { PlatformUtil::Instance().ShowUserCenter(); });
}

void BindAccountPopupView::OnShow() {
    Shown().Add(
        EventDispatcher::Listen(SDKEventDef::BindAccountSuccess, Bind<&BindAccountPopupView::OnBindAccountCall>(this)));
    closeCall_ = Param<Action>(0);
    ShowRewards();
}

void BindAccountPopupView::OnHide() {
    main_->m_ListReward->RemoveChildrenToPool();
    RunCloseCall(); // the pop-up queue also has to go on when something else closes this view
}

void BindAccountPopupView::ShowRewards() {
    GeneralStuffShow::FillRewards(main_->m_ListReward, AccountBindingController::RewardStuffList());
}

// The platform also reports success while the account is still a guest account.
void BindAccountPopupView::OnBindAccountCall() {
    const std::string type = PlatformUtil::Instance().GetAccountType();
    GAME_LOG("[BindAccountPopupView:OnBindAccountCall] accountType: {0}", type);
    // The view stays open and keeps its callback, so a later success with a bound account can
    // still claim the reward.
    if (type == "Guest") return;
    PlayerController::Instance().RequestRewardPlayerBind();
    CloseForGood();
}

// Closes nothing by itself: the view goes only when the player picks giveUp, and stay leaves it as
// it is.
void BindAccountPopupView::CloseSelf() {
    const Action giveUp = Bind(this, [this] {
        MessageBoxView::ShowTips(config::MessageType::CancelBindAccountTips);
        CloseForGood();
    });
    const Action stay = [] {}; // without an action the dialog hides its close button
    MessageBoxView::ShowWithCloseBtn(config::MessageType::CancelBindAccountWnd, giveUp, stay, {});
}

void BindAccountPopupView::CloseForGood() {
    // The callback is used up here, so the OnHide that follows the close finds none.
    RunCloseCall();
    // Names the base class, because a plain CloseSelf() would call the override and ask the
    // question again.
    FGUIBase::CloseSelf();
}

void BindAccountPopupView::RunCloseCall() {
    // The field is emptied before the call. If the callback itself closes this view, OnHide comes
    // back here, finds nothing and doesn't run it twice.
    if (const Action closeCall = std::exchange(closeCall_, {})) closeCall();
}

} // namespace client
