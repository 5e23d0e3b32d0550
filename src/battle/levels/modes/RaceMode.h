// A race to the boss: until its time is up, kills fill a counter, and that decides how strong the boss is and what it
// is worth. The longer the boss lives, the less is left of that.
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

    FP racingTimer;              // the time that is left
    FP extraBossScore;           // still to be won
    FP bossScore;                // at its start
    int32_t bossFloorIndex = -1; // of the main path, once the boss is charged
    bool chargeDone = false;
    FP extraBossScoreBase; // what was won, without the players' rates

    explicit RaceMode(const GameplayRacingDefine& define);
    void OnTick(FP deltaTime) override;
    void OnRoomLoaded(Room* room, bool hasDoneWaves) override;
    void OnRoomCleaned(Room* room, bool passed) override;
    void OnMonsterSpawnedEvent(MonsterCreature* monster) override;
    void OnEnemyDying(BattleCreature* monster, int32_t liveCount) override;

private:
    void UpdateCountdown(FP deltaTime);
    void CheckKillTime(bool clear); // charges the boss; with `clear` the room ends here
    void PayExtraBossScore();

    const GameplayRacingDefine& define_;
    Ref<Room> room_;
    FP racingCounter_;
    int32_t bossAffixe_ = 0;
    FP bossDeduction_; // a second and boss
    BitSet32 flags_;   // events that were raised
    FP extraBossScoreTimer_ = -3;
    bool stopExtraBossScoreTimer_ = false;
};

} // namespace battle
