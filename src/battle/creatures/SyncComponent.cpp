/*
 * Passes each reported change of the actor's position or rotation on to the presentation object,
 * and does nothing while there is none. A new object has its buffer cleared first and is then
 * placed without smoothing. OnInit and OnUninit add and remove the same callback, so they belong
 * together.
 */
#include "battle/creatures/SyncComponent.h"

#include "engine/core/Transform.h"

namespace battle {

void SyncComponent::SetSyncTransform(Ref<ISyncTransform> syncTransform) {
    syncTransform_ = std::move(syncTransform);
    OnPositionBufferClear();
    OnPositionChanged(false);
    OnRotationChanged(false);
}

void SyncComponent::OnInit() {
    Component::OnInit();
    transform->onPositionClear.Add(Bind<&SyncComponent::OnPositionBufferClear>(this));
}
void SyncComponent::OnUninit() {
    Component::OnUninit();
    transform->onPositionClear.Remove(Bind<&SyncComponent::OnPositionBufferClear>(this));
}

void SyncComponent::OnPositionChanged(bool smooth) {
    if (syncTransform_) syncTransform_->SetPosition(transform->Position(), smooth);
}
void SyncComponent::OnRotationChanged(bool smooth) {
    if (syncTransform_) syncTransform_->SetRotation(transform->Rotation(), smooth);
}
void SyncComponent::OnPositionBufferClear() {
    if (syncTransform_) syncTransform_->ClearPositionBuffer();
}

} // namespace battle
