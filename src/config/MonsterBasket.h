// The basket of caught monsters holds a limited number. A new one takes the place of the smallest. The client and the
// sandbox server both use this order, so that the same ones leave.
#pragma once

#include "config/Config.h"
#include "config/records/CatchMonsterItemDefine.h"
#include "config/records/CatchMonsterManualDefine.h"

#include <cstdint>
#include <tuple>

namespace config::MonsterBasket {

// Common kinds before rare ones, small monsters before big ones.
inline bool IsSmaller(const Config& tables, int32_t a, int32_t b) {
    const auto keyOf = [&](int32_t id) {
        const auto item = tables.GetCatchMonsterItemByID(id);
        const auto manual = item ? tables.GetCatchMonsterManualByID(item->CatchMonsterManualID) : nullptr;
        return std::tuple(manual ? static_cast<int32_t>(manual->Quality) : -1, item ? item->PointScale : 0, id);
    };
    return keyOf(a) < keyOf(b);
}

} // namespace config::MonsterBasket
