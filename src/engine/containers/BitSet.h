// Fixed numbers of flags in machine words, copied like integers.
//
//   BitSet32 flags;
//   flags.Set(3, Bit::One);
//   flags.Get(3) == Bit::One
#pragma once

#include <cstdint>
#include <string>

namespace engine {

enum class Bit : uint8_t { Zero = 0, One = 1 };

class BitSet32 {
public:
    uint32_t rawValue = 0;

    // An index outside 0 to 31 throws ArgumentOutOfRangeException.
    Bit Get(int32_t i) const { return static_cast<Bit>((rawValue & Mask(i)) != 0); }
    void Set(int32_t i, Bit value) {
        if (value == Bit::Zero)
            rawValue &= ~Mask(i);
        else
            rawValue |= Mask(i);
    }
    // Returns true if flags 0 to n are all set.
    bool IsAllOne(int32_t n) const {
        const uint32_t mask = ~0u >> (31 - (n & 31));
        return (rawValue & mask) == mask;
    }
    void Clear() { rawValue = 0; }
    void Revert() { rawValue = ~rawValue; }
    // Counts the flags set among the first `bitLen`.
    int32_t GetOneCount(int32_t bitLen) const;
    // Flag 0 comes first.
    std::string ToString() const;

    bool operator==(const BitSet32&) const = default;

private:
    static uint32_t Mask(int32_t i) {
        if (i < 0 || i > 31) [[unlikely]]
            ThrowOutOfRange(i);
        return 1u << i;
    }
    [[noreturn]] static void ThrowOutOfRange(int32_t i);
};

class BitSet64 {
public:
    Bit Get(int32_t i) const { return i < 32 ? low_.Get(i) : high_.Get(i % 32); }
    void Set(int32_t i, Bit value) { (i < 32 ? low_ : high_).Set(i < 32 ? i : i % 32, value); }
    bool IsAllOne(int32_t n) const { return n < 32 ? low_.IsAllOne(n) : high_.IsAllOne(n % 32) && low_.IsAllOne(31); }
    void Clear() { *this = {}; }
    void Revert() {
        low_.Revert();
        high_.Revert();
    }
    // Two lines of 32 flags.
    std::string ContactString() const { return low_.ToString() + "\n" + high_.ToString() + "\n"; }
    std::string ToString() const { return ContactString(); }

    bool operator==(const BitSet64&) const = default;

private:
    BitSet32 low_;
    BitSet32 high_;
};

inline std::string ToText(const BitSet32& set) {
    return set.ToString();
}
inline std::string ToText(const BitSet64& set) {
    return set.ToString();
}

} // namespace engine
