// Awards points for kills, for quick successive kills, and for kills with an ultimate skill.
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

    // The parts of the score that this mode determines.
    ScoreStructure Parts() const;
    // Returns the total score of this room's bosses.
    int32_t KillBossScore() const;

private:
    static constexpr int32_t NoStreak = -1;

    FP CountStreak(); // returns the kill's streak bonus
    void EndStreak();
    void ShowStreak(int32_t length) const;

    ScoreStructure parts_;
    int32_t killMonsterCount_ = NoStreak; // since the last streak bonus
    int32_t killRound_ = 0;               // bonuses in this streak
    FP lastKillMonsterTimer_;
    int32_t bossTotalCount_ = 0;
};

} // namespace battle
