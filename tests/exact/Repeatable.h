// Random numbers that are the same everywhere, and a checksum of the results that a test computes from them.
#pragma once

#include <cstdint>

namespace exact {

class Dice {
public:
    // From 0 to sides - 1.
    int32_t operator()(int32_t sides) {
        seed_ = (seed_ * 1103515245u + 12345u) & 0x7FFFFFFF;
        return static_cast<int32_t>(seed_ >> 8) % sides;
    }

private:
    uint32_t seed_ = 12345;
};

class Checksum {
public:
    void Add(int64_t number) { sum_ = (sum_ ^ static_cast<uint64_t>(number)) * 1099511628211u; }
    uint64_t Value() const { return sum_; }

private:
    uint64_t sum_ = 1469598103934665603u;
};

} // namespace exact
