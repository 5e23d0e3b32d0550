// Version numbers for recorded runs, and limits for rooms.
#pragma once

#include "battle/Names.h"

#include <cstdint>

namespace battle {

struct GameCoreConst {
    static constexpr int32_t Version = 1;           // version of the core, stored in every recording
    static constexpr int32_t CompatibleVersion = 1; // oldest version whose recordings can be played
    static constexpr int32_t StandardMapColumn = 13;
    static constexpr int32_t MaxSecondsSpentPerRoom = 900;

    static constexpr bool IsVersionCompatible(int32_t targetVersion) {
        return targetVersion == Version || targetVersion >= CompatibleVersion;
    }
};

} // namespace battle
