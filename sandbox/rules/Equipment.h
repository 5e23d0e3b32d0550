#pragma once

#include "sandbox/Account.h"

namespace sandbox {

// Creates a piece from its base, with random or fixed attributes.
Equip NewEquip(int64_t uid, int32_t base);

} // namespace sandbox
