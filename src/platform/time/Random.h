// Chance for whatever is only seen or heard. The battle core has a generator of its own.
#pragma once

#include <cstddef>
#include <utility>
#include <vector>

namespace platform {

class Random {
public:
    static int Range(int from, int below);    // `from` where there is nothing between
    static float Range(float from, float to); // both ends included
    static void Seed(unsigned long long seed);

    template <class T>
    static void Shuffle(std::vector<T>& list) {
        for (size_t i = list.size(); i > 1; i--)
            std::swap(list[i - 1], list[static_cast<size_t>(Range(0, static_cast<int>(i)))]);
    }
};

} // namespace platform
