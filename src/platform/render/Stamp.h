// Small built-in images for particles, projectiles and round solids. They are white and are tinted when drawn.
#pragma once

#include "base/Enum.h"
#include "platform/math/Rect.h"

namespace platform {

// Stamps with a direction point upwards. Ring and Slash are drawn as geometry, so they stay sharp at any size.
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
