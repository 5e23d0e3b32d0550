// Constants that many parts of the battle share.
#pragma once

#include "base/math/FP.h"
#include "battle/Names.h"

#include <cstdint>

namespace battle {

struct CommonDef {
    static constexpr int32_t MAX_WEAPON_IN_LEVEL = 10;
    static constexpr int32_t SKILL_MASK_ALL = 31; // for buffs that don't specify a skill type
    static constexpr FP BOSS_PERFORMANCE_DELAY = 0.2;
    static constexpr FP BUFF_MAX_DURATION = 999999; // permanent; compared for equality
};

// A slow-motion request replaces the current one, unless it has a lower priority and comes in the same rendered frame.
struct BulletTimePriority {
    static constexpr int32_t DONT_CARE = 0;
    static constexpr int32_t HIT = 10;
    static constexpr int32_t DEATH = 20;
    static constexpr int32_t ROOM_CLEAN = 30;
    static constexpr int32_t CAMERA = 40;
};

} // namespace battle
