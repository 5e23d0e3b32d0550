/*
 * The constructor fills the table from the seed and mixes it; each draw then subtracts one table
 * entry from another and stores the result back. All other methods derive their values from
 * Next(), so every call advances the same sequence.
 */
#include "battle/shell/Random.h"

#include "base/Exceptions.h"

namespace battle {

namespace {
constexpr int32_t Largest = INT32_MAX;
}

// A subtractive generator with a table of 55 numbers.
Random::Random(int32_t seed) {
    // INT32_MIN has no positive counterpart and can't be negated. Seeds 5 and -5 produce the same
    // sequence.
    const int32_t subtraction = seed == INT32_MIN ? Largest : seed < 0 ? -seed : seed;
    int32_t current = 161803398 - subtraction;
    int32_t next = 1;
    seedArray_[55] = current;
    for (int32_t i = 1; i < 55; i++) {
        // 21 and 55 share no factor, so the steps 21, 42, 8 and so on reach each index from 1 to
        // 54 once.
        int32_t& place = seedArray_[static_cast<size_t>(21 * i % 55)];
        place = next;
        next = current - next;
        if (next < 0) next += Largest;
        current = place;
    }
    for (int round = 0; round < 4; round++) {
        for (size_t i = 1; i < 56; i++) {
            // The index stays within 1 to 55: i = 24 reads entry 55, i = 25 reads entry 1. Later
            // steps read entries already changed in this round, so the order matters.
            seedArray_[i] -= seedArray_[1 + (i + 30) % 55];
            if (seedArray_[i] < 0) seedArray_[i] += Largest;
        }
    }
}

int32_t Random::Next() {
    // Both positions wrap from 55 to 1, skipping the unused element 0.
    if (++inext_ == 56) inext_ = 1;
    if (++inextp_ == 56) inextp_ = 1;
    int32_t& place = seedArray_[static_cast<size_t>(inext_)];
    int32_t number = place - seedArray_[static_cast<size_t>(inextp_)];
    // Keeps the result below INT32_MAX, which the scaling in the other methods relies on.
    if (number == Largest) number--;
    if (number < 0) number += Largest;
    return place = number;
}

int32_t Random::Next(int32_t minValue, int32_t maxValue) {
    if (minValue > maxValue) throw ArgumentOutOfRangeException("minValue > maxValue");
    // The difference can exceed 32 bits, for example from INT32_MIN to INT32_MAX.
    const int64_t range = static_cast<int64_t>(maxValue) - minValue;
    // Scales by 2^31: for 5 to 15, a draw of 1073741824 gives 5 + 5 = 10. Equal bounds return
    // minValue but still use up a draw.
    return static_cast<int32_t>(minValue + (range * Next() >> 31));
}

int32_t Random::Next(int32_t maxValue) {
    if (maxValue < 0) throw ArgumentOutOfRangeException("maxValue < 0");
    return Next(0, maxValue);
}

// 1 / 2147483647 has the raw value 2.
FP Random::NextDouble() {
    return FP::FromRaw(static_cast<int64_t>(Next()) * 2);
}

void Random::NextBytes(std::span<uint8_t> buffer) {
    for (uint8_t& byte : buffer) byte = static_cast<uint8_t>(Next());
}

} // namespace battle
