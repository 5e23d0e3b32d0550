/*
 * Gives the play modes short access to the creature and level subsystems, and answers questions
 * about the run that depend on the players and the room.
 */
#include "battle/levels/modes/ModeUtility.h"

#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameRisingEvent.h"

namespace battle {

// The result of Get is dereferenced unchecked, so call this only while the subsystem exists.
CreatureSubSystem& ModeUtility::Creatures() {
    return *GameSystemManager::Get<CreatureSubSystem>();
}

LevelSubSystem& ModeUtility::Level() {
    return *GameSystemManager::Get<LevelSubSystem>();
}

bool ModeUtility::IsAnyPlayerFighting() {
    return Creatures().playerManager->IsPlayerInState(CharacterState::Fighting);
}

bool ModeUtility::DoesTimeRun(const Room& room) {
    return !GameEnvironment::InteractingWithKeeper() && !room.IsCurrentLastBossRoom() &&
           !Creatures().playerManager->DoesPlayerHaveFlag(CreatureFlag::Exhibiting);
}

FP ModeUtility::PlayerRate(Attribute attribute) {
    // Skips empty entries. Without a player the result is 1, which leaves a score unchanged when
    // multiplied by it.
    for (const Ref<PlayerCreature>& player : Creatures().playerManager->players)
        if (player) return player->AffectedProperty().Get(attribute);
    return 1;
}

void ModeUtility::Rise(RacingEvent event) {
    GameRisingEvent::RiseRacingEvent(event, nullptr);
}

} // namespace battle
