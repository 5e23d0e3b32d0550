// The moments at which deferred requests are sent.
#pragma once

#include "base/Enum.h"

#include <cstdint>

namespace client {

enum class TriggerPoint : int32_t {
    All = 0,
    ChangeToBackground = 1,
    ChangeToForeground = 2,
    EnterHomeUI = 4,
    EveryMinute = 8,
    OnPageChanged = 16,
};
BASE_ENUM(TriggerPoint, All, ChangeToBackground, ChangeToForeground, EnterHomeUI, EveryMinute, OnPageChanged)

} // namespace client
