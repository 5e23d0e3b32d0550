// A player's progress in a mode.
#pragma once

#include "base/Text.h"
#include "battle/Names.h"

#include <cstdint>
#include <string>

namespace battle {

struct LevelProgress {
    int32_t modeID = 0;
    int32_t progress = 0;
};

inline std::string ToText(const LevelProgress& value) {
    return Format("LevelProgress modeID:{0} progress:{1}", value.modeID, value.progress);
}

} // namespace battle
