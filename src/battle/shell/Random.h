// The battle's random numbers: deterministic for a seed on every platform, without floating-point arithmetic.
#pragma once

#include "base/math/FP.h"
#include "battle/Names.h"

#include <array>
#include <cstdint>
#include <span>

namespace battle {

class Random {
public:
    explicit Random(int32_t seed = 0);

    int32_t Next(); // 0 to 2147483646
    // Returns a number from `minValue` to below `maxValue`; throws ArgumentOutOfRangeException if there is none.
    int32_t Next(int32_t minValue, int32_t maxValue);
    int32_t Next(int32_t maxValue);
    FP NextDouble(); // 0 to below 1
    void NextBytes(std::span<uint8_t> buffer);
    FP Range(FP min, FP max) { return min + NextDouble() * (max - min); }

private:
    std::array<int32_t, 56> seedArray_{}; // the first element is unused
    int32_t inext_ = 0;
    int32_t inextp_ = 21;
};

} // namespace battle
