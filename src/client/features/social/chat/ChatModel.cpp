/*
 * Fills the chat's state from the current player's store and empties it again for the next player.
 * It also keeps the callbacks that wait for an answer, each equal one once.
 */
#include "client/features/social/chat/ChatModel.h"

#include "framework/time/TimeController.h"

#include <algorithm>

namespace client {

MODEL(ChatModel)

void WaitingCalls::Add(Action call) {
    if (call && std::ranges::find(calls_, call) == calls_.end()) calls_.push_back(std::move(call));
}

void WaitingCalls::Run() {
    // The list is emptied before the calls run, so a callback may add itself again without
    // disturbing the loop. It then waits for the next Run.
    for (const Action& call : std::exchange(calls_, {})) call();
}

void ChatModel::InitModel() {
    msgNumber_ = TimeController::Instance().GetMillisecondsGameTime(); // later than those of earlier logins
    ChatSqlManagerBase = Make<PrivateMsgSqlManagerBase>();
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
    OnUpdatedRecentChatData.Clear();
    OnSwitchWorldChannel.Clear();
    OnReceivePlayerInfo.Clear();
}

} // namespace client
