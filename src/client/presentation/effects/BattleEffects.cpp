/*
 * Loads effects from the battle's pool and gives them back. The caller owns what Load and
 * LoadHidden return, while PlayOnce keeps no reference and leaves the return to the effect.
 */
#include "client/presentation/effects/BattleEffects.h"

#include "platform/scene/Animator.h"

namespace client::BattleEffects {

Ref<EffectResource> Load(std::string_view name, bool useSync) {
    Ref<EffectResource> effect = Make<EffectResource>();
    effect->Load(PoolType::BATTLE_EFFECT, name, useSync);
    return effect;
}

Ref<EffectResource> LoadHidden(std::string_view name, bool useSync) {
    Ref<EffectResource> effect = Make<EffectResource>();
    // Hidden before loading, so that it can't show up before its caller has posed it.
    effect->SetVisible(false);
    effect->Load(PoolType::BATTLE_EFFECT, name, useSync);
    return effect;
}

void PlayOnce(std::string_view name, Vector3 position, Quaternion rotation, Vector3 scale, float delay) {
    constexpr float LongestSeconds = 4;
    if (name.empty()) return;
    const Ref<EffectResource> effect = LoadHidden(name);
    effect->SetPosition(position);
    effect->SetRotation(rotation);
    effect->SetLocalScale(scale);
    effect->delay = delay;
    // The only reference here ends with the function, so the effect is told to unload itself.
    effect->Play(LongestSeconds, true);
}

void Unload(Ref<EffectResource>& effect) {
    // The caller's reference is cleared in any case. A sole reference to an unfinished load is
    // simply dropped.
    const Ref<EffectResource> gone = std::exchange(effect, nullptr);
    // Dropping the last reference cancels a load without the warning of an aborted one.
    if (gone && (gone->IsCompleted() || gone->ReferenceCount() > 1)) gone->Unload();
}

void DetachAndStop(EffectResource& effect) {
    effect.SetParent(nullptr, true);
    effect.Stop(true);
}

void PlayState(const EffectResource& effect, std::string_view state) {
    if (const auto animator = effect.Object() ? effect.Object()->GetBelow<Animator>(true) : nullptr)
        animator->Play(state);
}

} // namespace client::BattleEffects
