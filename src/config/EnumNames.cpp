/*
 * Scans all enumerations for an exact, case-sensitive match of the name.
 */
#include "config/EnumNames.h"

namespace config {

const NamedValues* FindEnum(std::string_view name) {
    for (const NamedValues& one : AllEnums())
        if (one.name == name) return &one;
    return nullptr;
}

} // namespace config
