// The chat: the world channel, and private conversations that are kept on the device.
//
//   ChatController& chat = ChatController::Instance();
//   if (chat.CanCastWorldMsgByInterval()) chat.RequestCastWorldMsg(text, Bind(this, [this] { Refresh(); }));
//
// Changes reach the chat's windows as UICMD::RefreshChatView, and the red dot as OnChatMsgUpdate: once a frame, however
// many messages arrive.
#pragma once

#include "client/features/social/chat/ChatModel.h"
#include "client/services/FrameBatch.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"
#include "protocol/Push.h"

#include <string_view>

namespace client {

class ChatController final : public BaseController<ChatController> {
public:
    // In seconds of game time.
    static int64_t CurrentTime();
    // Null if the table lacks the row.
    static Maybe<const config::ChatSetDefine> WorldChannelDefine() { return Define(1); }
    static Maybe<const config::ChatSetDefine> PrivateChannelDefine() { return Define(2); }
    static bool IsPrivateChannelOpen();
    // The designers' switch for the whole feature. While it is off, nothing leads to the chat.
    static bool IsUnlockChat();

    // Does nothing if it has succeeded or is under way.
    void InitDatabase();
    bool InitSuccess() const { return model_->InitSuccess; }
    // The caller may delete the store's file afterwards.
    void CloseDb();

    // --- the world channel

    int32_t CurrentWorldChannelNumber() const { return model_->CurWorldChannelNumber; }
    int32_t MaxWorldChannelNumber() const { return model_->MaxWorldChannelNumber; }
    // The callback runs once a switch has succeeded.
    void RequestSwitchWorldChannel(int32_t channel, Action onSwitched);

    const ChatMessages& GetWorldChannelMsg() const { return model_->WorldMsgQueue->InnerList; }
    void RequestCastWorldMsg(const std::string& content, Action onSent);
    // Seconds until the player may speak again; 0 or less: now.
    float CastWorldMsgInterval() const;
    bool CanCastWorldMsgByInterval() const { return CastWorldMsgInterval() <= 0; }

    bool WorldChannelHasUnreadMsg() const { return model_->WorldMsgQueue->HasUnreadMsg(); }
    int32_t WorldChannelUnReadMsgCount() const { return worldUnread_; }
    void ReadWorldChatMsg(ChatMsg& msg);
    void ReadAllWorldChannelMsg();

    // --- private conversations

    // The least important first.
    const std::vector<Ref<RecentChatData>>& RecentChats() const { return recent_.InnerList; }
    Maybe<RecentChatData> GetRecentChatDataByPlayerUID(int64_t partner) const;
    bool ContainsRecentChat(int64_t partner) const { return bool(GetRecentChatDataByPlayerUID(partner)); }
    void SortRecentChatData() { recent_.Sort(); }
    // Stores when a conversation last changed.
    void UpdateRecentChatData(int64_t partner, int64_t time);
    // Starts a conversation, which may push the least important one out of the list. One that exists only moves up.
    void CreatePrivateChat(int64_t partner, Ref<UserBaseInfo> player, bool isNew);
    // Removes a conversation from the list. Its messages come back with the next one.
    void DeletePrivateChat(const RecentChatData& chat);
    // From another window: opens the conversation in the chat's.
    void EnterPrivateChat(int64_t partner, Ref<UserBaseInfo> player);

    // The conversation that is open; null if there was none yet.
    Maybe<RecentChatData> CurChatGuy() const { return current_.Get(); }
    // Marks its messages as read.
    void SetCurChatGuy(RecentChatData* chat);

    // The message is listed at once. Its State tells how far it got.
    void RequestSendPrivateMsg(int64_t target, const std::string& content, Action onSent);
    float CastPrivateMsgInterval() const;
    bool CanCastPrivateMsgByInterval() const { return CastPrivateMsgInterval() <= 0; }
    // Fetches the messages that arrived while the player was away.
    void RequestSyncPrivateChannel();

    // These count the listed conversations only, unless they name a partner.
    bool PrivateChannelHasUnreadMsg() const;
    int32_t PrivateChannelUnreadMsgCount() const;
    int32_t GetPrivateChannelUnReadMsgCountByPlayerID(int64_t partner) const;
    int32_t GetPrivateChannelUnReadMsgCountExcludePlayerID(int64_t partner) const;
    void ReadPrivateChatMsg(int64_t partner, ChatMsg& msg);
    void ReadPrivateChatAllMsgByPlayerID(int64_t partner);

    // --- profiles

    // An unknown player's profile is a placeholder at first. The callback runs when the real one has arrived.
    Ref<UserBaseInfo> TryGetPlayerBaseInfo(int64_t uid, Action onReceived = {});
    // Asks for profiles again, also for those that are known.
    void RequestUpdatePlayerInfo(const std::vector<int64_t>& uids, Action onReceived);
    // Asks for the profiles of all partners in the list again.
    void CallUpdateRecentChatData(Action onUpdated);

    void OnReceiveChatMsg(const protocol::PushChatS2C& push);
    void OnReceiveSyncPrivate(const protocol::ChatSyncPrivateS2C& reply);

    // --- texts

    static int32_t GetStringByteCount(std::string_view text) { return static_cast<int32_t>(text.size()); }
    // The longest part from the start that has at most that many bytes and ends with a whole character.
    static std::string GetCnEnSubstring(std::string_view text, int32_t mostBytes);

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;

    static Maybe<const config::ChatSetDefine> Define(int32_t id);
    void LoadRecentChats();
    void OnReceiveChatInit(const Response<protocol::MessageID::ChatInit>& reply);
    void OnReceiveSwtichWorldChannel(const Response<protocol::MessageID::ChatSwitchChannel>& reply);
    void UpdateWithWorldChannel(const protocol::ChatChannel& channel);

    Ref<ChatMsg> CreateMsg(ChatMsgType type, std::string content) const;
    Ref<ChatMsg> CreateSystemChatMsg(std::string text);
    Ref<ChatMsg> CreateChatMsg(const protocol::ChatMsg& message);
    void AddWorldChat(const Ref<ChatMsg>& msg);
    void AddPrivateChat(int64_t partner, ChatMessages messages);
    Task<> SendingMsg(Ref<ChatMsg> msg);
    void OnReceiveSendPrivateMsg(int64_t target, ChatMsg& msg, const Response<protocol::MessageID::ChatPrivate>& reply);

    void TryAddPlayerInfo(const protocol::PlayerInfo& player);
    void RequestRefreshWorldChannelPlayerInfo();
    void SendPlayerInfoRequest();
    void OnReceivePlayerBaseInfo(const Response<protocol::MessageID::FindPlayers>& reply);
    void ReceiveUpdateRecentChatData();

    void RefreshViews();
    void RaiseUnreadChanged();

    Maybe<ChatModel> model_;
    PriorityQueue<Ref<RecentChatData>> recent_{&RecentChatDataComparer};
    Ref<RecentChatData> current_;
    int32_t worldUnread_ = 0;
    bool isRefreshingPlayers_ = false;

    Requests requests_;
    FrameBatch refresh_{Bind<&ChatController::RefreshViews>(this)};
    FrameBatch unreadChanged_{Bind<&ChatController::RaiseUnreadChanged>(this)};
    FrameBatch lookups_{Bind<&ChatController::SendPlayerInfoRequest>(this)};
};

} // namespace client
