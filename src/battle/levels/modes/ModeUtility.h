// Shared functions of the play modes.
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
    // Returns true if timers run. They pause while a player trades or presents an item, and before the last boss.
    static bool DoesTimeRun(const Room& room);
    // Returns the first player's current attribute.
    static FP PlayerRate(Attribute attribute);
    static void Rise(RacingEvent event);
};

} // namespace battle
