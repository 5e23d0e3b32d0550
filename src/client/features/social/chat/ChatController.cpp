/*
 * Joins the chat, handles the world channel and keeps the players' profiles. InitDatabase opens
 * the local store and then asks to join; the reply brings the channel's number and key, which
 * sending needs. Pushed messages become ChatMsg objects and go to the world queue or to a private
 * conversation. Messages share profile objects with the model's map, where an unknown player
 * starts as a placeholder until a lookup is answered. Lookups are gathered in a frame batch, as
 * are the signals to the views.
 */
#include "client/features/social/chat/ChatController.h"

#include "base/EngineLog.h"
#include "base/Utf8.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/social/chat/ChatEvents.h"
#include "client/features/social/friends/FriendsController.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/NamedSteps.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/DataTableManager.h"
#include "config/records/ChatSetDefine.h"
#include "config/records/MessageDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeController.h"
#include "network/PushMessageHandlers.h"

#include <algorithm>

namespace client {

using config::MessageType;
using protocol::MessageID;

CONTROLLER(ChatController)
PUSH_STEP(ChatController, OnReceiveChatMsg, PushChat)
NAMED_STEP(ChatController, InitDatabase) {
    ChatController::Instance().InitDatabase();
}

namespace {

constexpr RequestOptions Unmasked{.guard = RequestGuard::None, .useMask = false, .timeoutSeconds = 5};
constexpr int32_t LongestReceived = 1000; // bytes; the server's limit

// A message takes as many lines as it needs, not as many as its sender likes.
std::string WithoutBreaks(std::string text) {
    // Turns control characters into spaces one for one, so "a", a line break and "b" become "a b"
    // and the byte count stays the same. The unsigned parameter matters: as negative signed chars,
    // the bytes of multi-byte UTF-8 characters would also be less than a space.
    std::ranges::replace_if(
        text, [](unsigned char letter) { return letter < ' '; }, ' ');
    return text;
}

float SecondsLeft(int64_t last, const Maybe<const config::ChatSetDefine>& settings) {
    const int64_t passed = ChatController::CurrentTime() - last;
    // With an interval of 10, a message 3 seconds ago leaves 7, and one 15 seconds ago gives -5,
    // which callers treat as now. If the clock went back by 100 seconds, the plain difference
    // would mean a wait of 110, so that case gives 0.
    const bool isClockSetBack = passed < 0;
    return settings && !isClockSetBack ? static_cast<float>(settings->SpeakIntervalTime - passed) : 0;
}

} // namespace

void ChatController::OnModuleInitialize() {
    model_ = GetModel<ChatModel>();
}

void ChatController::OnModuleUninitialize() {
    // Pending requests and batches are cancelled first, so that none of their callbacks runs on
    // the state cleared below.
    requests_.Cancel();
    refresh_.Cancel();
    unreadChanged_.Cancel();
    lookups_.Cancel();
    recent_.InnerList.clear();
    current_ = nullptr;
    worldUnread_ = 0;
    isRefreshingPlayers_ = false;
    model_->Reset();
}

void ChatController::CloseDb() {
    // The model is null until OnModuleInitialize has run.
    if (model_) model_->CloseSqlCon();
}

int64_t ChatController::CurrentTime() {
    return TimeController::Instance().GetGameTime();
}

Maybe<const config::ChatSetDefine> ChatController::Define(int32_t id) {
    return config::DataTableManager::Instance().ConfigData()->GetChatSetByID(id);
}

bool ChatController::IsUnlockChat() {
    return ARPGBasicConfig::Instance().WeakFuncIsEnable(WeakFunc::Chat);
}

bool ChatController::IsPrivateChannelOpen() {
    const auto settings = PrivateChannelDefine();
    return settings && LockGate::Of(*settings).IsOpen();
}

void ChatController::RefreshViews() {
    SendCmd(UICMD::RefreshChatView);
}

void ChatController::RaiseUnreadChanged() {
    SendCmd(UICMD::RefreshChatBtnRedDot);
    EventDispatcher::TriggerEvent(EventDef::OnChatMsgUpdate);
}

// --- joining

void ChatController::InitDatabase() {
    if (InitSuccess() || requests_.IsInFlight(MessageID::ChatInit)) return;
    try {
        // The store must be open before the conversations are loaded from it. A failure returns
        // without asking the server, so InitSuccess stays false and a later call tries again.
        // After a failed reply that later call also starts from here, so both steps must bear
        // being repeated.
        model_->InitModel();
        LoadRecentChats();
    } catch (const std::exception& error) {
        EngineLog::Error(Format("聊天功能打开数据库失败，{0}", error.what()));
        return;
    }
    requests_.Ask<MessageID::ChatInit>(
        {}, [this](const auto& reply) { OnReceiveChatInit(reply); }, Unmasked);
    // Goes out right after the request to join, without waiting for its reply.
    if (IsPrivateChannelOpen()) RequestSyncPrivateChannel();
}

void ChatController::OnReceiveChatInit(const Response<MessageID::ChatInit>& reply) {
    if (!reply) return EngineLog::Error("初始化聊天功能失败"); // the chat's window tries again
    model_->MaxWorldChannelNumber = reply->MaxWorldChannelId;
    UpdateWithWorldChannel(reply->WorldChannel.OrEmpty());
    // Set after the channel's data is in place, so whoever sees it as true finds a number and key
    // from the server.
    model_->InitSuccess = true;
    refresh_.Request();
    unreadChanged_.Request();
}

void ChatController::UpdateWithWorldChannel(const protocol::ChatChannel& channel) {
    model_->CurWorldChannelNumber = channel.Id;
    model_->CurWorldChannelKey = channel.Key;
    // Profiles belong to the channel being entered, so the old ones go. Messages already listed
    // keep theirs through their own references. The time set below restarts the interval after
    // which OnReceiveChatMsg refreshes profiles.
    model_->CurWorldChannelPlayerInfos.clear();
    for (const protocol::PlayerInfo& player : channel.Players) TryAddPlayerInfo(player);
    model_->LastTimeRefreshPlayerInfo = CurrentTime();
}

void ChatController::RequestSwitchWorldChannel(int32_t channel, Action onSwitched) {
    model_->OnSwitchWorldChannel.Add(std::move(onSwitched));
    // While a switch is under way no second request goes out; the callback added above waits for
    // the pending reply.
    if (requests_.IsInFlight(MessageID::ChatSwitchChannel)) return;
    requests_.Ask<MessageID::ChatSwitchChannel>(
        {.Id = channel}, [this](const auto& reply) { OnReceiveSwtichWorldChannel(reply); }, Unmasked);
}

void ChatController::OnReceiveSwtichWorldChannel(const Response<MessageID::ChatSwitchChannel>& reply) {
    if (!reply) return MessageBoxView::ShowTips(MessageType::TargetWorldChannelPlayerFull);
    UpdateWithWorldChannel(reply->Channel.OrEmpty());
    const auto welcome =
        config::DataTableManager::Instance().ConfigData()->GetMessageByType(MessageType::EnterChatWorldChannel);
    // Must follow the update above, because the text names the new channel's number.
    if (welcome) AddWorldChat(CreateSystemChatMsg(LocalizedFormatStr(welcome->Content, model_->CurWorldChannelNumber)));
    model_->OnSwitchWorldChannel.Run();
    // Without this, a message whose number was already seen in the former channel would be dropped
    // as a duplicate in OnReceiveChatMsg.
    model_->MsgUIDSet.clear();
}

// --- messages

Ref<ChatMsg> ChatController::CreateMsg(ChatMsgType type, std::string content) const {
    // The common start of system, received and own world messages: marked as sent and stamped with
    // the present time, which CreateChatMsg replaces by the message's own.
    const Ref<ChatMsg> msg = Make<ChatMsg>();
    msg->Type = type;
    msg->SendSuccess = true;
    msg->SendTime = CurrentTime();
    msg->Content = std::move(content);
    return msg;
}

Ref<ChatMsg> ChatController::CreateSystemChatMsg(std::string text) {
    const Ref<ChatMsg> msg = CreateMsg(ChatMsgType::System, std::move(text));
    msg->MsgUID = model_->MsgNumber();
    return msg;
}

// The text is cut to the byte limit at a whole character before its control characters are
// replaced. An unknown sender gets a placeholder profile here, and a lookup is requested.
Ref<ChatMsg> ChatController::CreateChatMsg(const protocol::ChatMsg& message) {
    const Ref<ChatMsg> msg = CreateMsg(message.IsPrivate ? ChatMsgType::PrivateChat : ChatMsgType::World,
                                       WithoutBreaks(GetCnEnSubstring(message.Content, LongestReceived)));
    msg->MsgUID = message.ServerNo;
    msg->SendTime = message.Time;
    msg->IsNew = true;
    msg->IsSelf = message.Sender == PlayerController::Instance().PlayerID;
    msg->PlayerInfo = TryGetPlayerBaseInfo(message.Sender);
    return msg;
}

void ChatController::OnReceiveChatMsg(const protocol::PushChatS2C& push) {
    // Profiles that come with the push are stored first, so that creating the messages finds them
    // and needs no lookup for these senders.
    for (const protocol::PlayerInfo& player : push.Players) TryAddPlayerInfo(player);
    const int64_t age = CurrentTime() - model_->LastTimeRefreshPlayerInfo;
    if (age > ARPGBasicConfig::Instance().ChatRefreshPlayerInfoInterval) RequestRefreshWorldChannelPlayerInfo();
    // Private messages are dropped if this row is missing or if they are older than SaveTime: with
    // 100 seconds, one sent 101 seconds ago is dropped and one sent 100 seconds ago is kept.
    const auto settings = PrivateChannelDefine();
    // The whole push is handled in one transaction of the store, not in one per message.
    model_->ChatSqlManagerBase->InTransaction([&] {
        for (const protocol::ChatMsg& message : push.Msgs) {
            if (FriendsController::Instance().IsInBlacklist(message.Sender)) continue;
            if (!message.IsPrivate) {
                // The insert fails for a number already in the set, so a world message that is
                // pushed twice is listed once.
                if (model_->MsgUIDSet.insert(message.ServerNo).second) AddWorldChat(CreateChatMsg(message));
            } else if (settings && CurrentTime() - message.Time <= settings->SaveTime) {
                AddPrivateChat(message.Sender, {CreateChatMsg(message)});
            }
        }
    });
    refresh_.Request();
}

// --- the world channel

void ChatController::AddWorldChat(const Ref<ChatMsg>& msg) {
    ChatMsgQueue& queue = *model_->WorldMsgQueue;
    queue.Enqueue(msg);
    // worldUnread_ must match the number of queued messages with IsNew set. It rises as a new
    // message enters and falls when one is read or pushed out unread. With MsgNum 50, the 51st
    // message removes the oldest, and the count drops if that one was still new.
    if (msg->IsNew) worldUnread_++;
    if (const auto settings = WorldChannelDefine(); settings && queue.Count() > settings->MsgNum)
        if (queue.Dequeue()->IsNew) worldUnread_--;
}

// No reply is awaited: the message is listed and onSent runs within this call. The interval isn't
// checked here, so callers ask CanCastWorldMsgByInterval first; the time stored below starts the
// next wait.
void ChatController::RequestCastWorldMsg(const std::string& content, Action onSent) {
    network::NetManager::Send<MessageID::ChatSend>(
        {.Key = model_->CurWorldChannelKey, .ChannelId = model_->CurWorldChannelNumber, .Content = content});
    const Ref<ChatMsg> msg = CreateMsg(ChatMsgType::World, content); // the server doesn't send it back
    msg->IsSelf = true;
    msg->PlayerInfo = CharacterController::Instance().GetPlayerUserInfo();
    AddWorldChat(msg);
    model_->LastTimeSendWorldChatMsg = CurrentTime();
    if (onSent) onSent();
}

float ChatController::CastWorldMsgInterval() const {
    return SecondsLeft(model_->LastTimeSendWorldChatMsg, WorldChannelDefine());
}

float ChatController::CastPrivateMsgInterval() const {
    return SecondsLeft(model_->LastTimeSendPrivateChatMsg, PrivateChannelDefine());
}

void ChatController::ReadWorldChatMsg(ChatMsg& msg) {
    // The exchange makes a second read of the same message harmless to the count.
    if (std::exchange(msg.IsNew, false)) worldUnread_--;
}

void ChatController::ReadAllWorldChannelMsg() {
    for (const Ref<ChatMsg>& msg : GetWorldChannelMsg()) msg->IsNew = false;
    worldUnread_ = 0;
}

// --- profiles

void ChatController::TryAddPlayerInfo(const protocol::PlayerInfo& player) {
    // Replaces the profile object even if the player is known. Messages that hold the former
    // object don't see the change until OnReceivePlayerBaseInfo points them to the new one.
    model_->CurWorldChannelPlayerInfos[player.Id] = ToUserBaseInfo(player);
}

// Whatever the map already holds, placeholders included, is returned at once; no request is made
// and onReceived isn't kept. Otherwise the profile of a recent conversation or a bare one with the
// UID fills the entry until the lookup is answered.
Ref<UserBaseInfo> ChatController::TryGetPlayerBaseInfo(int64_t uid, Action onReceived) {
    Ref<UserBaseInfo>& known = model_->CurWorldChannelPlayerInfos[uid];
    if (known) return known;
    if (const auto chat = GetRecentChatDataByPlayerUID(uid)) {
        known = chat->PlayerInfo;
    } else {
        known = Make<UserBaseInfo>();
        known->UID = uid;
        known->HeadID = 1;
    }
    // Keeps its own reference, since known points into the map, whose entries can be replaced or
    // cleared.
    const Ref<UserBaseInfo> placeholder = known;
    RequestUpdatePlayerInfo({uid}, std::move(onReceived));
    return placeholder;
}

void ChatController::RequestUpdatePlayerInfo(const std::vector<int64_t>& uids, Action onReceived) {
    model_->OnReceivePlayerInfo.Add(std::move(onReceived));
    std::vector<int64_t>& asked = model_->NeedUpdatePlayerInfoUIDs;
    // Merges the request into those waiting for the batch: 7 and 9 waiting, 9 and 12 asked, gives
    // 7, 9, 12. One lookup then serves several callers.
    for (const int64_t uid : uids)
        if (std::ranges::find(asked, uid) == asked.end()) asked.push_back(uid);
    if (!asked.empty()) lookups_.Request();
}

// The waiting list is emptied as it is sent, so players asked for after that go into the next
// request.
void ChatController::SendPlayerInfoRequest() {
    // Without a mask, since others may speak in the middle of a fight.
    requests_.Ask<MessageID::FindPlayers>({.Ids = std::exchange(model_->NeedUpdatePlayerInfoUIDs, {})},
                                          [this](const auto& reply) { OnReceivePlayerBaseInfo(reply); },
                                          {.guard = RequestGuard::None, .useMask = false, .timeoutSeconds = 0});
}

void ChatController::OnReceivePlayerBaseInfo(const Response<MessageID::FindPlayers>& reply) {
    // Reset on failure too, or one lost reply would block later refreshes.
    isRefreshingPlayers_ = false;
    if (!reply) return model_->OnReceivePlayerInfo.Clear();
    for (const protocol::PlayerInfo& player : reply->Players) TryAddPlayerInfo(player);
    // Stored profiles are new objects, so the listed messages must be pointed to them. Own
    // messages keep the profile from CharacterController. Looking up with find avoids inserting
    // empty entries for players who are no longer in the map.
    for (const Ref<ChatMsg>& msg : GetWorldChannelMsg()) { // some senders weren't known yet
        if (msg->IsSelf || !msg->PlayerInfo) continue;
        const auto known = model_->CurWorldChannelPlayerInfos.find(msg->PlayerInfo->UID);
        if (known != model_->CurWorldChannelPlayerInfos.end()) msg->PlayerInfo = known->second;
    }
    model_->OnReceivePlayerInfo.Run();
}

void ChatController::RequestRefreshWorldChannelPlayerInfo() {
    if (std::exchange(isRefreshingPlayers_, true)) return;
    std::vector<int64_t> uids;
    for (const auto& [uid, player] : model_->CurWorldChannelPlayerInfos) uids.push_back(uid);
    // Covers placeholders as well as known players. The time is stored by the callback, which a
    // failed reply discards, so after a failure a later push can ask again.
    RequestUpdatePlayerInfo(uids, Bind(this, [this] { model_->LastTimeRefreshPlayerInfo = CurrentTime(); }));
}

// --- texts

std::string ChatController::GetCnEnSubstring(std::string_view text, int32_t mostBytes) {
    // TakeLetter removes one character from rest, so the difference in size is the number of bytes
    // used so far. For "a中b", with 1, 3 and 1 bytes, a limit of 3 returns "a" and a limit of 4
    // returns "a中".
    std::string_view rest = text;
    size_t length = 0;
    while (!rest.empty()) {
        TakeLetter(rest);
        // A negative limit counts as 0 and gives an empty text; cast directly to size_t it would
        // become huge and let the whole text through.
        if (text.size() - rest.size() > static_cast<size_t>(std::max(mostBytes, 0))) break;
        length = text.size() - rest.size();
    }
    return std::string(text.substr(0, length));
}

} // namespace client
