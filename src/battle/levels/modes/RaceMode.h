// A race to the boss: until the time is up, kills fill a counter that determines the boss's strength and score. The
// score decreases while the boss is alive.
#pragma once

#include "battle/levels/modes/RacingModeBase.h"
#include "engine/containers/BitSet.h"

namespace config {
struct GameplayRacingDefine;
}

namespace battle {

class RaceMode final : public RacingModeBase {
public:
    static constexpr config::Gameplay Gameplay = config::Gameplay::Racing;

    FP racingTimer;              // remaining time
    FP extraBossScore;           // still available
    FP bossScore;                // initial value
    int32_t bossFloorIndex = -1; // index on the main path; set when the boss is charged
    bool chargeDone = false;
    FP extraBossScoreBase; // the score won, without the players' bonus rates

    explicit RaceMode(const GameplayRacingDefine& define);
    void OnTick(FP deltaTime) override;
    void OnRoomLoaded(Room* room, bool hasDoneWaves) override;
    void OnRoomCleaned(Room* room, bool passed) override;
    void OnMonsterSpawnedEvent(MonsterCreature* monster) override;
    void OnEnemyDying(BattleCreature* monster, int32_t liveCount) override;

private:
    void UpdateCountdown(FP deltaTime);
    void CheckKillTime(bool clear); // charges the boss; `clear` also ends the room
    void PayExtraBossScore();

    const GameplayRacingDefine& define_;
    Ref<Room> room_;
    FP racingCounter_;
    int32_t bossAffixe_ = 0;
    FP bossDeduction_; // per second and boss
    BitSet32 flags_;   // events that have been raised
    FP extraBossScoreTimer_ = -3;
    bool stopExtraBossScoreTimer_ = false;
};

} // namespace battle
