// The appearance of a drop. Only used by the presentation.
#pragma once

#include "base/TypeInfo.h"
#include "battle/Names.h"

#include <string>

namespace battle {

struct DropRes {
    std::string Res; // the name of its resource
    bool Light = false;
    BASE_RECORD(DropRes, Res, Light)
};

} // namespace battle
