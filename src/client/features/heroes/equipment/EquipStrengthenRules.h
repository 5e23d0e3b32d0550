// What strengthening equipment takes and gives.
#pragma once

#include "config/enums/Quality.h"

#include <cstdint>

namespace client {

class EquipData;

namespace EquipStrengthenRules {

// What a piece is worth as material before it was strengthened. Gold is paid for this part only.
int32_t BaseExp(const EquipData& piece);
// All the experience that was put into the piece.
int64_t GatheredExp(const EquipData& piece);
// What a piece gives when it is used up.
float MaterialExp(const EquipData& piece);
// The gold for so much base experience; a half is rounded down.
float GoldFor(float exp);

// With materials of this quality or less: the least valuable spare pieces of the slot first, then fodder.
bool CanReachNextLevel(const EquipData& piece, config::Quality highestQuality);
// The value of the piece's basic attribute at another strengthen level, or -1 if it has none.
float BasicAttributeAtLevel(const EquipData& piece, int32_t level);

} // namespace EquipStrengthenRules
} // namespace client
