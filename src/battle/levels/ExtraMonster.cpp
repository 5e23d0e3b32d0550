/*
 * Creates a monster at the level's monster level, marks it as a key creature on request and
 * reports it to the room's spawning once it is ready for battle.
 */
#include "battle/levels/ExtraMonster.h"

#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/levels/LevelSubSystem.h"

namespace battle {

Maybe<MonsterCreature> CreateExtraMonster(int32_t roleID, const FPVector3& position, bool isKeyMonster) {
    const auto level = GameSystemManager::Get<LevelSubSystem>();
    // The id may be replaced, so the monster's role can differ from roleID.
    const auto monster = GameSystemManager::Get<CreatureSubSystem>()->CreateMonster(
        level->MonsterLv, roleID, position, FPQuaternion::Euler(0, 180, 0),
        {.bornEffect = true, .allowIDReplacement = true});
    if (!monster) return nullptr;
    if (isKeyMonster) monster->AddAttribute(CreatureFlag::KeyCreature);
    RoomSpawning* spawning = level->room->roomSpawning.Get();
    // The cast holds because the listener is attached to the monster created above.
    monster->AddOnBattleReadyListener(Bind(spawning, [spawning](BattleCreature* creature) {
        spawning->OnMonsterCreated(static_cast<MonsterCreature*>(creature));
    }));
    return monster;
}

} // namespace battle
