// Ids that are identical after a run is resumed. Snapshots and recordings store the current value.
#pragma once

#include "battle/Names.h"

#include <cstdint>

namespace battle {

class UniqueID {
public:
    static void SetInitNo(int32_t initNo);
    static int32_t Gen();
    static int32_t GetSequence();  // the next result of Gen
    static int32_t InitSequence(); // the first id of the battle
};

} // namespace battle
