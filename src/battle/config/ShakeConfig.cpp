/*
 * Writes a shake as its id and name, joined by a hyphen.
 */
#include "battle/config/ShakeConfig.h"

#include "base/Text.h"

namespace battle {

std::string ToText(const ShakeConfig& shake) {
    return Format("{0}-{1}", shake.id, shake.name);
}

} // namespace battle
