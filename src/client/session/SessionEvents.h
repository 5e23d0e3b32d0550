/*
 * Defines typed constants for three events and one command, each fixing the arguments it carries;
 * the enum's fixed underlying type makes a forward declaration enough here.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace client {
enum class TriggerPoint : int32_t;
}

namespace framework::EventDef {
inline constexpr Event<client::TriggerPoint> RequestDelegateTriggerPoint{"RequestDelegateTriggerPoint"};
inline constexpr Event<> DevSyncStuff{"DevSyncStuff"};
inline constexpr Event<bool> OnApplicationPause{"EventDef.OnApplicationPause"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> PassDay{"UICMD.PassDay"};
} // namespace framework::UICMD
