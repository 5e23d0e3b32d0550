/*
 * Looks the level up by its id at each call and keeps no pointer to it.
 */
#include "battle/rundata/LevelConstData.h"

#include "battle/config/ConfigData.h"

namespace battle {

const LevelDefine* LevelConstData::LevelDef() const {
    return ConfigData().GetLevelByID(LevelID);
}

} // namespace battle
