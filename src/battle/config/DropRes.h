// What a drop looks like. Only the presentation reads it.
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
