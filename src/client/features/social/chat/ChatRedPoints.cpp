/*
 * Shows the chat's red dot while the listed private conversations hold unread messages, and names
 * OnChatMsgUpdate as its trigger.
 */
#include "client/features/progress/reddots/RedPointHandler.h"
#include "client/features/social/chat/ChatController.h"
#include "client/features/social/chat/ChatEvents.h"
#include "framework/reddot/RPath.h"

namespace client {

RED_POINT_HANDLER(ChatRedPointHandler) {
    handler.Dot(RPath::Chat, [] { return ChatController::Instance().PrivateChannelUnreadMsgCount() > 0; })
        .On(EventDef::OnChatMsgUpdate);
}

} // namespace client
