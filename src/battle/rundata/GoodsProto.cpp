#include "battle/rundata/GoodsProto.h"

#include "base/NotBuilt.h"

namespace battle {

int32_t GoodsProto::GetPrice(ICreatureInfo*) const {
    return NotBuilt("CalculationUtility.ComputePrice");
}

} // namespace battle
