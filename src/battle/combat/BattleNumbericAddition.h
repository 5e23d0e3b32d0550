// What is added to a number: ((number + paramO) * (1 + paramA)) * paramC + paramB, rounded at each step in this order.
#pragma once

#include "base/math/FP.h"
#include "battle/Names.h"

namespace battle {

struct BattleNumbericAddition {
    FP paramO;
    FP paramA;
    FP paramB;
    FP paramC = 1;

    static const BattleNumbericAddition Default; // changes nothing

    constexpr FP Apply(FP number) const { return (number + paramO) * (1 + paramA) * paramC + paramB; }
    bool operator==(const BattleNumbericAddition&) const = default;
};

inline constexpr BattleNumbericAddition BattleNumbericAddition::Default{};

} // namespace battle
