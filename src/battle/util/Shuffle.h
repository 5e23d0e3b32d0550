// Shuffles a list.
#pragma once

#include "battle/shell/RandomExtensions.h"

#include <algorithm>
#include <span>
#include <utility>
#include <vector>

namespace battle {

template <class T>
void Shuffle(std::vector<T>& list) {
    const auto count = static_cast<int32_t>(list.size());
    if (count < 2) return;
    for (int32_t i = 0; i < count; i++) {
        const int32_t j = RandomExtensions::Range({-1, RandomSourceType::ListShuffle}, 0, count);
        if (i != j) std::swap(list[static_cast<size_t>(i)], list[static_cast<size_t>(j)]);
    }
}

// Draws one of the remaining elements and moves it to the front. The others keep their order.
inline int32_t DrawFirst(const RandomSource& source, std::span<int32_t> left) {
    const auto drawn = left.begin() + RandomExtensions::Range(source, 0, static_cast<int32_t>(left.size()));
    std::rotate(left.begin(), drawn, drawn + 1);
    return left.front();
}

} // namespace battle
