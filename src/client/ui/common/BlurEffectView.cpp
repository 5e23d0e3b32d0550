/*
 * Blurs a capture of the UI and lays it over the whole root. OnShow blurs the picture given to
 * Show, and CoverScreen places it, again whenever the window moves or changes size. If the capture
 * no longer fits the root, CoverScreen asks for a new one after a short delay.
 */
#include "client/ui/common/BlurEffectView.h"

#include "client/services/ARPGBasicConfig.h"
#include "client/ui/common/WindowEvents.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/draw/Picture.h"
#include "platform/ui/Root.h"
#include "ui/General.h"

#include <cmath>

namespace client {

VIEW(BlurEffectView)

Maybe<BlurEffectView> BlurEffectView::Show(Ref<Picture> screen) {
    UIManager& views = UIManager::Instance();
    // Closes an open blur first, so that the view is shown afresh with the new picture.
    views.Close<BlurEffectView>();
    views.Show<BlurEffectView>(screen);
    return views.GetUI<BlurEffectView>();
}

bool BlurEffectView::FitsScreen(const Picture& screen) {
    const platform::Vector2 needed = ui::Root::Inst().Size() * CaptureScale;
    // One pixel of tolerance allows for rounding: a root of 1136 by 640 needs 227.2 by 128, and a
    // capture of 227 by 128 fits.
    return std::abs(static_cast<float>(screen.Width()) - needed.x) <= 1 &&
           std::abs(static_cast<float>(screen.Height()) - needed.y) <= 1;
}

void BlurEffectView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::General::UI_BlurWnd>();
    Win()->OnPositionChanged().Add(Bind<&BlurEffectView::CoverScreen>(this));
    Win()->OnSizeChanged().Add(Bind<&BlurEffectView::CoverScreen>(this));
}

void BlurEffectView::OnShow() {
    main_->m_CtrlDebug->SetSelectedIndex(0);
    CoverScreen();
    const auto screen = Param<Ref<Picture>>(0);
    const auto radius = static_cast<int>(std::lround(ARPGBasicConfig::Instance().BlurSize * 2));
    if (screen) main_->m_BlurHold->SetPicture(Sprite(screen->Blurred(radius)));
}

void BlurEffectView::OnHide() {
    // Otherwise the delayed command could still go out after the blur is hidden.
    refresh_.Cancel();
    main_->m_BlurHold->SetPicture({});
}

// The screen can be wider than the window. A picture of a screen of another size is stretched until the player has
// finished resizing.
void BlurEffectView::CoverScreen() {
    // The window need not lie at the root's origin, so that origin is converted to local
    // coordinates.
    main_->m_BlurHold->SetPosition(main_->RootToLocal({}));
    main_->m_BlurHold->SetSize(ui::Root::Inst().Size());
    const auto screen = Param<Ref<Picture>>(0);
    if (screen && !FitsScreen(*screen))
        refresh_ = ui::Root::Inst().CallLater(0.1f, [] { SendViewCmd(UICMD::RefreshBlurWnd); });
}

} // namespace client
