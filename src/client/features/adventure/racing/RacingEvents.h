/*
 * Declares the events and view commands of the two score races. Those that carry a PlayMode let a
 * listener tell racing from boss rush.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace config {
// The fixed underlying type makes this declaration enough, without the enum's full header.
enum class PlayMode : int32_t;
}

namespace framework::EventDef {
inline constexpr Event<config::PlayMode> FreeMopUpRemainingChanged{"EventDef.FreeMopUpRemainingChanged"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<config::PlayMode> RacingInfoUpdate{"UICMD.RacingInfoUpdate"};
inline constexpr Command<config::PlayMode> RacingTaskStatusChange{"UICMD.RacingTaskStatusChange"};
inline constexpr Command<config::PlayMode> RacingGradeGetReward{"UICMD.RacingGradeGetReward"};
inline constexpr Command<int32_t> RacingLevelUnlocked{"UICMD.RacingLevelUnlocked"};
inline constexpr Command<> RefreshBossRushRedPoint{"UICMD.RefreshBossRushRedPoint"};
} // namespace framework::UICMD
