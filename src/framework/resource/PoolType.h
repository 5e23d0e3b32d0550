// The pools of things that are shown often.
#pragma once

#include <cstdint>
#include <string_view>

namespace framework::PoolType {

enum : int32_t {
    INVALID = -1, // in no pool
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

// A number without a name throws.
std::string_view GetName(int32_t type);

} // namespace framework::PoolType
