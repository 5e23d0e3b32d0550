// The skills that a trigger reacts to, from a list of slots or types (with equal numbers). An empty list means all.
#pragma once

#include <algorithm>
#include <cstdint>

namespace battle {

struct SkillLimits {
    uint32_t mask = 255; // a bit for each slot

    SkillLimits() = default;
    template <class List>
    requires requires(const List& list) { list.begin(); }
    SkillLimits(const List& list) {
        uint32_t listed = 0;
        for (const auto limit : list) listed |= Bit(limit);
        if (listed != 0) mask = listed;
    }

    bool Allows(auto slot) const { return (mask & Bit(slot)) != 0; }

private:
    // Clamped, because tables may contain any number.
    static uint32_t Bit(auto slot) { return 1u << std::min(static_cast<uint32_t>(slot), 31u); }
};

} // namespace battle
