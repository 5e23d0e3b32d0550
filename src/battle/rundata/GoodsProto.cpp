#include "battle/rundata/GoodsProto.h"

#include "battle/combat/CalculationUtility.h"

namespace battle {

int32_t GoodsProto::GetPrice(ICreatureInfo* buyer) const {
    return CalculationUtility::ComputePrice(*buyer, OriginPrice);
}

} // namespace battle
