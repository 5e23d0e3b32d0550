// The damage of the players' side for the client's damage meter: the total since the last pause, and the damage per
// second.
#pragma once

#include "base/math/FP.h"
#include "battle/Names.h"

namespace battle {

class DamageStatistics {
public:
    struct Damage {
        FP totalDamage;
        FP dps;
    };

    static void Reset();
    static void RecordDamage(FP damage);
    static Damage GetDamage();
};

} // namespace battle
