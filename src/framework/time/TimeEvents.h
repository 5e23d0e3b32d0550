/*
 * Names the argument-free events that the clock raises. Monthly1St and Monthly16Th differ in case
 * from their strings, "Monthly1st" and "Monthly16th".
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::EventDef {
inline constexpr Event<> Hourly{"Hourly"};
inline constexpr Event<> CustomOfTheClock{"CustomOfTheClock"};
inline constexpr Event<> FixedClock{"FixedClock"};
inline constexpr Event<> Monday{"Monday"};
inline constexpr Event<> CalibrateTime{"CalibrateTime"};
inline constexpr Event<> Monthly1St{"Monthly1st"};
inline constexpr Event<> Monthly16Th{"Monthly16th"};
} // namespace framework::EventDef
