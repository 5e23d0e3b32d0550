// The sets of subsystems that a battle is launched with.
#pragma once

#include "battle/shell/GameSystemManager.h"

namespace battle {

GameSystemSet GameSystems();    // of a run
GameSystemSet PreviewSystems(); // of a hero or a skill that a view shows

// An entry of a set: GameSystem<BuffSubSystem>(300). Subsystems are made in the order of these numbers.
template <class T>
constexpr GameSystemEntry GameSystem(int32_t order) {
    return {T::Type, order, [] { return Ref<GameSystemBase>(Make<T>()); }};
}

} // namespace battle
