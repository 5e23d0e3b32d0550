// Pools for frequently used objects.
#pragma once

#include <cstdint>
#include <string_view>

namespace framework::PoolType {

enum : int32_t {
    INVALID = -1, // not pooled
    BATTLE_ROLE,
    BATTLE_PLAYER_ROLE,
    BATTLE_SHOPKEEPER_ROLE,
    BATTLE_EFFECT,
    BATTLE_GHOST_SHADOW,
    BATTLE_ARTICLE,
    BATTLE_SKILL_SPARK,
    BATTLE_BUFF_SPARK,
    SMOOTH_POINT,
    FGUI_FIGURE,
    FGUI_FIGURE_S,
    FGUI_ICON,
    FGUI_FLY_EFFECT,
    FGUI_BOSSBAR_ANIMATION,
    HALL_MODEL,
    HALL_EFFECT,
    HALL_WEAPON,
};

// Throws for an unknown type.
std::string_view GetName(int32_t type);

} // namespace framework::PoolType
