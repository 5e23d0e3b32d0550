/*
 * Maps a pool type to its name through a table that runs parallel to the enum.
 */
#include "framework/resource/PoolType.h"

#include "base/Exceptions.h"

#include <iterator>

namespace framework::PoolType {

namespace {
constexpr std::string_view Names[] = {
    "INVALID",
    "BATTLE_ROLE",
    "BATTLE_PLAYER_ROLE",
    "BATTLE_SHOPKEEPER_ROLE",
    "BATTLE_EFFECT",
    "BATTLE_GHOST_SHADOW",
    "BATTLE_ARTICLE",
    "BATTLE_SKILL_SPARK",
    "BATTLE_BUFF_SPARK",
    "SMOOTH_POINT",
    "FGUI_FIGURE",
    "FGUI_FIGURE_S",
    "FGUI_ICON",
    "FGUI_FLY_EFFECT",
    "FGUI_BOSSBAR_ANIMATION",
    "HALL_MODEL",
    "HALL_EFFECT",
    "HALL_WEAPON",
};
// INVALID is -1, so the table needs two entries more than the last value: HALL_WEAPON is 16 and
// there are 18 names.
static_assert(std::size(Names) == HALL_WEAPON + 2);
} // namespace

std::string_view GetName(int32_t type) {
    if (type < INVALID || type > HALL_WEAPON)
        throw base::KeyNotFoundException("there is no pool " + std::to_string(type));
    // The shift by one puts INVALID at index 0 and BATTLE_ROLE, which is 0, at index 1.
    return Names[type + 1];
}

} // namespace framework::PoolType
