// Which monsters come into a room, wave by wave, and where they stand.
#pragma once

#include "base/math/FPVector2.h"
#include "battle/Names.h"
#include "battle/creatures/CreatureTypes.h"
#include "engine/containers/BitSet.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace battle {

struct SpawnPoint {
    int32_t roleID = 0;
    FPVector2 worldPos; // on the ground
    CharacterGroup group = CharacterGroup::OppsiteSide;
};
std::string ToText(const SpawnPoint& point);

struct Wave {
    std::vector<SpawnPoint> spawns; // in the order in which they come
    BitSet64 splitter;              // marks the first of each entry of the room's data
    FP delay;
    FP realCost;        // of its monsters
    FP desiredCostRate; // its share, where the plan costs too little

    void SetSplitter(int32_t index, Bit bit) { splitter.Set(index, bit); }
    bool CheckSplitter(int32_t index) const { return splitter.Get(index) == Bit::One; }
};

struct RoomSpawn {
    std::vector<Wave> waves;

    int32_t MonsterCount() const;
    // The place of any of its monsters. False, zero and no draw without monsters.
    bool GetRandomBornPoint(FPVector2& position) const;
    bool GetRandomBornPointInWave(int32_t waveIndex, FPVector2& position) const;
    // Whether the first wave is bosses only.
    bool IsBossRoom() const;
};

} // namespace battle
