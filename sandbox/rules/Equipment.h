#pragma once

#include "sandbox/Account.h"

namespace sandbox {

// A piece as its base says: drawn from what the base allows, or fixed.
Equip NewEquip(int64_t uid, int32_t base);

} // namespace sandbox
