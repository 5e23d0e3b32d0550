// The kinds of debuffs on a creature.
#pragma once

#include "battle/Names.h"
#include "config/enums/DebuffType.h"

namespace battle {

class DebuffSet {
public:
    void Add(DebuffType type) { bits_ |= Bit(type); }
    bool Contains(DebuffType type) const { return (bits_ & Bit(type)) != 0; }

private:
    static uint32_t Bit(DebuffType type) { return 1u << static_cast<uint32_t>(type); }
    uint32_t bits_ = 0;
};

} // namespace battle
