// The hall's pages. A value is also the page's position in the navigation bar.
#pragma once

#include "base/Enum.h"

#include <cstdint>

namespace client {

enum class HallNavItem : int32_t { Shop, Hero, Adventure, Challenge, PublicTalent };
BASE_ENUM(HallNavItem, Shop, Hero, Adventure, Challenge, PublicTalent)

} // namespace client
