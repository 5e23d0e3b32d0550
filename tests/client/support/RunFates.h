// Brings about in a running battle what tests of deaths and results need.
#pragma once

#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/shell/GameSystemManager.h"
#include "client/support/TestGame.h"

#include <stdexcept>

namespace client {

// Returns when the view has opened.
inline void KillHeroUntil(TestGame& game, int32_t view) {
    battle::GameSystemManager::Get<battle::CreatureSubSystem>()->GetPlayerCreature(0)->Kill();
    if (!game.RunUntil([&] { return game.IsOpen(view); })) throw std::runtime_error("The death opened no such view.");
    game.Settle();
}

} // namespace client
