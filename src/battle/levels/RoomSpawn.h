// The planned monsters of a room: waves and positions.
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
    std::vector<SpawnPoint> spawns; // in order of creation
    BitSet64 splitter;              // marks the first monster of each entry in the room's data
    FP delay;
    FP realCost;        // of its monsters
    FP desiredCostRate; // its fraction, if the plan costs too little

    void SetSplitter(int32_t index, Bit bit) { splitter.Set(index, bit); }
    bool CheckSplitter(int32_t index) const { return splitter.Get(index) == Bit::One; }
};

struct RoomSpawn {
    std::vector<Wave> waves;

    int32_t MonsterCount() const;
    // Returns the position of a random monster. Without monsters it returns false and zero, and draws no random number.
    bool GetRandomBornPoint(FPVector2& position) const;
    bool GetRandomBornPointInWave(int32_t waveIndex, FPVector2& position) const;
    // Returns true if the first wave consists only of bosses.
    bool IsBossRoom() const;
};

} // namespace battle
