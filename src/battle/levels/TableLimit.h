// How many floors, monsters, draws or levels a table or a layout may ask for at once. No world comes near it; a damaged
// or hostile one would otherwise fill the memory, or keep a frame from ending.
#pragma once

#include <algorithm>
#include <cstdint>

namespace battle {

inline constexpr int32_t MostOfAKind = 10000;
inline constexpr int32_t MostInARoom = 200; // of creatures and buffs, which take time in every frame

constexpr int32_t Limited(int32_t count, int32_t most = MostOfAKind) {
    return std::min(count, most);
}

} // namespace battle
