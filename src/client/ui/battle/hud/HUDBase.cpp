/*
 * Ties a component to a world anchor and records the reasons that hide it. Init places it once,
 * LateUpdate moves it while it is followed, and Uninit ends it for good.
 */
#include "client/ui/battle/hud/HUDBase.h"

namespace client {

HUDBase::HUDBase(Ref<ui::Component> comp, Vector2 pivot) : comp_(std::move(comp)) {
    comp_->SetPivot(pivot, true);
}

void HUDBase::Init(SceneObject* target, Vector3 offset) {
    anchor_ = WorldAnchor(target, offset);
    anchor_.Place(*comp_);
}

void HUDBase::Uninit() {
    // The flag is set before the hook runs, so a second call does nothing and OnUninit already
    // sees the element as ended.
    if (std::exchange(destroyed_, true)) return;
    OnUninit();
    comp_->Dispose();
}

void HUDBase::LateUpdate() {
    if (destroyed_ || !IsFollowing()) return;
    anchor_.Place(*comp_);
    OnLateUpdate();
}

// Each reason has its own bit, so lifting one does not show an element that another still hides.
void HUDBase::SetEnable(bool enabled, HideReason reason) {
    hiddenBy_.set(static_cast<size_t>(reason), !enabled);
    if (!destroyed_) OnVisiabilityChanged(hiddenBy_.none());
}

void HUDBase::OnVisiabilityChanged(bool visible) {
    comp_->SetVisible(visible);
}

bool HUDBase::IsWithinDistance(Vector3 centerWorldPos, float sqrDistance) const {
    const std::optional<Vector3> position = anchor_.TargetPosition();
    if (!position) return false;
    const Vector3 way = *position - centerWorldPos;
    // Compares squares to spare the root: a radius of 5 is passed as 25, and a target exactly on
    // the edge is outside.
    return Vector3::Dot(way, way) < sqrDistance;
}

} // namespace client
