// Draws distinct elements of a list with equal probability.
#pragma once

#include "battle/shell/RandomWeightPool.h"
#include "config/List.h"

namespace battle {

inline std::vector<int32_t> DrawDistinct(Random& random, const config::List<int32_t>& ids, int32_t count) {
    RandomWeightPool<int32_t> pool(random);
    for (const int32_t id : ids) pool.Add(1, id);
    return pool.SelectMoreUnique(std::min(count, pool.Count()));
}

} // namespace battle
