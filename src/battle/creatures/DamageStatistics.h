// The damage of the players' side, for the client's damage meter: how much it has done since it last paused, and how
// much of it in a second.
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
