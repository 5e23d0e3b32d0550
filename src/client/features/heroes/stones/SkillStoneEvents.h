/*
 * Declares the events and UI commands that announce changed skill stones. Only SkillFodderChanged
 * has a payload, an optional stone type; a listener to the others has to query the current state
 * to learn which stone changed.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>
#include <optional>

namespace config {
enum class SkillStoneType : int32_t;
}

namespace framework::EventDef {
inline constexpr Event<> OnHeroSkillStoneChanged{"OnHeroSkillStoneChanged"};
inline constexpr Event<> RefreshSkillStoneStrongRedDot{"RefreshSkillStoneStrongRedDot"};
inline constexpr Event<> SkillStoneRemoved{"SkillStoneDef.SkillStoneRemoved"};
inline constexpr Event<> SkillStoneAdded{"SkillStoneDef.SkillStoneAdded"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<std::optional<config::SkillStoneType>> SkillFodderChanged{"UICMD.SkillFodderChanged"};
inline constexpr Command<> SkillStoneEnhance{"UICMD.SkillStoneEnhance"};
} // namespace framework::UICMD
