/*
 * Finds the buff ID of a quality by its position in a parallel list.
 */
#include "battle/levels/modes/SettingModes.h"

#include "config/enums/Quality.h"
#include "config/records/GameplayMonsterDropPerformDefine.h"

namespace battle {

int32_t MonsterDropPerformMode::GetBuffID(Quality quality) const {
    return define.BuffID.Get(define.Quality.IndexOf(quality));
}

} // namespace battle
