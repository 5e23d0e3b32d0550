#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace client {
enum class QuitReason : int32_t;
}

namespace framework::EventDef {
inline constexpr Event<> BootGame{"BootGame"};
inline constexpr Event<> OnGameLoaded{"OnGameLoaded"};
inline constexpr Event<client::QuitReason> QuitingBattle{"QuitingBattle"};
} // namespace framework::EventDef
