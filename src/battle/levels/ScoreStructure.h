// The parts of a run's score.
#pragma once

#include "base/OrderedMap.h"
#include "base/math/FP.h"
#include "battle/Names.h"

namespace battle {

struct ScoreStructure {
    FP baseScoreAddRate;
    int32_t killNormalMonsterCount = 0;
    FP killNormalMonsterBaseScore;
    int32_t killBossCount = 0;
    FP killBossBaseScore;
    FP extraBossScoreBase;
    int32_t getQuickKillScoreCount = 0;
    FP quickKillBaseScore;
    int32_t specialKillCount = 0;
    FP specialKillScoreBase;
    OrderedMap<int32_t, FP> reviveFloors; // costs of revivals by floor
};

} // namespace battle
