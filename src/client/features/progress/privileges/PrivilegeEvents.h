/*
 * Declares the event that PrivilegeManager raises after registering a new source.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::EventDef {
inline constexpr Event<> AddPrivilege{"PrivilegeDef.AddPrivilege"};
} // namespace framework::EventDef
