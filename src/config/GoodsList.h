// Combines the parallel lists of a record (types, ids, counts) into goods.
//
//   for (const Goods& one : GoodsOf(quest->GetGoodsType, quest->GetGoodsID, quest->GetGoodsNum)) ...
#pragma once

#include "config/List.h"
#include "config/records/Goods.h"

#include <algorithm>
#include <vector>

namespace config {

// The shortest list determines the number of goods; without a list of counts, each count is 0.
inline std::vector<Goods> GoodsOf(List<GoodsType> types, List<int32_t> ids, List<int32_t> nums = {}) {
    const int32_t count = std::min({types.Count(), ids.Count(), nums.IsNull() ? types.Count() : nums.Count()});
    std::vector<Goods> goods;
    for (int32_t i = 0; i < count; i++) goods.push_back({types[i], ids[i], nums.Get(i)});
    return goods;
}

} // namespace config
