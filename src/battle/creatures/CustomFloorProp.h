// The current strength of the monsters in an endless run; replaces the floor's values.
#pragma once

#include "base/TypeInfo.h"
#include "battle/Names.h"

namespace battle {

struct CustomFloorProp {
    float MaxHP = 0;
    float Attack = 0;
    BASE_RECORD(CustomFloorProp, MaxHP, Attack)
};

} // namespace battle
