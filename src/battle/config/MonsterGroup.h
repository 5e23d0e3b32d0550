// Which monsters a spawn brings.
#pragma once

#include "base/math/FP.h"
#include "battle/creatures/CreatureTypes.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace battle {

struct MonsterGroupElement {
    int32_t roleID = 0;
    int32_t num = 0;
    CharacterGroup group = CharacterGroup::OppsiteSide;
    static std::span<const FieldInfo> DescribeFields();
};

struct MonsterGroupElementList {
    float costWeight = 0; // its share of what the spawn may cost
    std::vector<MonsterGroupElement> elements;
    static std::span<const FieldInfo> DescribeFields();
};

struct MonsterGroup {
    int32_t id = 0;
    std::string name;
    std::vector<MonsterGroupElement> fixedMonsters; // always come
    std::vector<MonsterGroupElementList> randomMonsters;

    bool HasRandomMonsters() const;
    // What the monsters cost that always come.
    FP MinimalCost() const;

    static std::span<const FieldInfo> DescribeFields();
};

} // namespace battle
