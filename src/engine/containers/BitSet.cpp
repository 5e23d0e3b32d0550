/*
 * Counts flags and writes them as text, with the error path of the index check kept out of the
 * header.
 */
#include "engine/containers/BitSet.h"

#include "base/Exceptions.h"

#include <bit>

namespace engine {

int32_t BitSet32::GetOneCount(int32_t bitLen) const {
    if (bitLen < 1) return 0;
    // A `bitLen` of 5 gives the mask 31, flags 0 to 4. From 32 on the mask is skipped, as shifting
    // by the full width is undefined.
    return std::popcount(bitLen < 32 ? rawValue & ((1u << bitLen) - 1) : rawValue);
}

std::string BitSet32::ToString() const {
    std::string text(32, '0');
    for (size_t i = 0; i < 32; i++)
        if (rawValue >> i & 1) text[i] = '1';
    return text;
}

void BitSet32::ThrowOutOfRange(int32_t i) {
    throw base::ArgumentOutOfRangeException("index was out of BitSet32. index:" + std::to_string(i));
}

} // namespace engine
