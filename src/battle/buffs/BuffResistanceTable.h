// Sums up by how much other buffs reduce the strength of each kind of buff on a creature.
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

    FP LookResistanceFactor(int32_t buffDataID) const; // the reduction, which may exceed 1
    // Stays true after the buffs that gave the resistance have ended.
    bool HasResistance(int32_t buffDataID) const { return resistances_.Contains(buffDataID); }

private:
    struct Resistance {
        std::vector<const Buff*> buffs;
        FP factor;
    };
    OrderedMap<int32_t, Resistance> resistances_; // by buff
};

} // namespace battle
