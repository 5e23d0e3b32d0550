#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace client {
enum class QuitReason : int32_t;
}
namespace network {
struct PingInfo;
}
namespace platform {
struct Vector2;
struct Vector3;
} // namespace platform

namespace framework::EventDef {
inline constexpr Event<platform::Vector2> JoystickInput{"JoystickInput"};
inline constexpr Event<platform::Vector3> RollInput{"RollInput"};
inline constexpr Event<> ExhibitInterrupt{"ExhibitInterrupt"};
inline constexpr Event<client::QuitReason> QuitingBattle{"QuitingBattle"};
inline constexpr Event<> BootGame{"BootGame"};
inline constexpr Event<> OnGameLoaded{"OnGameLoaded"};
inline constexpr Event<network::PingInfo> OnOperationPingChange{"OnOperationPingChange"};
} // namespace framework::EventDef
