/*
 * Passes the core's calls on to one effect resource, converting between fixed-point and engine
 * values on the way. Load must come first: without an effect the commands do nothing, and the
 * getters answer with a default place and rotation.
 */
#include "client/presentation/dolls/EffectDoll.h"

#include "client/presentation/effects/BattleEffects.h"
#include "client/run/FixedPointExtension.h"

namespace client {

void EffectDoll::Load(std::string_view effectName) {
    // Releases the earlier effect, so a doll can be loaded again without holding two.
    Unload();
    effect_ = BattleEffects::Load(effectName);
}

void EffectDoll::Unload() {
    BattleEffects::Unload(effect_);
}

void EffectDoll::Play(float duration, bool autoUnloadWhenCompleted) {
    if (effect_) effect_->Play(duration, autoUnloadWhenCompleted);
}

void EffectDoll::Loop() {
    if (effect_) effect_->Loop();
}

void EffectDoll::Stop(bool autoUnloadWhenCompleted) {
    if (effect_) effect_->Stop(autoUnloadWhenCompleted);
}

void EffectDoll::SetActive(bool active) {
    if (effect_) effect_->SetVisible(active);
}

void EffectDoll::SetPosition(const FPVector3& position, bool) {
    if (effect_) effect_->SetPosition(FixedPointExtension::ToEngineVector3(position));
}

void EffectDoll::SetRotation(const FPQuaternion& rotation, bool) {
    if (effect_) effect_->SetRotation(FixedPointExtension::ToEngineQuaternion(rotation));
}

FPVector3 EffectDoll::GetPosition() {
    // The place is read from the effect itself, so it is the last one set there.
    return FixedPointExtension::ToFixedVector(effect_ ? effect_->Position() : Vector3());
}

FPQuaternion EffectDoll::GetRotation() {
    return FixedPointExtension::ToFixedQuaternion(effect_ ? effect_->Rotation() : Quaternion());
}

} // namespace client
