// How a movement speeds up and slows down: Apply(Ease::OutQuad, 0.5f) is where it is after half its time.
#pragma once

#include "base/Enum.h"

#include <cstdint>

namespace platform {

enum class Ease : uint8_t {
    Linear,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    OutQuint,
    OutCirc,
    InBack,
    OutBack,
    OutElastic,
    OutBounce,
    InOutSine,
};
BASE_ENUM(Ease, Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, OutQuint, OutCirc, InBack, OutBack,
          OutElastic, OutBounce, InOutSine)

// From 0 at 0 to 1 at 1, exactly.
float Apply(Ease ease, float time);

} // namespace platform
