// One section of a skill's movement, with its own speed.
#pragma once

#include "base/math/FP.h"

namespace engine {

struct MovingData {
    base::FP time; // seconds
    base::FP distance;
    bool avoid = false; // the creature is invulnerable during it
};

} // namespace engine
