// Shortcuts for effects from the battle's pool. An effect returns to the pool with its last reference, unless it was
// told to unload itself when it is done.
#pragma once

#include "client/Names.h"
#include "framework/resource/EffectResource.h"

#include <string_view>

namespace client::BattleEffects {

// An empty name gives an effect in the error state, on which every call does nothing.
Ref<EffectResource> Load(std::string_view name, bool useSync = false);
Ref<EffectResource> LoadHidden(std::string_view name, bool useSync = false);
// Plays for at most four seconds, then returns to the pool.
void PlayOnce(std::string_view name, Vector3 position, Quaternion rotation = {}, Vector3 scale = Vector3::One(),
              float delay = 0);
// Returns it to the pool at once and clears the reference, which may be null.
void Unload(Ref<EffectResource>& effect);
// Leaves it where it is and lets its particles end; then it returns to the pool.
void DetachAndStop(EffectResource& effect);
// Plays a state of its animator, if it has one.
void PlayState(const EffectResource& effect, std::string_view state);

} // namespace client::BattleEffects
