#pragma once

#include "client/features/items/stuff/StuffData.h"

namespace client {

// What a quick ascension of weapons or skill stones came to.
struct QuickAscendResult {
    bool IsDone = false; // false if nothing could ascend or the server refused
    StuffData::Stuffs Ascended;
    StuffData::Stuffs Returned;
};

} // namespace client
