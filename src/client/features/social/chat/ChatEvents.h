/*
 * Declares the named event and commands by which the chat signals a change or a switch of view.
 * None of them carries arguments, so receivers fetch the state themselves.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::EventDef {
inline constexpr Event<> OnChatMsgUpdate{"ChatEventDef.OnChatMsgUpdate"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> StartPrivateChat{"UICMD.StartPrivateChat"};
inline constexpr Command<> RefreshChatView{"UICMD.RefreshChatView"};
inline constexpr Command<> BackToRecentChatList{"UICMD.BackToRecentChatList"};
inline constexpr Command<> RefreshChatBtnRedDot{"UICMD.RefreshChatBtnRedDot"};
} // namespace framework::UICMD
