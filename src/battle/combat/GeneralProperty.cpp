/*
 * Answers questions about a creature's rage and life and rolls a varied copy of another creature's
 * numbers, working on the attribute and extra arrays that the class keeps.
 */
#include "battle/combat/GeneralProperty.h"

#include "battle/shell/RandomExtensions.h"
#include "config/enums/Attribute.h"

#include <cmath>

namespace battle {

// The rage limit is an attribute, while the current rage is an extra value.
FP GeneralProperty::MaxAnger() const {
    return Get(Attribute::MaxAnger);
}

// Life may have a fraction, so less than one point of difference counts as full: 999.5 of 1000 is
// full, 999 is not.
bool GeneralProperty::IsLifeFullCharged() const {
    return std::abs((CurHP() - RealMaxHP()).ToFloat()) < 1;
}

// Each number gets a factor of its own, so the copy isn't scaled evenly.
void GeneralProperty::RandomFrom(const GeneralProperty& source) {
    const auto factor = [] { return RandomExtensions::Random({-1, RandomSourceType::CreatureProperty}, 0.95, 1.05); };
    for (size_t i = 0; i < AttributeCount; i++) {
        // Skips a draw for attributes that neither creature has; one that only this creature has
        // still becomes 0.
        if (attributes_[i] == 0 && source.attributes_[i] == 0) continue;
        attributes_[i] = source.attributes_[i] * factor();
    }
    // The other extras, such as the level, keep this creature's values.
    for (size_t i = 0; i < ExtraCount; i++) {
        const bool isTakenOver =
            i == static_cast<size_t>(ExtraAttribute::RealMaxHP) || i >= static_cast<size_t>(ExtraAttribute::StoryActor);
        if (isTakenOver) extras_[i] = source.extras_[i] * factor();
    }
    // Must follow the loops: both life values take the one rolled MaxHP, replacing the separately
    // rolled RealMaxHP, so that the copy starts at exactly full life.
    SetRealMaxHP(Get(Attribute::MaxHP));
    SetCurHP(Get(Attribute::MaxHP));
}

} // namespace battle
