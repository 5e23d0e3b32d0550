#pragma once

#include "config/List.h"
#include "sandbox/Account.h"

namespace config {
struct UnlockCondition;
enum class ConditionRelation : int32_t;
} // namespace config

namespace sandbox {

// Whether the player has come as far as a row of a table wants him to. No conditions hold. What only the client can
// judge, such as a guide or a shown window, holds too.
bool IsUnlocked(Account& account, const config::List<config::UnlockCondition>& conditions,
                config::ConditionRelation relation);

} // namespace sandbox
