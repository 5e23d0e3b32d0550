// Points for kills, for kills that follow quickly upon one another, and for those with an ultimate skill.
#pragma once

#include "battle/levels/ScoreStructure.h"
#include "battle/levels/modes/RacingModeBase.h"

namespace config {
struct GameplayScoreDefine;
}

namespace battle {

class ScoreMode final : public RacingModeBase {
public:
    static constexpr config::Gameplay Gameplay = config::Gameplay::Score;
    const GameplayScoreDefine& define;

    explicit ScoreMode(const GameplayScoreDefine& define) : RacingModeBase(Gameplay), define(define) {}
    void OnTick(FP deltaTime) override;
    void OnRoomLoaded(Room* room, bool hasDoneWaves) override;
    void OnEnemyDying(BattleCreature* monster, int32_t liveCount) override;

    // The parts that this mode knows.
    ScoreStructure Parts() const;
    // What the bosses of this room are worth together.
    int32_t KillBossScore() const;

private:
    static constexpr int32_t NoStreak = -1;

    FP CountStreak(); // what the kill wins by it
    void EndStreak();
    void ShowStreak(int32_t length) const;

    ScoreStructure parts_;
    int32_t killMonsterCount_ = NoStreak; // since the last bonus of the streak
    int32_t killRound_ = 0;               // bonuses of the streak
    FP lastKillMonsterTimer_;
    int32_t bossTotalCount_ = 0;
};

} // namespace battle
