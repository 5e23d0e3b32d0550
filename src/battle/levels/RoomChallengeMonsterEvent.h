// A part of a room challenge: groups of monsters that appear around the players, one after the other.
#pragma once

#include "base/Object.h"
#include "battle/config/RoomData.h"

#include <vector>

namespace config {
struct RoomMonsterEventDefine;
}

namespace battle {

class RoomChallenge;
struct RoomSpawn;
struct Wave;

class RoomChallengeMonsterEvent final : public Object {
public:
    // Active from `begin` to `end` seconds of the challenge; an `end` of 0 means no limit.
    RoomChallengeMonsterEvent(RoomChallenge& challenge, const RoomMonsterEventDefine& define, int32_t begin,
                              int32_t end);
    void Run(FP deltaTime);

private:
    void SetPositions(RoomSpawn& plan, FP bodyRadius, const FPVector3& position, const FPVector3& forward) const;
    void CreateWave(int32_t group, const Wave& wave);
    void OnMonsterDied(BattleCreature*) { monsterCount_--; }

    RoomChallenge& challenge_;
    const RoomMonsterEventDefine& define_;
    std::vector<WaveData> waveList_; // one per group
    FP timeline_;
    FP begin_;
    FP end_;
    FP refreshGap_;
    FP timer_;
    int32_t groupIndex_ = 0;   // the next group
    int32_t monsterCount_ = 0; // alive
};

} // namespace battle
