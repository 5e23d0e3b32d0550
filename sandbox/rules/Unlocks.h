#pragma once

#include "config/List.h"
#include "sandbox/Account.h"

namespace config {
struct UnlockCondition;
enum class ConditionRelation : int32_t;
} // namespace config

namespace sandbox {

// Whether the player meets the conditions of a table row. An empty list is met. Conditions that only the client can
// check, such as a shown window, count as met.
bool IsUnlocked(Account& account, const config::List<config::UnlockCondition>& conditions,
                config::ConditionRelation relation);

} // namespace sandbox
