/*
 * Holds the HUDs that lie over the scene and updates them once a frame. Calls such as Remove and
 * SetRange reach the bound view through instance_. A range or a speech bubble stays in force until
 * it is cancelled, and each hides HUDs under a reason of its own, so ending one doesn't undo the
 * other. Bodies and controls count for a single LateUpdate and have to be added again for the
 * next.
 */
#include "client/ui/battle/hud/BattleHUDView.h"

#include "client/ui/battle/HudEvents.h"
#include "client/ui/battle/hud/HUDCreatureStateBase.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/loop/Loop.h"

namespace client {

VIEW(BattleHUDView)

void BattleHUDView::Show() {
    UIManager::Instance().Show<BattleHUDView>();
}

void BattleHUDView::OnBind(ui::Component& pane) {
    instance_ = this;
    main_ = &pane;
}

void BattleHUDView::OnUnbind() {
    // Another view may have been bound in the meantime, and its HUDs must stay. Clear works
    // through instance_, so it has to run before the reset.
    if (instance_.Get() != this) return;
    Clear();
    instance_ = nullptr;
}

void BattleHUDView::OnShow() {
    Shown().Add(EventDispatcher::Listen(EventDef::EnableBattleHUD, Bind<&BattleHUDView::OnEnableBattleHUD>(this)));
    Shown().Add(
        EventDispatcher::Listen(EventDef::OnHideStateBarChanged, Bind<&BattleHUDView::OnHideStateBarChanged>(this)));
    Shown().Add(Loop::On(Phase::Layout, Bind<&BattleHUDView::LateUpdate>(this)));
}

void BattleHUDView::Add(HUDBase& hud, SceneObject* followTarget, Vector3 offset) {
    huds_.emplace_back(&hud);
    main_->AddChild(hud.comp_);
    hud.Init(followTarget, offset);
}

void BattleHUDView::Remove(HUDBase* hud) {
    if (!hud) return;
    // This reference keeps the HUD while the list drops its own, as Uninit is still to come. That
    // runs even when no view is bound.
    const Ref<HUDBase> removed(hud);
    if (instance_) std::erase(instance_->huds_, removed);
    removed->Uninit();
}

void BattleHUDView::Clear() {
    if (!instance_) return;
    // The list is emptied first, so an Uninit that calls Remove can't change what this loop walks
    // through.
    for (const Ref<HUDBase>& hud : std::exchange(instance_->huds_, {})) hud->Uninit();
}

void BattleHUDView::SetRange(SceneObject* center, float distance) {
    if (!instance_) return;
    instance_->center_ = WorldAnchor(center, {});
    instance_->sqrDistance_ = distance * distance;
}

void BattleHUDView::CancelRange() {
    if (!instance_) return;
    instance_->center_ = {};
    // LateUpdate sets this reason only while there is a centre, so HUDs that were out of range
    // would stay hidden.
    for (const Ref<HUDBase>& hud : instance_->huds_) hud->SetEnable(true, HUDBase::HideReason::Range);
}

void BattleHUDView::SetSpeech(const Rect& bubble) {
    if (instance_) instance_->speech_ = bubble;
}

void BattleHUDView::EndSpeech() {
    if (!instance_) return;
    instance_->speech_.reset();
    for (const Ref<HUDBase>& hud : instance_->huds_) hud->SetEnable(true, HUDBase::HideReason::Speech);
}

void BattleHUDView::AddBody(Vector3 feet, float height, float radius) {
    if (!instance_) return;
    const ui::Component& layer = *instance_->main_;
    const Vector2 left = WorldAnchor::Project(feet - Vector3{radius, 0, 0}, layer);
    const Vector2 right = WorldAnchor::Project(feet + Vector3{radius, 0, 0}, layer);
    const float top = WorldAnchor::Project(feet + Vector3{0, height, 0}, layer).y;
    // The rectangle spans the width at the feet and reaches up to the head: with feet from 100 to
    // 160 at y 400 and the top at 280, it is 60 wide and 120 high.
    instance_->bodies_.push_back({left.x, top, right.x - left.x, left.y - top});
}

void BattleHUDView::AddControl(const ui::Element& control) {
    if (!instance_ || !control.IsShown()) return;
    instance_->controls_.push_back(Rect::Of(instance_->main_->RootToLocal(control.LocalToRoot()), control.Size()));
}

void BattleHUDView::LateUpdate() {
    const std::optional<Vector3> center = center_.TargetPosition();
    for (const Ref<HUDBase>& hud : huds_) {
        if (center) hud->SetEnable(hud->IsWithinDistance(*center, sqrDistance_), HUDBase::HideReason::Range);
        hud->LateUpdate();
        // Tested after the HUD's own update, with the box as that left it. Only the creatures'
        // state bars give way to speech.
        if (speech_ && dynamic_cast<HUDCreatureStateBase*>(hud.Get()))
            hud->SetEnable(!speech_->Overlaps(hud->Box()), HUDBase::HideReason::Speech);
        if (!hud->IsEnded()) hud->KeepClearOf(bodies_, controls_);
    }
    bodies_.clear();
    controls_.clear();
}

void BattleHUDView::OnEnableBattleHUD(bool enabled) {
    Win()->SetVisible(enabled);
}

void BattleHUDView::OnHideStateBarChanged() {
    for (const Ref<HUDBase>& hud : huds_)
        if (auto* bar = dynamic_cast<HUDCreatureStateBase*>(hud.Get())) bar->ApplyHidePreference();
}

} // namespace client
