#include "client/features/hall/newfeatures/views/FlightView.h"

#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "framework/mvc/UIManager.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Shapes.h"
#include "platform/ui/Transition.h"

namespace client {

void FlightView::Open(int32_t viewID, const std::function<void(FlightView&)>& present, ShowEnd end) {
    UIManager& views = UIManager::Instance();
    views.Close(viewID);
    auto* view = dynamic_cast<FlightView*>(views.Show(viewID).Get());
    if (!view || !view->IsActive()) return;
    try {
        view->Out().RecoverStateFromRestoreTargetState();
        present(*view);
    } catch (...) { // the back key can't close it
        view->CloseSelf();
        throw;
    }
    view->end_ = std::move(end);
}

ui::Component& FlightView::Icon() const {
    return *ContentPanel()->GetChild<ui::Component>("FlyIcon");
}

ui::Transition& FlightView::Out() const {
    const auto out = ContentPanel()->GetTransition("out");
    return out ? *out : *ContentPanel()->GetTransition("play");
}

void FlightView::ShowIcon(std::string_view url, float flashSeconds) {
    if (!url.empty()) Icon().GetChild("FlyIcon")->SetIcon(url);
    auto flash = Icon().GetChild<ui::Graph>("fx_Newfeature");
    if (!flash) flash = ContentPanel()->GetChild<ui::Graph>("fx_Newfeature");
    const bool hasFlash = flash_.Play(flash, "UEF_Newfeature_00", flashSeconds);
    const bool hasGlow = glow_.Loop(Icon().GetChild<ui::Graph>("fx_bg_Newfeature"), "UEF_Newfeature_01");
    if (!hasFlash || !hasGlow) GAME_WARNING("加载天赋激活特效失败");
}

void FlightView::Leave() {
    if (Out().IsPlaying()) return;
    Out().SetHook("Fly", Bind<&FlightView::StartFly>(this));
    Out().Play(Bind<&FlightView::OnLeft>(this));
}

void FlightView::StartFly() {
    const float seconds = Out().TotalDuration() - Out().LabelTime("Fly");
    for (const auto& [icon, target] : Flights()) {
        GAME_LOG_T(LogTag::FeatureUnlock, "准备飞向{0}", Format("({0}, {1})", target.x, target.y));
        const Vector2 home = icon->TopLeft();
        const Vector2 end = icon->Parent()->RootToLocal(target) - icon->Size() / 2;
        homes_.emplace_back(icon, home);
        Tween::Value(home, end, seconds, [icon = Ref(icon)](Vector2 corner) { icon->SetTopLeft(corner); })
            .SetEase(Ease::Linear)
            .SetUnscaled()
            .BindTo(this);
    }
}

// The show ends after the hall has resumed.
void FlightView::OnLeft() {
    const ShowEnd end = std::exchange(end_, {});
    CloseSelf();
    end();
}

void FlightView::OnHide() {
    const ShowEnd end = std::exchange(end_, {});
    Tween::KillAllOf(this);
    Out().Stop(false);
    for (const auto& [icon, home] : std::exchange(homes_, {})) icon->SetTopLeft(home);
    flash_.Clear();
    glow_.Clear();
    end();
}

} // namespace client
