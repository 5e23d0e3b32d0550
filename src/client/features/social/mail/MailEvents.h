/*
 * Declares the mail event, which MailModel raises and the red dots listen to, and two UI commands.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::EventDef {
inline constexpr Event<> MailChange{"MailEventDef.MailChange"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> RefreshMailRedDot{"UICMD.RefreshMailRedDot"};
inline constexpr Command<> OnMailWithdraw{"UICMD.OnMailWithdraw"};
} // namespace framework::UICMD
