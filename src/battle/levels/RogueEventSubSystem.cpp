#include "battle/levels/RogueEventSubSystem.h"

#include "battle/shell/GameEnvironment.h"

namespace battle {

// A room without an event begins with its fight.
void RogueEventSubSystem::OnRoomStartEvent() {
    GameEnvironment::ToBattleState(true);
}

} // namespace battle
