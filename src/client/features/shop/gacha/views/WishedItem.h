// The pop-up of a weapon or a skill stone that can be wished for, at its first rare step.
#pragma once

#include "config/enums/GoodsType.h"

#include <cstdint>

namespace client {

// `id` is a row of the table Weapon or SkillStone.
void ShowWishedItem(config::GoodsType type, int32_t id);

} // namespace client
