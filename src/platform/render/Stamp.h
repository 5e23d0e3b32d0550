// The small pictures that particles, shots and round solids are drawn with. They are white, and tinted as they are
// drawn.
#pragma once

#include "base/Enum.h"
#include "platform/math/Rect.h"

namespace platform {

// Those with a direction point upwards. Ring and Slash are drawn as geometry, so they stay sharp at any size.
enum class Stamp : int32_t {
    Dot,
    Glow,
    Ball,
    Puff,
    Spark,
    Star,
    Streak,
    Square,
    Diamond,
    Heart,
    Moon,
    Drop,
    Flame,
    Leaf,
    Feather,
    Bolt,
    Snow,
    Note,
    Zed,
    Cross,
    Arrow,
    Bubble,
    Gear,
    Burst,
    Ring,
    Slash,
};
BASE_ENUM(Stamp, Dot, Glow, Ball, Puff, Spark, Star, Streak, Square, Diamond, Heart, Moon, Drop, Flame, Leaf, Feather,
          Bolt, Snow, Note, Zed, Cross, Arrow, Bubble, Gear, Burst, Ring, Slash)

} // namespace platform
