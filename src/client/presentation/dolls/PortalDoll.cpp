/*
 * Shows a portal as two effects parented to one scene object and turns each portal state into a
 * pair of named effect states, one for the base and one for the portal. Load has to come before
 * SetState, which does nothing while there is no portal effect. Closing is the one delayed change:
 * it waits in closing_, and the next state change or Unload cancels it.
 */
#include "client/presentation/dolls/PortalDoll.h"

#include "battle/shell/ShowTypes.h"
#include "client/presentation/effects/BattleEffects.h"
#include "config/Global.h"
#include "config/records/EffectDefine.h"
#include "platform/time/Waits.h"

namespace client {

PortalDoll::PortalDoll() {
    SceneObject& object = SceneObject::Create("Portal");
    object.KeepAcrossScenes();
    Attach(object, SyncTransformBase::AllAxes);
}

PortalDoll::~PortalDoll() {
    Unload();
}

void PortalDoll::Load(std::string_view portalEfName) {
    if (!GetObject()) return;
    BattleEffects::Unload(portalEf_);
    portalEf_ = BattleEffects::Load(portalEfName, true);
    portalEf_->SetParent(GetObject());
    // With the base already loaded, a new portal effect leaves it in its current state.
    if (baseEf_) return;
    baseEf_ = BattleEffects::Load(config::Global::Effect()->RiftPortalBase, true);
    baseEf_->SetParent(GetObject());
    baseEf_->Loop();
}

void PortalDoll::Unload() {
    // The pending call captures this and plays on both effects, so it goes before they do.
    closing_.Cancel();
    BattleEffects::Unload(portalEf_);
    BattleEffects::Unload(baseEf_);
    if (SceneObject* object = GetObject()) object->Destroy();
}

void PortalDoll::SetState(battle::PortalState state) {
    constexpr float CloseDelay = 0.7f;
    if (!portalEf_) return;
    // Without this, a portal opened again 0.3 s after Close would still be shut when the 0.7 s run
    // out.
    closing_.Cancel();
    switch (state) {
    case battle::PortalState::NotOpened: return Show("Usable", "");
    case battle::PortalState::Open: return Show("Usable", "Open");
    case battle::PortalState::Inactive: return Show("Disable", "");
    case battle::PortalState::Close: closing_ = CallLater(CloseDelay, [this] { Show("Disable", "Close"); });
    }
}

// Without a state the portal effect is hidden.
void PortalDoll::Show(std::string_view baseState, std::string_view portalState) {
    BattleEffects::PlayState(*baseEf_, baseState);
    if (portalState.empty()) return portalEf_->SetVisible(false);
    // An earlier state may have hidden the effect, so it is started again before its state is
    // chosen.
    portalEf_->Loop();
    BattleEffects::PlayState(*portalEf_, portalState);
}

} // namespace client
