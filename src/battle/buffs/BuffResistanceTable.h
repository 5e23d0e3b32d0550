// How much weaker the buffs of each kind are on a creature, since others protect it.
#pragma once

#include "base/OrderedMap.h"
#include "base/math/FP.h"
#include "battle/Names.h"

#include <vector>

namespace battle {

class BuffResistanceTable {
public:
    void Register(const Buff* buff);
    void Unregister(const Buff* buff);

    FP LookResistanceFactor(int32_t buffDataID) const; // the share that is taken off; may be above 1
    // Also when those that gave it are gone.
    bool HasResistance(int32_t buffDataID) const { return resistances_.Contains(buffDataID); }

private:
    struct Resistance {
        std::vector<const Buff*> buffs;
        FP factor;
    };
    OrderedMap<int32_t, Resistance> resistances_; // by buff
};

} // namespace battle
