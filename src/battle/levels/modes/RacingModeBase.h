// A play mode: a rule object that reacts to events in a run (RacingSubSystem).
#pragma once

#include "base/Object.h"
#include "base/math/FP.h"
#include "battle/Names.h"
#include "config/enums/Gameplay.h"

namespace battle {

class RacingModeBase : public Object {
public:
    const config::Gameplay gameplay;

    explicit RacingModeBase(Gameplay gameplay) : gameplay(gameplay) {}

    virtual void OnTick(FP /*deltaTime*/) {}
    virtual void OnRoomLoaded(Room* /*room*/, bool /*hasDoneWaves*/) {}
    virtual void OnRoomCleaned(Room* /*room*/, bool /*passed*/) {}
    virtual void OnUnloadRoom() {}
    virtual void OnRoomWaveCreated(Room* /*room*/, int32_t /*waveIndex*/) {}
    virtual void OnMonsterSpawnedEvent(MonsterCreature* /*monster*/) {}
    virtual void OnEnemyDying(BattleCreature* /*monster*/, int32_t /*liveCount*/) {}
};

} // namespace battle
