// The result of a music run.
#pragma once

#include "base/OrderedMap.h"
#include "battle/Names.h"

namespace config {
struct GameplayBeatDefine;
}

namespace battle {

struct BeatResult {
    const GameplayBeatDefine* Define = nullptr;
    int32_t Score = 0;
    int32_t TotalScore = 0;
    OrderedMap<int32_t, int32_t> HitCount;  // perfect hits by beat
    OrderedMap<int32_t, int32_t> BeatCount; // occurrences of each beat
};

} // namespace battle
