// Which kinds of things a player ever had, and what he hasn't looked at yet.
#pragma once

#include "config/enums/GoodsType.h"
#include "sandbox/Account.h"

namespace sandbox {

// He got one; pieces have an id of their own.
void Collect(Account& account, config::GoodsType type, int32_t kind, int64_t uid = 0);
// A piece is gone, or seen.
void Unmark(Account& account, config::GoodsType type, int64_t uid);
// He needn't be told of any kind that he has so far.
void UnmarkKinds(Account& account, config::GoodsType type);

} // namespace sandbox
