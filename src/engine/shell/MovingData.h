// One part of a skill's movement, with a speed of its own.
#pragma once

#include "base/math/FP.h"

namespace engine {

struct MovingData {
    base::FP time; // seconds
    base::FP distance;
    bool avoid = false; // the creature can't be hurt meanwhile
};

} // namespace engine
