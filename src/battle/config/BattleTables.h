// The battle's own configuration, as loaded by the client: FromJson<BattleTables>(text) parses it.
#pragma once

#include "battle/config/AnimationConfig.h"
#include "battle/config/BuffData.h"
#include "battle/config/CharacterConfig.h"
#include "battle/config/DisplayConfig.h"
#include "battle/config/MonsterGroup.h"
#include "battle/config/RoomData.h"
#include "battle/config/ShakeConfig.h"
#include "battle/config/SkillData.h"

#include <span>
#include <vector>

namespace battle {

// ConfigManager::SetConfigs moves each list into a table of its own. Skills and effects share a
// record type but not a table, so an ID may occur once in each without clashing.
struct BattleTables {
    std::vector<SkillData> skills;
    std::vector<SkillData> effects;
    std::vector<BuffData> buffs;
    std::vector<CharacterConfig> characters;
    std::vector<RoomData> rooms;
    std::vector<DisplayConfig> displays;
    std::vector<AnimationConfig> animations;
    std::vector<MonsterGroup> monsterGroups;
    std::vector<ShakeConfig> shakes;

    static std::span<const FieldInfo> DescribeFields();
};

} // namespace battle
