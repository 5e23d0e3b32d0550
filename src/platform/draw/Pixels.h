// Four pixels at a time, with the compiler's portable vectors.
#pragma once

#include "platform/math/Color.h"

#include <cstdint>
#include <cstring>

namespace platform {

using Pixels = uint32_t __attribute__((vector_size(16)));

inline Pixels LoadPixels(const Color* from) {
    Pixels pixels;
    std::memcpy(&pixels, from, sizeof pixels);
    return pixels;
}
inline void StorePixels(Color* to, Pixels pixels) {
    std::memcpy(static_cast<void*>(to), &pixels, sizeof pixels);
}

} // namespace platform
