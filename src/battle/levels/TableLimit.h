// Limits for the numbers of floors, monsters, draws or levels that tables and layouts can request. Valid data stays far
// below; damaged or malicious data could otherwise exhaust the memory or block a frame.
#pragma once

#include <algorithm>
#include <cstdint>

namespace battle {

inline constexpr int32_t MostOfAKind = 10000;
inline constexpr int32_t MostInARoom = 200; // for creatures and buffs, which cost time in every frame

constexpr int32_t Limited(int32_t count, int32_t most = MostOfAKind) {
    return std::min(count, most);
}

} // namespace battle
