// Random numbers for visuals and sounds only. The battle core has its own generator.
#pragma once

#include <cstddef>
#include <utility>
#include <vector>

namespace platform {

class Random {
public:
    static int Range(int from, int below);    // `from` if the range is empty
    static float Range(float from, float to); // both ends included
    static void Seed(unsigned long long seed);

    template <class T>
    static void Shuffle(std::vector<T>& list) {
        for (size_t i = list.size(); i > 1; i--)
            std::swap(list[i - 1], list[static_cast<size_t>(Range(0, static_cast<int>(i)))]);
    }
};

} // namespace platform
