// The configuration tables, as the battle core reads them: ConfigData().GetRoleByID(id), none when there is no such
// row.
#pragma once

#include "battle/Names.h"
#include "config/Config.h"

namespace battle {

// Of the current configuration group; without rows while nothing is loaded.
const config::Config& ConfigData();

} // namespace battle
