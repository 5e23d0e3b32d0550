/*
 * Runs the loading screen as one view held by UIManager. Close plays the m_out transition, whose
 * end closes the view, and waits on closed_. OnHide completes closed_, so a caller of Close also
 * resumes when CloseImmediately cuts the transition short.
 */
#include "client/ui/common/LoadingView.h"

#include "client/ui/common/WindowEvents.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Waits.h"
#include "ui/Loading.h"

namespace client {

VIEW(LoadingView)

Maybe<LoadingView> LoadingView::Show(bool showTips) {
    UIManager::Instance().Show<LoadingView>(showTips);
    return UIManager::Instance().GetUI<LoadingView>();
}

Task<> LoadingView::Close() {
    if (!UIManager::Instance().IsShowing<LoadingView>()) co_return;
    co_await EndOfFrame();
    // The view may have gone during the wait for the end of the frame, so it is looked up only
    // now.
    const Maybe<LoadingView> open = UIManager::Instance().GetUI<LoadingView>();
    if (!open) co_return;
    // Holds the view while this task is suspended.
    const Ref<LoadingView> view(open.Get());
    Task<> closed = view->closed_.GetTask();
    view->main_->m_out->Play(Bind(view.Get(), [] {
        CloseImmediately();
        SendViewCmd(UICMD::RefreshBlurWnd);
    }));
    co_await closed;
}

void LoadingView::CloseImmediately() {
    UIManager::Instance().Close<LoadingView>();
}

void LoadingView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Loading::UI_Main>();
}

void LoadingView::OnShow() {
    main_->m_out->Stop(false);
    main_->m_out->RecoverStateFromRestoreTargetState();
    // OnHide completed the source of the last showing; with that one kept, Close would return
    // before its transition had ended.
    closed_ = {};
    bool showTips;
    const bool isPlain = TryGetParam(0, showTips);
    SetProgressVisible(!isPlain);
    SetTipVisible(!isPlain);
    if (!isPlain) SetProgress(0);
}

// Releases everything that waits for the view, however it was closed.
void LoadingView::OnHide() {
    main_->m_out->Stop(false);
    closed_.Complete();
}

void LoadingView::SetProgress(int32_t progress) {
    main_->m_UpdateBar->SetValue(progress);
}

int32_t LoadingView::GetProgress() const {
    return static_cast<int32_t>(main_->m_UpdateBar->Value());
}

void LoadingView::SetProgressVisible(bool visible) {
    main_->m_UpdateBar->SetVisible(visible);
}

void LoadingView::SetTipVisible(bool visible) {
    main_->m_TipTxt->SetVisible(visible);
}

} // namespace client
