/*
 * Show plays m_in, OnCovered runs the callback, PlayReverse plays m_out, and OnUncovered closes
 * the view. Between covering and uncovering the view waits for Close, unless autoClose_ is set.
 * The callback may start another transition, so the members it could overwrite are read or cleared
 * with that in mind.
 */
#include "client/ui/common/TransitionView.h"

#include "client/ui/common/WindowEvents.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/loop/Loop.h"
#include "ui/General.h"

namespace client {

VIEW(TransitionView)

void TransitionView::Show(bool autoClose, Action callback) {
    const Maybe<UIBase> shown = UIManager::Instance().Show<TransitionView>(autoClose, callback);
    if (!shown && callback) callback(); // there is nothing to wait for
}

void TransitionView::Close() {
    if (const auto view = UIManager::Instance().GetUI<TransitionView>()) view->PlayReverse();
}

bool TransitionView::Exit() {
    return UIManager::Instance().IsShowing<TransitionView>();
}

void TransitionView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::General::UI_TransitionWnd>();
}

void TransitionView::OnShow() {
    autoClose_ = Param<bool>(0);
    callback_ = Param<Action>(1);
    // The view may be shown again while either animation of the previous transition is still
    // playing.
    main_->m_in->Stop(false);
    main_->m_out->Stop(false);
    main_->SetTouchable(true);
    main_->m_in->Play(Bind<&TransitionView::OnCovered>(this));
}

void TransitionView::OnHide() {
    main_->m_in->Stop(false);
    main_->m_out->Stop(false);
    // A view that is hidden before it covered the screen drops its callback without running it.
    callback_ = {};
}

void TransitionView::OnCovered() {
    // Emptied before the call, because the callback may call Show, which stores the next callback
    // in the same member. Clearing it afterwards would lose that one.
    const Action callback = std::exchange(callback_, {});
    Loop::Fence("TransitionView", [&] {
        if (callback) callback();
    });
    if (autoClose_ && !main_->m_in->IsPlaying()) PlayReverse(); // the callback may have begun the next transition
}

void TransitionView::PlayReverse() {
    // The view stops taking touches as soon as uncovering begins, not when it ends.
    main_->SetTouchable(false);
    main_->m_in->Stop(false);
    main_->m_out->Stop(false);
    main_->m_out->Play(Bind<&TransitionView::OnUncovered>(this));
}

void TransitionView::OnUncovered() {
    SendViewCmd(UICMD::RefreshBlurWnd);
    UIManager::Instance().Close<TransitionView>();
    SendViewCmd(UICMD::TransitionViewPlayOver);
}

} // namespace client
