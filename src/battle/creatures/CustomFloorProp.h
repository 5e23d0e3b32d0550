// How strong the monsters of an endless run are by now, in place of what their floor says.
#pragma once

namespace battle {

struct CustomFloorProp {
    float MaxHP = 0;
    float Attack = 0;
};

} // namespace battle
