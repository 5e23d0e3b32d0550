// The private conversations of the ChatController.
#include "base/EngineLog.h"
#include "client/features/social/chat/ChatController.h"
#include "client/features/social/chat/ChatEvents.h"
#include "client/features/social/chat/views/ChatMainView.h"
#include "config/DataTableManager.h"
#include "config/records/ChatSetDefine.h"
#include "config/records/MessageDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/time/Waits.h"

#include <algorithm>

namespace client {

using protocol::MessageID;

namespace {

bool IsUnread(const Ref<ChatMsg>& msg) {
    return msg->IsNew;
}
int32_t CountUnread(const ChatMessages& messages) {
    return static_cast<int32_t>(std::ranges::count_if(messages, &IsUnread));
}

} // namespace

// --- the list of conversations

void ChatController::LoadRecentChats() {
    // Each conversation takes its queue from PrivateChatMsgDic, so ChatModel::InitModel must have
    // loaded the messages first. A partner without an entry there gets an empty queue.
    recent_.InnerList = model_->ChatSqlManagerBase->LoadAllRecentChat(model_->PrivateChatMsgDic);
    recent_.Sort();
    // Without settings there is no limit. The sorted list has the least important conversation
    // first, so deleting from the front drops those. At least one stays, as a ContactNum of 0
    // counts as 1 here.
    const auto settings = PrivateChannelDefine();
    while (settings && recent_.Count() > std::max(settings->ContactNum, 1)) DeletePrivateChat(*recent_[0]);
    // The counts aren't stored. They are taken afresh from the IsNew of each loaded message, which
    // also removes the entries of partners no longer listed.
    model_->PrivateChannelUnReadMsgCount.clear();
    for (const auto& chat : RecentChats())
        model_->PrivateChannelUnReadMsgCount[chat->PlayerUID] = CountUnread(chat->RecentMsg->InnerList);
    // The list now holds new objects, so the open conversation is looked up again by its partner.
    // It becomes null if the limit has just dropped it.
    if (current_) current_ = GetRecentChatDataByPlayerUID(current_->PlayerUID).Get(); // it may be on the screen
}

Maybe<RecentChatData> ChatController::GetRecentChatDataByPlayerUID(int64_t partner) const {
    for (const auto& chat : RecentChats())
        if (chat->PlayerUID == partner) return chat.Get();
    return nullptr;
}

void ChatController::UpdateRecentChatData(int64_t partner, int64_t time) {
    model_->ChatSqlManagerBase->UpdateRecentChat(partner, time);
}

// Makes sure that the partner has a queue and a place in the list. A partner already listed only
// gets the current time and is sorted anew; player and isNew then go unused, and this time isn't
// written to the store.
void ChatController::CreatePrivateChat(int64_t partner, Ref<UserBaseInfo> player, bool isNew) {
    Ref<ChatMsgQueue>& queue = model_->PrivateChatMsgDic[partner];
    if (!queue) queue = Make<ChatMsgQueue>();
    if (const auto chat = GetRecentChatDataByPlayerUID(partner)) {
        chat->LastTimeEdit = CurrentTime();
        return SortRecentChatData();
    }
    // Makes room before the insert: with a ContactNum of 50 and 50 conversations, one goes and the
    // new one is the 50th again. The test for an empty list ends the loop when the limit is 0, so
    // the new conversation still gets in.
    const auto settings = PrivateChannelDefine();
    while (settings && recent_.Count() > 0 && recent_.Count() >= settings->ContactNum) DeletePrivateChat(*recent_[0]);
    const auto chat = Make<RecentChatData>(partner, std::move(player), queue, isNew);
    model_->ChatSqlManagerBase->InsertNewRecentChat(*chat, chat->LastTimeEdit);
    recent_.InnerList.push_back(chat);
}

// Takes the conversation off the list and out of recent_chat, but leaves its messages in
// PrivateChatMsgDic and private_msg. CreatePrivateChat picks them up again if the partner returns.
void ChatController::DeletePrivateChat(const RecentChatData& chat) {
    // The id is read before the erase, which may release the last reference to chat. The erase
    // itself only compares addresses.
    model_->ChatSqlManagerBase->DeleteRecentChat(chat.PlayerUID);
    std::erase_if(recent_.InnerList, [&chat](const auto& one) { return one.Get() == &chat; });
    refresh_.Request();
    unreadChanged_.Request();
}

// The conversation must exist before SetCurChatGuy looks it up. Its messages are marked as read
// there, before the view opens.
void ChatController::EnterPrivateChat(int64_t partner, Ref<UserBaseInfo> player) {
    CreatePrivateChat(partner, std::move(player), false);
    SetCurChatGuy(GetRecentChatDataByPlayerUID(partner).Get());
    ChatMainView::Show(PrivateChatType::Chat);
    SendCmd(UICMD::StartPrivateChat);
}

void ChatController::SetCurChatGuy(RecentChatData* chat) {
    current_ = chat;
    if (chat) ReadPrivateChatAllMsgByPlayerID(chat->PlayerUID);
}

// --- messages

void ChatController::AddPrivateChat(int64_t partner, ChatMessages messages) {
    // Only messages that the store accepts go on. InsertNewMsg refuses one it already has, so a
    // repeated message neither raises the unread count nor appears twice.
    PrivateMsgSqlManagerBase& store = *model_->ChatSqlManagerBase;
    store.InTransaction([&] {
        std::erase_if(messages, [&](const Ref<ChatMsg>& msg) { return !store.InsertNewMsg(partner, msg); });
        if (messages.empty()) return;
        // The partner needs a queue from here on, and CreatePrivateChat makes a missing one. The
        // unread messages are counted before Enqueue takes the list over.
        if (!ContainsRecentChat(partner)) CreatePrivateChat(partner, TryGetPlayerBaseInfo(partner), false);
        model_->PrivateChannelUnReadMsgCount[partner] += CountUnread(messages);
        model_->PrivateChatMsgDic[partner]->Enqueue(std::move(messages));
        refresh_.Request();
        unreadChanged_.Request();
    });
}

void ChatController::RequestSyncPrivateChannel() {
    const auto apply = [this](const auto& reply) {
        // Without a reply the sync stays open, and the next one asks from the same time again.
        // EndSync comes last, so that the start time isn't given up before the messages have been
        // handed to the store.
        if (!reply) return;
        OnReceiveSyncPrivate(*reply);
        model_->ChatSqlManagerBase->EndSync();
    };
    requests_.Ask<MessageID::ChatSyncPrivate>({.LatestMsgTime = model_->ChatSqlManagerBase->BeginSync()}, apply,
                                              {.useMask = false, .timeoutSeconds = 5});
}

void ChatController::OnReceiveSyncPrivate(const protocol::ChatSyncPrivateS2C& reply) {
    // Grouping by sender lets each conversation take its messages in one go, however many there
    // are.
    OrderedMap<int64_t, ChatMessages> bySender;
    for (const protocol::ChatMsg& message : reply.PrivateInbox)
        if (message.IsPrivate) bySender[message.Sender].push_back(CreateChatMsg(message));
    // The InTransaction inside each AddPrivateChat joins this one, so the whole reply is saved
    // together.
    model_->ChatSqlManagerBase->InTransaction([&] {
        for (auto& [sender, messages] : bySender) AddPrivateChat(sender, std::move(messages));
    });
}

void ChatController::RequestSendPrivateMsg(int64_t target, const std::string& content, Action onSent) {
    // The queue, SendingMsg and the callback of the request share this one object, so a later
    // change of its state shows in the conversation.
    const Ref<ChatMsg> msg = CreateMsg(ChatMsgType::PrivateChat, content);
    msg->IsSelf = true;
    msg->SendSuccess = false; // until the server confirms it
    // MsgNumber ascends but doesn't look at the store, so a number already taken there is
    // exchanged for the next free one.
    msg->MsgUID = model_->ChatSqlManagerBase->FreeMsgUID(model_->MsgNumber());
    msg->PlayerInfo = TryGetPlayerBaseInfo(target);
    const protocol::ChatPrivateC2S request{.No = msg->MsgUID,
                                           .Receiver = target,
                                           .Content = content,
                                           .LatestMsgTime = model_->ChatSqlManagerBase->GetLatestPrivateMsgTime()};
    AddPrivateChat(target, {msg});
    model_->LastTimeSendPrivateChatMsg = CurrentTime();
    requests_.Run(SendingMsg(msg));
    requests_.Ask<MessageID::ChatPrivate>(
        request, [this, target, msg](const auto& reply) { OnReceiveSendPrivateMsg(target, *msg, reply); },
        {.guard = RequestGuard::None, .useMask = false, .timeoutSeconds = 5});
    // Runs once the request has been issued, not when the server answers, and so also for a
    // message that fails later.
    if (onSent) onSent();
}

// Holds its own reference, which keeps the message alive during the wait. An answer within the
// second has already set Success or Failure, and the check keeps that from being overwritten.
Task<> ChatController::SendingMsg(Ref<ChatMsg> msg) {
    co_await Seconds(1, TimeKind::Unscaled);
    if (msg->State != ChatMsgSendState::Sending) co_return;
    msg->State = ChatMsgSendState::Waiting;
    refresh_.Request();
}

// A missing answer and a blocked message both end as Failure. The blocked one also puts a notice
// into the same conversation, through AddPrivateChat like any other message.
void ChatController::OnReceiveSendPrivateMsg(int64_t target, ChatMsg& msg,
                                             const Response<MessageID::ChatPrivate>& reply) {
    if (!reply) EngineLog::Error("发送私聊消息失败");
    msg.SendSuccess = reply && !reply->IsBlocked;
    msg.State = msg.SendSuccess ? ChatMsgSendState::Success : ChatMsgSendState::Failure;
    model_->ChatSqlManagerBase->UpdateMsgSendState(msg, msg.SendSuccess);
    if (reply && reply->IsBlocked) {
        const auto blocked =
            config::DataTableManager::Instance().ConfigData()->GetMessageByType(config::MessageType::InTargetBlacklist);
        AddPrivateChat(target, {CreateSystemChatMsg(blocked ? LocalizedStr(blocked->Content) : std::string())});
    }
    refresh_.Request();
}

// --- what was read

void ChatController::ReadPrivateChatMsg(int64_t partner, ChatMsg& msg) {
    // A message that was read before stops here, so it lowers the count only once.
    if (!std::exchange(msg.IsNew, false)) return;
    model_->ChatSqlManagerBase->UpdateMsgReadState(partner, msg);
    int32_t& unread = model_->PrivateChannelUnReadMsgCount[partner];
    unread = std::max(unread - 1, 0);
    // With two unread messages the first read leaves 1 and returns. The second reaches 0, and only
    // then is the change announced and the list sorted, as unread messages are part of a
    // conversation's rank.
    if (unread > 0) return;
    unreadChanged_.Request();
    SortRecentChatData();
}

void ChatController::ReadPrivateChatAllMsgByPlayerID(int64_t partner) {
    const Ref<ChatMsgQueue> queue = model_->PrivateChatMsgDic[partner];
    // With nothing unread, neither the store nor the order of the list needs a change.
    if (!queue || std::ranges::none_of(queue->InnerList, &IsUnread)) return;
    for (const Ref<ChatMsg>& msg : queue->InnerList) msg->IsNew = false;
    model_->ChatSqlManagerBase->UpdateAllMsgReadState(partner, false);
    model_->PrivateChannelUnReadMsgCount[partner] = 0;
    unreadChanged_.Request();
    SortRecentChatData();
}

bool ChatController::PrivateChannelHasUnreadMsg() const {
    // Asks the queues, where HasUnreadMsg looks at the latest message, and not the counters used
    // below.
    return std::ranges::any_of(RecentChats(), [](const auto& chat) { return chat->RecentMsg->HasUnreadMsg(); });
}

int32_t ChatController::PrivateChannelUnreadMsgCount() const {
    int32_t count = 0;
    for (const auto& chat : RecentChats()) count += GetPrivateChannelUnReadMsgCountByPlayerID(chat->PlayerUID);
    return count;
}

int32_t ChatController::GetPrivateChannelUnReadMsgCountByPlayerID(int64_t partner) const {
    // A lookup with find adds no entry for an unknown partner, who counts as 0.
    const auto found = model_->PrivateChannelUnReadMsgCount.find(partner);
    return found == model_->PrivateChannelUnReadMsgCount.end() ? 0 : found->second;
}

int32_t ChatController::GetPrivateChannelUnReadMsgCountExcludePlayerID(int64_t partner) const {
    int32_t count = 0;
    for (const auto& chat : RecentChats())
        if (chat->PlayerUID != partner) count += GetPrivateChannelUnReadMsgCountByPlayerID(chat->PlayerUID);
    return count;
}

// --- the partners' profiles

void ChatController::CallUpdateRecentChatData(Action onUpdated) {
    // The callback has to be in place before the request, because with no conversations there is
    // nobody to ask about and it runs at once.
    model_->OnUpdatedRecentChatData.Add(std::move(onUpdated));
    std::vector<int64_t> uids;
    for (const auto& chat : RecentChats()) uids.push_back(chat->PlayerUID);
    if (uids.empty()) return ReceiveUpdateRecentChatData();
    RequestUpdatePlayerInfo(uids, Bind<&ChatController::ReceiveUpdateRecentChatData>(this));
}

void ChatController::ReceiveUpdateRecentChatData() {
    // The new profiles are put in place before the callbacks run, so these already see them.
    for (const auto& chat : RecentChats()) chat->PlayerInfo = TryGetPlayerBaseInfo(chat->PlayerUID);
    model_->OnUpdatedRecentChatData.Run();
}

} // namespace client
