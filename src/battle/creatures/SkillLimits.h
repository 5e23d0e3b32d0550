// The skills that a trigger answers, listed by their slots or types, whose numbers run alike. No list: all of them.
#pragma once

#include <cstdint>

namespace battle {

struct SkillLimits {
    uint32_t mask = 255; // a bit for each slot

    SkillLimits() = default;
    template <class List>
    requires requires(const List& list) { list.begin(); }
    SkillLimits(const List& list) {
        uint32_t listed = 0;
        for (const auto limit : list) listed |= 1u << static_cast<uint32_t>(limit);
        if (listed != 0) mask = listed;
    }
};

} // namespace battle
