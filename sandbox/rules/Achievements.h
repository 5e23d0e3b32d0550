#pragma once

#include "sandbox/Account.h"

namespace sandbox {

int32_t AchievementPoints(Account& account);

} // namespace sandbox
