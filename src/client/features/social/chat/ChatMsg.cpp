/*
 * Orders messages by send time and conversations by importance. A change in a conversation's queue
 * renews its time, stores that through the controller and has the list sorted again.
 */
#include "client/features/social/chat/ChatMsg.h"

#include "client/features/social/chat/ChatController.h"

#include <tuple>

namespace client {

ChatMsgQueue::ChatMsgQueue()
    : PriorityQueue<Ref<ChatMsg>>(
          [](const Ref<ChatMsg>& a, const Ref<ChatMsg>& b) { return CompareNaturally(a->SendTime, b->SendTime); }) {}

RecentChatData::RecentChatData(int64_t playerUID, Ref<UserBaseInfo> playerInfo, Ref<ChatMsgQueue> messages, bool isNew)
    : PlayerUID(playerUID),
      LastTimeEdit(ChatController::CurrentTime()),
      PlayerInfo(std::move(playerInfo)),
      RecentMsg(std::move(messages)),
      IsNew(isNew) {
    // A queue can outlive its conversation, so a new conversation takes over the callback.
    RecentMsg->OnChanged = Bind<&RecentChatData::OnRecentMsgChanged>(this);
}

void RecentChatData::OnRecentMsgChanged() {
    LastTimeEdit = ChatController::CurrentTime();
    ChatController::Instance().UpdateRecentChatData(PlayerUID, LastTimeEdit);
    ChatController::Instance().SortRecentChatData();
}

int RecentChatDataComparer(const Ref<RecentChatData>& x, const Ref<RecentChatData>& y) {
    const auto rank = [](const RecentChatData& chat) {
        // Compared from left to right, with false before true. If all else is equal, partner 9
        // comes before partner 5, since -9 is less than -5.
        return std::tuple(chat.IsNew, chat.RecentMsg->HasUnreadMsg(), chat.LastTimeEdit, -chat.PlayerUID);
    };
    return CompareNaturally(rank(*x), rank(*y));
}

} // namespace client
