// The state of the chat: the world channel, the private conversations, and the profiles of the players met there.
#pragma once

#include "client/features/social/chat/PrivateMsgSqlManagerBase.h"
#include "framework/mvc/BaseModel.h"

#include <set>
#include <unordered_map>

namespace client {

// Callbacks that wait for the server. An equal one waits only once.
class WaitingCalls {
public:
    void Add(Action call);
    void Run();
    void Clear() { calls_.clear(); }

private:
    std::vector<Action> calls_;
};

class ChatModel final : public BaseModel {
public:
    using Conversations = PrivateMsgSqlManagerBase::Conversations;

    // Opens the current player's store and loads the conversations. Throws when that fails.
    void InitModel();
    void CloseSqlCon() {
        ChatSqlManagerBase->SaveWaiting();
        ChatSqlManagerBase->CloseConnection();
    }
    // Another player may log in next, so nothing stays.
    void Reset() override;

    // Ascends with each call.
    int64_t MsgNumber() { return msgNumber_++; }

    bool InitSuccess = false; // the server has named a world channel
    int32_t CurWorldChannelNumber = 0;
    std::string CurWorldChannelKey; // the server wants it back with each message
    int32_t MaxWorldChannelNumber = 0;
    int64_t LastTimeSendWorldChatMsg = 0;
    int64_t LastTimeSendPrivateChatMsg = 0;
    int64_t LastTimeRefreshPlayerInfo = 0;

    Ref<ChatMsgQueue> WorldMsgQueue = Make<ChatMsgQueue>();
    std::set<int64_t> MsgUIDSet; // the server's numbers of the world messages that have arrived
    Conversations PrivateChatMsgDic;
    std::unordered_map<int64_t, int32_t> PrivateChannelUnReadMsgCount; // by the partner's id
    Ref<PrivateMsgSqlManagerBase> ChatSqlManagerBase = Make<PrivateMsgSqlManagerBase>();

    std::unordered_map<int64_t, Ref<UserBaseInfo>> CurWorldChannelPlayerInfos;
    std::vector<int64_t> NeedUpdatePlayerInfoUIDs; // to be asked for at the end of the frame

    WaitingCalls OnUpdatedRecentChatData;
    WaitingCalls OnSwitchWorldChannel;
    WaitingCalls OnReceivePlayerInfo;

private:
    int64_t msgNumber_ = 0;
};

} // namespace client
