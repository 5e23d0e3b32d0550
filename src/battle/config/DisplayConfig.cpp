/*
 * Builds the two shared default displays and the tab-separated text of a display.
 */
#include "battle/config/DisplayConfig.h"

#include "base/Text.h"

namespace battle {

const DisplayConfig DisplayConfig::emptyCharacter;
// Only bodyType differs from emptyCharacter, which makes FrameBasedOnTime() true for this default
// and false for the other.
const DisplayConfig DisplayConfig::emptyEffect = [] {
    DisplayConfig display;
    display.bodyType = BodyType::Effect;
    return display;
}();

std::string ToText(const DisplayConfig& display) {
    return Format("{0}\t{1}", display.id, display.name);
}

} // namespace battle
