// The subsystem sets for launching a battle.
#pragma once

#include "battle/shell/GameSystemManager.h"

namespace battle {

GameSystemSet GameSystems();    // for a run
GameSystemSet PreviewSystems(); // for views that show a hero or a skill

// An entry of a set: GameSystem<BuffSubSystem>(300). Subsystems are created in ascending order of these numbers.
template <class T>
constexpr GameSystemEntry GameSystem(int32_t order) {
    return {T::Type, order, [] { return Ref<GameSystemBase>(Make<T>()); }};
}

} // namespace battle
