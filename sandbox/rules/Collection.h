// Tracks which kinds of items a player has ever had, and which ones are marked as new.
#pragma once

#include "config/enums/GoodsType.h"
#include "sandbox/Account.h"

namespace sandbox {

// Call it when the player gets an item. Individual pieces have their own id.
void Collect(Account& account, config::GoodsType type, int32_t kind, int64_t uid = 0);
// Removes the mark of a piece that is gone or was viewed.
void Unmark(Account& account, config::GoodsType type, int64_t uid);
// Removes the marks of all kinds that the player has so far.
void UnmarkKinds(Account& account, config::GoodsType type);

} // namespace sandbox
