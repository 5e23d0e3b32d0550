// The battle's random numbers: the same sequence for the same seed, everywhere, without floating point on the way.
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
    // From `minValue` to below `maxValue`; throws ArgumentOutOfRangeException when there is no such number.
    int32_t Next(int32_t minValue, int32_t maxValue);
    int32_t Next(int32_t maxValue);
    FP NextDouble(); // 0 to below 1
    void NextBytes(std::span<uint8_t> buffer);
    FP Range(FP min, FP max) { return min + NextDouble() * (max - min); }

private:
    std::array<int32_t, 56> seedArray_{}; // the first one is never used
    int32_t inext_ = 0;
    int32_t inextp_ = 21;
};

} // namespace battle
