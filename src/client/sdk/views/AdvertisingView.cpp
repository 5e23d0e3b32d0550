/*
 * Runs one video from loading to closing, with a callback for each way out. OnShow resets the
 * controls before it loads the video. The video then reports to OnPrepareCompleted, which starts
 * it, and to OnVideoFinished, which swaps the skip button for the close button. Both buttons leave
 * through CloseWith.
 */
#include "client/sdk/views/AdvertisingView.h"

#include "client/services/AudioManager.h"
#include "client/services/Prefs.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeEventController.h"
#include "ui/Advertising.h"

namespace client {

VIEW(AdvertisingView)

void AdvertisingView::Show(std::string videoName, Action onWatched, Action onSkipped) {
    UIManager::Instance().Show<AdvertisingView>(std::move(videoName), std::move(onWatched), std::move(onSkipped));
}

void AdvertisingView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Advertising::UI_AdvertisingWnd>();
    main_->m_BtnClose->OnClick().Set(Bind(this, [this] { CloseWith(onWatched_); }));
    main_->m_JumpBtn->OnClick().Set(Bind(this, [this] { CloseWith(onSkipped_); }));
    main_->m_BtnSound->OnClick().Set(Bind<&AdvertisingView::OnBtnSoundCall>(this));
    // Sound follows the controller and not the click, so the muting in OnPrepareCompleted works
    // the same way as the button. Index 0 is sound on.
    main_->m_BtnSound->m_CtrlMute->OnChanged().Set(
        Bind(this, [this] { video_.SetSoundEnable(main_->m_BtnSound->m_CtrlMute->SelectedIndex() == 0); }));
}

void AdvertisingView::OnShow() {
    // The indices follow the order of the arguments in Show, with the video's name at 0.
    onWatched_ = Param<Action>(1);
    onSkipped_ = Param<Action>(2);
    main_->m_CtrlShowClose->SetSelectedIndex(0);
    main_->m_CtrlDebugSkip->SetSelectedIndex(onSkipped_ ? 1 : 0);
    main_->m_BtnSound->m_CtrlMute->SetSelectedIndex(0);
    main_->m_CD->m_TxtCD->SetText("");

    Shown().Add(AudioManager::Instance().SilenceMusic());

    video_.Load(Param<std::string>(0), false, Bind<&AdvertisingView::OnPrepareCompleted>(this),
                Bind<&AdvertisingView::OnVideoFinished>(this));
    Shown().Add(TimeEventController::Every(1, Bind<&AdvertisingView::RefreshCD>(this)));
}

void AdvertisingView::OnHide() {
    video_.Unload();
    onWatched_ = onSkipped_ = {};
}

void AdvertisingView::OnPrepareCompleted() {
    if (Prefs::Data().MusicMute) main_->m_BtnSound->m_CtrlMute->SetSelectedIndex(1);
    video_.PlayOnLoader(*main_->m_LoaderVideo);
    // Fills in the countdown at once, without waiting for the next tick.
    RefreshCD();
}

void AdvertisingView::OnVideoFinished() {
    main_->m_CtrlDebugSkip->SetSelectedIndex(0);
    main_->m_CtrlShowClose->SetSelectedIndex(1);
}

void AdvertisingView::RefreshCD() {
    main_->m_CD->m_TxtCD->SetText(std::to_string(video_.GetCD()));
}

void AdvertisingView::OnBtnSoundCall() {
    const auto mute = main_->m_BtnSound->m_CtrlMute;
    mute->SetSelectedIndex(mute->SelectedIndex() == 0 ? 1 : 0);
}

// Takes the callback by value, since both fields are emptied before it runs. The window is closed
// first, so the callback may open another one.
void AdvertisingView::CloseWith(Action then) {
    onWatched_ = onSkipped_ = {};
    CloseSelf();
    if (then) then();
}

} // namespace client
