/*
 * Commands without arguments that set off the hall's waiting steps; HallJumps sends
 * HallViewTriggerGuideAndUnlockFeature after switching the page.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::UICMD {
inline constexpr Command<> CheckHallViewAddFlow{"UICMD.CheckHallViewAddFlow"};
inline constexpr Command<> HallViewTriggerGuideAndUnlockFeature{"UICMD.HallViewTriggerGuideAndUnlockFeature"};
inline constexpr Command<> TryPlayUnlockFeatureShow{"UICMD.TryPlayUnlockFeatureShow"};
} // namespace framework::UICMD
