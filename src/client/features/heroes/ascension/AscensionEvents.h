/*
 * Typed view commands that connect ascension with its screens: quick ascension of weapons and
 * stones sends PlaySkillStoneQuickAscendAnim before its requests go out and GotQuickAscendResult
 * once they have all ended.
 */
#pragma once

#include "base/Object.h"
#include "framework/event/Event.h"

#include <vector>

namespace client {
class AscendWrapper;
class StuffData;
} // namespace client
namespace platform {
struct Vector2;
}

namespace framework::UICMD {
inline constexpr Command<base::Ref<client::AscendWrapper>, platform::Vector2> AddItemToAscendShow{
    "UICMD.AddItemToAscendShow"};
// The bag sends it from a cell's info button for weapons and retinues too, not just for stones.
inline constexpr Command<base::Ref<client::StuffData>> ShowSkillStonePopupInfo{"UICMD.ShowSkillPopupInfo"};
inline constexpr Command<> CloseSkillStonePopupInfo{"UICMD.CloseSkillStonePopupInfo"};
inline constexpr Command<> PlaySkillStoneQuickAscendAnim{"UICMD.PlaySkillStoneQuickAscendAnim"};
// What ascended, what came back, and what was used up.
inline constexpr Command<std::vector<base::Ref<client::StuffData>>, std::vector<base::Ref<client::StuffData>>,
                         std::vector<base::Ref<client::StuffData>>>
    GotQuickAscendResult{"UICMD.GotQuickAscendResult"};
inline constexpr Command<> CheckedQuickAscendResult{"UICMD.CheckedQuickAscendResult"};
} // namespace framework::UICMD
