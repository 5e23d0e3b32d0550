// The battle's own numbers, for what must have the same one after a resume. Snapshots and records keep how far they
// are.
#pragma once

#include "battle/Names.h"

#include <cstdint>

namespace battle {

class UniqueID {
public:
    static void SetInitNo(int32_t initNo);
    static int32_t Gen();
    static int32_t GetSequence();  // what Gen gives next
    static int32_t InitSequence(); // what the battle started from
};

} // namespace battle
