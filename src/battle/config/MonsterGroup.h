// The monsters that a spawn creates.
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
    float costWeight = 0; // its share of the spawn's cost budget
    std::vector<MonsterGroupElement> elements;
    static std::span<const FieldInfo> DescribeFields();
};

struct MonsterGroup {
    int32_t id = 0;
    std::string name;
    std::vector<MonsterGroupElement> fixedMonsters; // always included
    std::vector<MonsterGroupElementList> randomMonsters;

    bool HasRandomMonsters() const;
    // Returns the total cost of the fixed monsters.
    FP MinimalCost() const;

    static std::span<const FieldInfo> DescribeFields();
};

} // namespace battle
