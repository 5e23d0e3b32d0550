/*
 * Keeps, for each kind of buff, the buffs that resist it and the running sum of their factors, so
 * a lookup needs no scan; an entry stays after its last buff has been unregistered.
 */
#include "battle/buffs/BuffResistanceTable.h"

#include "battle/buffs/Buff.h"

#include <algorithm>

namespace battle {

void BuffResistanceTable::Register(const Buff* buff) {
    const BuffData& data = buff->BuffConfig();
    for (const int32_t buffDataID : data.resistanceList) {
        auto& [buffs, factor] = resistances_[buffDataID];
        // A kind listed twice in resistanceList, or a repeated Register, adds the factor once.
        if (std::ranges::find(buffs, buff) != buffs.end()) continue;
        buffs.push_back(buff);
        factor += data.resistanceFactor;
    }
}

void BuffResistanceTable::Unregister(const Buff* buff) {
    const BuffData& data = buff->BuffConfig();
    for (const int32_t buffDataID : data.resistanceList) {
        Resistance* const resistance = resistances_.Find(buffDataID);
        if (resistance && std::erase(resistance->buffs, buff) > 0) resistance->factor -= data.resistanceFactor;
    }
}

FP BuffResistanceTable::LookResistanceFactor(int32_t buffDataID) const {
    const Resistance* const resistance = resistances_.Find(buffDataID);
    return resistance ? resistance->factor : 0;
}

} // namespace battle
