// Items of the sample world, for tests and the tour of views that show items. The advanced account must be logged in.
#pragma once

#include "client/features/items/stuff/StuffData.h"

namespace client::SampleItems {

// One of each goods type that a cell shows; of unique kinds a preview and an owned one, and every kind of pack.
StuffData::Stuffs OfEveryKind();

// Of each kind of item with a table, the one whose name is longest in the current language.
StuffData::Stuffs WithLongestNames();

// Ascended far enough to be morphed. The player doesn't own it.
base::Ref<StuffData> MorphableWeapon();

} // namespace client::SampleItems
