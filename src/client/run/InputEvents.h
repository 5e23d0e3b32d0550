#pragma once

#include "framework/event/Event.h"

namespace platform {
struct Vector2;
struct Vector3;
} // namespace platform

namespace framework::EventDef {
inline constexpr Event<platform::Vector2> JoystickInput{"JoystickInput"};
inline constexpr Event<platform::Vector3> RollInput{"RollInput"};
inline constexpr Event<> ExhibitInterrupt{"ExhibitInterrupt"};
} // namespace framework::EventDef
