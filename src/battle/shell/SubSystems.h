// Short names for the most used subsystems. Both throw if no level is loaded.
#pragma once

#include "battle/creatures/CreatureSubSystem.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/shell/GameSystemManager.h"

namespace battle {

inline CreatureSubSystem& Creatures() {
    return *GameSystemManager::Get<CreatureSubSystem>();
}

inline LevelSubSystem& Level() {
    return *GameSystemManager::Get<LevelSubSystem>();
}

} // namespace battle
