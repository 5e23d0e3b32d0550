// Easing functions.
#pragma once

#include "base/Enum.h"

#include <cstdint>

namespace platform {

// Names the easing curves that Eased applies to linear progress. The order is part of the
// arithmetic there: Linear must stay 0, and each family follows as In, Out, InOut, in the same
// order as the Family enum in Ease.cpp. A new family therefore needs three values here and a
// matching entry there.
enum class Ease : uint8_t {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InElastic,
    OutElastic,
    InOutElastic,
    InBack,
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce,
};
BASE_ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart,
          OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc,
          InElastic, OutElastic, InOutElastic, InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce)

// Maps linear progress to eased progress: 0 at 0, 1 at 1.
float Eased(Ease ease, float time);

} // namespace platform
