// The configuration tables, as used by the battle core: ConfigData().GetRoleByID(id) returns null if there is no such
// row.
#pragma once

#include "battle/Names.h"
#include "config/Config.h"

namespace battle {

// Returns the current configuration; an empty one if nothing is loaded.
const config::Config& ConfigData();

} // namespace battle
