/*
 * Draws the start-up progress from messages and sends the player's input back as events. UpdateMsg
 * sets the bar and the text together, and ProgressAndTipsVisible changes just their visibility.
 * Taps on the two buttons also reach the view's own click handler, so they share a flag with it
 * that keeps such a tap from counting as one on the screen.
 */
#include "client/ui/boot/PreLoadingView.h"

#include "base/Logger.h"
#include "client/app/Restart.h"
#include "client/services/BuiltInTexts.h"
#include "client/services/LoadMessage.h"
#include "client/services/ServiceEvents.h"
#include "client/ui/boot/BootEvents.h"
#include "client/ui/boot/PreMessageBoxView.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/PreLoad.h"

namespace client {

VIEW(PreLoadingView)

void PreLoadingView::Show() {
    UIManager::Instance().Show<PreLoadingView>();
}

void PreLoadingView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::PreLoad::UI_PreLoadingMain>();
    main_->m_TipButton->OnClick().Set(Bind<&PreLoadingView::OnTipCall>(this));
    main_->m_BtnClearArchive->OnClick().Set(Bind<&PreLoadingView::OnBtnClearArchiveClicked>(this));
    main_->OnClick().Set(Bind<&PreLoadingView::OnClickCall>(this));
}

void PreLoadingView::OnShow() {
    main_->m_Title->SetText(TextOf(BuiltInText::GameName));
    main_->m_BtnClearArchive->SetText(TextOf(BuiltInText::ClearData));
    // A view shown again starts clean: no tap left over, the bar at 0, and both bar and text
    // hidden until a message arrives.
    clickedTips_ = false;
    SetProgress(0, 0, false);
    OnProgressAndTipsVisible(false, false);
    Shown().Add(EventDispatcher::Listen(EventDef::UpdateMsg, Bind<&PreLoadingView::OnReceivedUpdateMessage>(this)));
    Shown().Add(EventDispatcher::Listen(EventDef::ProgressAndTipsVisible,
                                        Bind<&PreLoadingView::OnProgressAndTipsVisible>(this)));
}

void PreLoadingView::OnReceivedUpdateMessage(LoadMessage* message) {
    OnProgressAndTipsVisible(true, !message->Tips.empty());
    // A target of 0 is set at once, so the bar doesn't run backwards; a target of 60 with a
    // duration of 2 moves there in 2 seconds. An empty tip hides the text field but leaves its old
    // text in it.
    SetProgress(message->TargetProgress, message->Duration, message->TargetProgress != 0);
    if (!message->Tips.empty()) main_->m_TipTxt->SetText(message->Tips);
}

void PreLoadingView::OnProgressAndTipsVisible(bool progressVisible, bool tipsVisible) {
    SetProgressVisible(progressVisible);
    SetTipVisible(tipsVisible);
}

void PreLoadingView::SetProgress(int32_t progress, float duration, bool anim) {
    if (anim)
        main_->m_UpdateBar->TweenValue(progress, duration);
    else
        main_->m_UpdateBar->SetValue(progress);
}

void PreLoadingView::SetProgressVisible(bool visible) {
    main_->m_UpdateBar->SetVisible(visible);
}

void PreLoadingView::SetTipVisible(bool visible) {
    main_->m_TipTxt->SetVisible(visible);
}

void PreLoadingView::OnTipCall() {
    // This relies on the button's handler running before the view's, which then finds the flag
    // set.
    clickedTips_ = true;
    PreMessageBoxView::Show(config::MessageType::CADPATips);
}

void PreLoadingView::OnBtnClearArchiveClicked() {
    clickedTips_ = true;
    PreMessageBoxView::Show(config::MessageType::ClearArchiveAlert, &ClearPlayerData);
}

void PreLoadingView::OnClickCall() {
    GAME_LOG("[PreLoadingView:OnClickCall] _clickedTips: {0}", clickedTips_);
    // Reading the flag also clears it. A tap on a button sets it to true, the exchange returns
    // true and no event is sent; the next tap elsewhere gets false and triggers the event.
    if (!std::exchange(clickedTips_, false)) EventDispatcher::TriggerEvent(EventDef::OnClickPreLoadingView);
}

bool PreLoadingView::OnEscapeButtonDown() {
    EventDispatcher::TriggerEvent(EventDef::OnPreLoadingViewEscapeButtonDown);
    return false;
}

} // namespace client
