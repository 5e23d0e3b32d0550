// The pop-up of a weapon or a skill stone that can be drawn or wished for, at its first rare step.
#pragma once

#include "config/enums/GoodsType.h"

#include <cstdint>

namespace client {

class StuffData;

// `id` is a row of the table Weapon or SkillStone.
void ShowWishedItem(config::GoodsType type, int32_t id);
// Any item of a preview.
void ShowDrawableItem(StuffData& stuff);

} // namespace client
