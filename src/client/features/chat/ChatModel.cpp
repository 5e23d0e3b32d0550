/*
 * Prepares the chat state and clears it again. InitModel opens the store of private messages and
 * loads them into memory; Reset closes it and empties the queues, counters and caches.
 */
#include "client/features/chat/ChatModel.h"

#include "framework/time/TimeController.h"

namespace client {

MODEL(ChatModel)

void ChatModel::InitModel() {
    msgNumber_ = TimeController::Instance().GetMillisecondsGameTime(); // later than those of earlier logins
    ChatSqlManagerBase = Make<PrivateMsgSqlManagerBase>();
    // The database has to be set up before the messages can be loaded from it.
    ChatSqlManagerBase->InitDatabase();
    PrivateChatMsgDic = ChatSqlManagerBase->LoadAllPrivateMsg();
}

void ChatModel::Reset() {
    CloseSqlCon();
    InitSuccess = false;
    CurWorldChannelNumber = MaxWorldChannelNumber = 0;
    CurWorldChannelKey.clear();
    LastTimeSendWorldChatMsg = LastTimeSendPrivateChatMsg = LastTimeRefreshPlayerInfo = msgNumber_ = 0;
    WorldMsgQueue = Make<ChatMsgQueue>();
    MsgUIDSet.clear();
    PrivateChatMsgDic = {};
    PrivateChannelUnReadMsgCount.clear();
    CurWorldChannelPlayerInfos.clear();
    NeedUpdatePlayerInfoUIDs.clear();
    // Listeners are dropped as well, so whoever needs these events must subscribe again after a
    // reset.
    OnUpdatedRecentChatData.clear();
    OnSwitchWorldChannel.clear();
    OnReceivePlayerInfo.clear();
}

} // namespace client
