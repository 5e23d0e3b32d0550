// All enumerations of the configuration by name, because tables refer to them in texts.
#pragma once

#include "base/Enum.h"

#include <span>
#include <string_view>

namespace config {

struct NamedValues {
    std::string_view name;
    base::EnumValues values;
};
std::span<const NamedValues> AllEnums();

// Returns null if there is no enumeration of that name.
const NamedValues* FindEnum(std::string_view name);

} // namespace config
