// How a run is booted, paused and left. The numbers reach logs and the server.
#pragma once

#include "base/Enum.h"

#include <cstdint>

namespace client {

enum class BootGameOption : int32_t { Single, SingleWithBreakPoint, MultiPlayer, Playback };
BASE_ENUM(BootGameOption, Single, SingleWithBreakPoint, MultiPlayer, Playback)

// Drop: the player doesn't want to resume; the saved run is loaded only to be abandoned.
enum class BootQuitOption : int32_t { None, Drop };
BASE_ENUM(BootQuitOption, None, Drop)

// Held belongs to ScopedPause, so that continuing for another reason doesn't resume the run under an open window.
enum class PauseReason : int32_t { Normal, Held };
BASE_ENUM(PauseReason, Normal, Held)

enum class QuitReason : int32_t { None, Manual, Die, Drop, Pass };
BASE_ENUM(QuitReason, None, Manual, Die, Drop, Pass)

} // namespace client
