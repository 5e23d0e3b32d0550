// Alters a number: ((number + paramO) * (1 + paramA)) * paramC + paramB, rounded at each step in this order.
#pragma once

#include "base/math/FP.h"
#include "battle/Names.h"
#include "config/enums/Correction.h"

namespace battle {

struct BattleNumbericAddition {
    FP paramO;
    FP paramA;
    FP paramB;
    FP paramC = 1;

    static const BattleNumbericAddition Default; // changes nothing

    // Adds a correction; those for paramC multiply.
    constexpr void Correct(Correction correction, FP value) {
        if (correction == Correction::ParamC)
            paramC *= value;
        else
            Add(correction, value);
    }
    // The same, but values for paramC are added too.
    constexpr void Add(Correction correction, FP value) {
        switch (correction) {
        case Correction::ParamO: paramO += value; break;
        case Correction::ParamA: paramA += value; break;
        case Correction::ParamB: paramB += value; break;
        case Correction::ParamC: paramC += value; break;
        }
    }

    constexpr FP Apply(FP number) const { return (number + paramO) * (1 + paramA) * paramC + paramB; }
    bool operator==(const BattleNumbericAddition&) const = default;
};

inline constexpr BattleNumbericAddition BattleNumbericAddition::Default{};

} // namespace battle
