/*
 * Plays one video in a window with the music silenced. OnShow starts it and OnHide unloads it,
 * however the window closes. Just CloseSelf runs the close call, so a window closed from outside
 * doesn't trigger it.
 */
#include "client/features/shop/firstcharge/views/PlayVideoView.h"

#include "client/services/AudioManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/GiftBagFirstCharge.h"

namespace client {

VIEW(PlayVideoView)

void PlayVideoView::Show(std::string videoName, Action closeCall) {
    UIManager::Instance().Show<PlayVideoView>(std::move(videoName), std::move(closeCall));
}

void PlayVideoView::OnBind(ui::Component& pane) {
    pane.As<ui::GiftBagFirstCharge::UI_PlayVideoWnd>()->m_BtnClose->OnClick().Set(Bind(this, [this] { CloseSelf(); }));
}

void PlayVideoView::OnShow() {
    closeCall_ = Param<Action>(1);
    const auto main = ContentPanel()->As<ui::GiftBagFirstCharge::UI_PlayVideoWnd>();
    // Tied to the time the window is shown, so the music needs no restoring in OnHide.
    Shown().Add(AudioManager::Instance().SilenceMusic());
    // Parameter 0 is the name and 1 the close call, in the order Show passes them.
    video_.LoadAndPlay(*main->m_LoaderVideo, Param<std::string>(0), true, {});
}

void PlayVideoView::OnHide() {
    video_.Unload();
}

void PlayVideoView::CloseSelf() {
    const Action closeCall = std::exchange(closeCall_, {});
    FGUIBase::CloseSelf();
    if (closeCall) closeCall();
}

} // namespace client
