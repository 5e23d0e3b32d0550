/*
 * Lets month card code report changes: the event carries the card itself, while the two commands
 * carry no data, so receivers read the state afresh.
 */
#pragma once

#include "framework/event/Event.h"

namespace client {
class SubscribeData;
}

namespace framework::EventDef {
inline constexpr Event<client::SubscribeData*> OnSubscriptionSync{"EventDef.OnSubscriptionSync"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> SyncSubscriptionService{"UICMD.SyncSubscriptionService"};
inline constexpr Command<> PrivilegeOutOfDate{"UICMD.PrivilegeOutOfDate"};
} // namespace framework::UICMD
