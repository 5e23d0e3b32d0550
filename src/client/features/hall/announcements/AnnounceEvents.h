/*
 * Defines the event for a changed announcement list and two commands, both of which make the
 * maintenance banner refresh itself.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::EventDef {
inline constexpr Event<> AnnounceChange{"AnnounceDef.AnnounceChange"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> SetMaintainAnnounceUIPos{"UICMD.SetMaintainAnnounceUIPos"};
inline constexpr Command<> RefreshMaintainAnnounceUI{"UICMD.RefreshMaintainAnnounceUI"};
} // namespace framework::UICMD
