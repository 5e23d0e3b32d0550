// Which items each page of the bag lists, and in which order.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "config/enums/BagType.h"

namespace client::KnapsackManager {

// Gathered anew on each call. Gift packs and weapons are the stores' own objects; amounts are new values.
StuffData::Stuffs GetStuffs(config::BagType bagType);

} // namespace client::KnapsackManager
