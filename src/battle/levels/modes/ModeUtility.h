// What several play modes ask and do.
#pragma once

#include "base/math/FP.h"
#include "battle/Names.h"

namespace config {
enum class Attribute : int32_t;
}

namespace battle {

enum class RacingEvent : int32_t;

struct ModeUtility {
    static CreatureSubSystem& Creatures();
    static LevelSubSystem& Level();
    static bool IsAnyPlayerFighting();
    // Whether clocks run: not while somebody trades or shows something off, nor before the last boss.
    static bool DoesTimeRun(const Room& room);
    // The first player's attribute, as it is now.
    static FP PlayerRate(Attribute attribute);
    static void Rise(RacingEvent event);
};

} // namespace battle
