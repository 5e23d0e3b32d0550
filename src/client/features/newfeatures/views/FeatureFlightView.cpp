/*
 * Shows a feature's icon in a window and flies it to its target while the window's "out"
 * transition ends. Open prepares the window, Leave plays the transition, its hook "Fly" starts the
 * tween, and OnLeft closes the window. OnLeft and OnHide both take onPlayEnd_ out of the member,
 * so whichever comes first gets it.
 */
#include "client/features/newfeatures/views/FeatureFlightView.h"

#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "client/features/newfeatures/UnlockFeatureShow.h"
#include "framework/mvc/UIManager.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Shapes.h"
#include "platform/ui/Transition.h"

namespace client {

void FeatureFlightView::Open(int32_t viewID, const UnlockFeatureShow& show, ShowEnd onPlayEnd) {
    UIManager& views = UIManager::Instance();
    views.Close(viewID);
    auto* view = dynamic_cast<FeatureFlightView*>(views.Show(viewID).Get());
    if (!view || !view->IsActive()) return;
    // Only the address is kept, and StartFly reads it later, so the show has to outlive the
    // flight.
    view->show_ = &show;
    try {
        view->Out().RecoverStateFromRestoreTargetState();
        view->Present(show);
    } catch (...) { // the back key can't close it
        view->CloseSelf();
        throw;
    }
    // Stored after Present has succeeded, so the close on failure doesn't find it in the member.
    view->onPlayEnd_ = std::move(onPlayEnd);
}

ui::Component& FeatureFlightView::Icon() const {
    return *ContentPanel()->GetChild<ui::Component>("FlyIcon");
}

ui::Transition& FeatureFlightView::Out() const {
    return *ContentPanel()->GetTransition("out");
}

void FeatureFlightView::ShowIcon(std::string_view url, float flashSeconds) {
    Icon().GetChild("FlyIcon")->SetIcon(url);
    const bool hasFlash = flash_.Play(Icon().GetChild<ui::Graph>("fx_Newfeature"), "UEF_Newfeature_00", flashSeconds);
    const bool hasGlow = glow_.Loop(Icon().GetChild<ui::Graph>("fx_bg_Newfeature"), "UEF_Newfeature_01");
    if (!hasFlash || !hasGlow) GAME_WARNING("加载天赋激活特效失败");
}

void FeatureFlightView::Leave() {
    if (Out().IsPlaying()) return;
    Out().SetHook("Fly", Bind<&FeatureFlightView::StartFly>(this));
    Out().Play(Bind<&FeatureFlightView::OnLeft>(this));
}

void FeatureFlightView::StartFly() {
    const Vector2 target = show_->GetPosition();
    GAME_LOG_T(LogTag::FeatureUnlock, "准备飞向{0}", Format("({0}, {1})", target.x, target.y));
    // The tween moves the top left corner, so half the icon's size is taken off to centre it on
    // the target: (300, 200) with an icon of 100 by 80 gives (250, 160).
    const Vector2 end = ContentPanel()->RootToLocal(target) - Icon().Size() / 2;
    const float seconds = Out().TotalDuration() - Out().LabelTime("Fly");
    iconHome_ = Icon().TopLeft();
    Tween::Value(*iconHome_, end, seconds, [this](Vector2 corner) { Icon().SetTopLeft(corner); })
        .SetEase(Ease::Linear)
        .SetUnscaled()
        .BindTo(this);
}

// The show ends after the hall has resumed.
void FeatureFlightView::OnLeft() {
    // Taken before the close, or OnHide would call it while the window is still closing.
    const ShowEnd end = std::exchange(onPlayEnd_, {});
    CloseSelf();
    end();
}

void FeatureFlightView::OnHide() {
    const ShowEnd end = std::exchange(onPlayEnd_, {});
    // The tween has to end before the icon is put back, or it could move it again.
    Tween::KillAllOf(this);
    Out().Stop(false);
    if (const auto home = std::exchange(iconHome_, {})) Icon().SetTopLeft(*home);
    flash_.Clear();
    glow_.Clear();
    end();
}

} // namespace client
