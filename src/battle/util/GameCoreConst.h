// What a recorded run must agree with, and limits of rooms.
#pragma once

#include "battle/Names.h"

#include <cstdint>

namespace battle {

struct GameCoreConst {
    static constexpr int32_t Version = 1;           // of the core, kept in every record
    static constexpr int32_t CompatibleVersion = 1; // the oldest whose records still play
    static constexpr int32_t StandardMapColumn = 13;
    static constexpr int32_t MaxSecondsSpentPerRoom = 900;

    static constexpr bool IsVersionCompatible(int32_t targetVersion) {
        return targetVersion == Version || targetVersion >= CompatibleVersion;
    }
};

} // namespace battle
