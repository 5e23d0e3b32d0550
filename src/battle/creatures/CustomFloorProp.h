// How strong the monsters of an endless run are by now, in place of what their floor says.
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
