// A chat message, and a conversation with another player.
#pragma once

#include "client/Names.h"
#include "client/features/social/friends/UserBaseInfo.h"
#include "framework/common/PriorityQueue.h"

#include <string>
#include <vector>

namespace client {

enum class ChatMsgType : int32_t { System, World, PrivateChat };
// Waiting: the server hasn't answered within a second.
enum class ChatMsgSendState : int32_t { Sending, Waiting, Success, Failure };

struct ChatMsg final : Object {
    ChatMsgSendState State = ChatMsgSendState::Sending; // of the player's own private messages
    ChatMsgType Type = ChatMsgType::System;
    bool IsNew = false;  // not yet read
    bool IsSelf = false; // written by the player
    bool SendSuccess = false;
    int64_t MsgUID = 0;
    int64_t SendTime = 0; // in seconds of game time
    std::string Content;
    Ref<UserBaseInfo> PlayerInfo; // the sender; of an own private message the receiver
};

using ChatMessages = std::vector<Ref<ChatMsg>>;

// The earliest message first.
class ChatMsgQueue final : public Object, public PriorityQueue<Ref<ChatMsg>> {
public:
    ChatMsgQueue();

    bool HasUnreadMsg() const { return Count() > 0 && InnerList.back()->IsNew; }
};

class RecentChatData final : public Object {
public:
    RecentChatData(int64_t playerUID, Ref<UserBaseInfo> playerInfo, Ref<ChatMsgQueue> messages, bool isNew);

    const int64_t PlayerUID;
    int64_t LastTimeEdit = 0; // in seconds; a new message updates it
    Ref<UserBaseInfo> PlayerInfo;
    const Ref<ChatMsgQueue> RecentMsg;
    bool IsNew; // just started, and not yet seen in the list

private:
    void OnRecentMsgChanged();
};

// The least important conversation first: those without unread messages, then those that changed longest ago.
int RecentChatDataComparer(const Ref<RecentChatData>& x, const Ref<RecentChatData>& y);

} // namespace client
