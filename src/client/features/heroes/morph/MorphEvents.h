/*
 * Declares three commands of the morph feature: the first carries a position, the second an item,
 * and the third, sent after a successful conversion, carries nothing.
 */
#pragma once

#include "base/Object.h"
#include "framework/event/Event.h"

namespace client {
class StuffData;
}
namespace platform {
struct Vector2;
}

namespace framework::UICMD {
inline constexpr Command<platform::Vector2> AddItemToMorphShow{"UICMD.AddItemToMorphShow"};
inline constexpr Command<base::Ref<client::StuffData>> RefreshSkillStonePopupOnMorphSuccess{
    "UICMD.RefreshSkillStonePopupOnMorphSuccess"};
inline constexpr Command<> OnFodderConversionSuccess{"UICMD.OnFodderConversionSuccess"};
} // namespace framework::UICMD
