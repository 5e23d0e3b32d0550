/*
 * Two events without arguments; inline makes each a single object for all includers.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::EventDef {
inline constexpr Event<> OnClickPreLoadingView{"OnClickPreLoadingView"};
inline constexpr Event<> OnPreLoadingViewEscapeButtonDown{"OnPreLoadingViewEscapeButtonDown"};
} // namespace framework::EventDef
