// World channels and private messages. Simulated neighbours reply, and also post in the world channels.
#include "sandbox/rules/Chat.h"

#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/Commands.h"
#include "sandbox/Gateway.h"
#include "sandbox/Loop.h"
#include "sandbox/Players.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Neighbours.h"
#include "sandbox/rules/Social.h"
#include "sandbox/rules/Unlocks.h"

#include "config/records/ChatSetDefine.h"

#include <algorithm>

namespace sandbox {

namespace {

constexpr size_t LongestMessage = 1000; // bytes
constexpr size_t MostKept = 200;        // private messages per player
// The pause between two rounds of KeepTalking, each with one remark per world channel.
constexpr std::chrono::seconds BetweenRemarks{25};

// At least 1, even without a table row, because ChatInit puts players into channel 1.
int32_t ChannelCount() {
    const auto world = Tables().GetChatSetByID(1);
    return world ? std::max(1, world->ChannelNum) : 1;
}

// The key follows from the id alone, such as "world 3" for 3. ChatSend compares it with the one in
// the request.
ChatChannel ChannelOf(int32_t id) {
    return {.Id = id, .Key = "world " + std::to_string(id)};
}

// Message ids are unique across all senders, because clients identify messages by them.
int64_t NextMessage() {
    static int64_t last = 0;
    // Close to the time in milliseconds, but always rising: if the last id is 5000 and the clock
    // still says 5000, the next is 5001. This also holds if the clock is set back.
    return last = std::max(last + 1, Clock::Milliseconds());
}

bool IsSayable(const std::string& content) {
    return !content.empty() && content.size() <= LongestMessage;
}

// Takes a new message id at each call, so call it once per message and not once per listener. The
// list holds exactly one message, which callers reach with front().
PushChatS2C Remark(Account& speaker, const std::string& content) {
    return {
        .Msgs = {{.ServerNo = NextMessage(), .Sender = speaker.PlayerId, .Time = Clock::Seconds(), .Content = content}},
        .Players = {ProfileOf(speaker)}};
}

// Sends a message to the other players in the channel.
void Say(Account& speaker, int32_t channel, const Saying& saying) {
    // Built once without text, so that all listeners get the same message id. Only the content is
    // filled in for each of them.
    PushChatS2C push = Remark(speaker, {});
    for (const int64_t id : Players::Instance().All()) {
        if (id == speaker.PlayerId || !Commands::gateway->IsInSession(id)) continue;
        Account& listener = *Players::Instance().Find(id);
        if (listener.Get<ChatChannel>().Id != channel) continue;
        push.Msgs.front().Content = saying.For(listener);
        listener.Push<MessageID::PushChat>(push);
    }
}

Account& Neighbour() {
    return *Players::Instance().Find(SomeNeighbour());
}

// The message is kept in the listener's inbox even if it is pushed right away, and ChatSyncPrivate
// serves it from there to those who weren't in session.
void Whisper(Account& speaker, Account& listener, const std::string& content) {
    PushChatS2C push = Remark(speaker, content);
    push.Msgs.front().IsPrivate = true;
    auto& inbox = listener.Change<ChatSyncPrivateS2C>().PrivateInbox;
    inbox.push_back(push.Msgs.front());
    // Removing one is enough, because each call adds just one; the oldest is at the front.
    if (inbox.size() > MostKept) inbox.erase(inbox.begin());
    if (Commands::gateway->IsInSession(listener.PlayerId)) listener.Push<MessageID::PushChat>(push);
}

// Clients don't show messages of blocked players, so somebody else speaks.
void Greet(Account& listener) {
    // The limit ends the search for a player who has blocked all neighbours. The last one drawn
    // then speaks anyway.
    constexpr int MostTries = 100;
    int64_t speaker = SomeNeighbour();
    for (int tries = 1; HasBlocked(listener, speaker) && tries < MostTries; tries++) speaker = SomeNeighbour();
    listener.Push<MessageID::PushChat>(Remark(*Players::Instance().Find(speaker), Chatter().For(listener)));
}

// Neighbours post at intervals while the server runs.
void KeepTalking() {
    // Each round schedules the next one after it is done, so rounds never overlap. No request is
    // being answered here, so the round calls Deliver itself, after the changes are complete.
    Commands::loop->After(BetweenRemarks, [] {
        Players::Instance().Change([] {
            for (int32_t channel = 1; channel <= ChannelCount(); channel++) Say(Neighbour(), channel, Chatter());
        });
        Commands::gateway->Deliver();
        KeepTalking();
    });
}

} // namespace

// Neighbours may always whisper. For other players, private chat stays closed if its table row is
// missing.
bool MayWhisper(Account& account) {
    const auto whispers = Tables().GetChatSetByID(2);
    return IsNeighbour(account.PlayerId) ||
           (whispers && IsUnlocked(account, whispers->UnlockCondition, whispers->UnlockConditionOperation));
}

ANSWER(UnlockPrivateChat) {
    return MayWhisper(account) ? Code::Success : Code::ParamError;
}

ANSWER(ChatInit) {
    // A static is initialized only once, so the first ChatInit of the process starts the
    // neighbours' talk and later ones don't start a second timer.
    [[maybe_unused]] static const bool isTalking = (KeepTalking(), true);
    reply.MaxWorldChannelId = ChannelCount();
    // Players begin in channel 1 each time, whichever one they had switched to before.
    reply.WorldChannel = account.Change<ChatChannel>() = ChannelOf(1);
    Greet(account);
    return Code::Success;
}

ANSWER(ChatSwitchChannel) {
    if (request.Id < 1 || request.Id > ChannelCount()) return Code::ParamError;
    reply.Channel = account.Change<ChatChannel>() = ChannelOf(request.Id);
    return Code::Success;
}

ANSWER(ChatSend) {
    const ChatChannel& channel = account.Get<ChatChannel>();
    // The key must be that of the player's current channel, so a message meant for one they have
    // left is refused.
    if (!IsSayable(request.Content) || request.Key != channel.Key) return Code::ParamError;
    // Both texts are the same, so listeners read what the player wrote whichever one is picked for
    // them.
    Say(account, channel.Id, {request.Content, request.Content});
    Greet(account);
    return Code::Success;
}

ANSWER(ChatPrivate) {
    Account* receiver = Players::Instance().Find(request.Receiver);
    if (!receiver || receiver == &account || !IsSayable(request.Content)) return Code::ParamError;
    reply.No = request.No;
    // A blocked sender gets a success with this flag set, and the message is neither stored nor
    // pushed.
    reply.IsBlocked = HasBlocked(*receiver, account.PlayerId);
    if (reply.IsBlocked) return Code::Success;
    Whisper(account, *receiver, request.Content);
    if (IsNeighbour(request.Receiver)) Whisper(*receiver, account, Chatter().For(account));
    return Code::Success;
}

// Messages of the last second may be sent twice, because others could have arrived in the same second. Clients have
// deleted those that are too old.
ANSWER(ChatSyncPrivate) {
    const auto whispers = Tables().GetChatSetByID(2);
    // With a SaveTime of 3600 at second 10000, messages up to second 6400 are left out. Without a
    // table row, nothing counts as too old.
    const int64_t deleted = whispers ? Clock::Seconds() - whispers->SaveTime : 0;
    for (const ChatMsg& message : account.Get<ChatSyncPrivateS2C>().PrivateInbox)
        if (message.Time >= request.LatestMsgTime && message.Time > deleted) reply.PrivateInbox.push_back(message);
    return Code::Success;
}

COMMAND(block, "PLAYER OTHER   makes a player block another one") {
    Account& account = PlayerIn(arguments);
    // PlayerIn takes the next argument at each call, so the player who blocks must be read first,
    // in a statement of its own.
    account.Change<GetFriendInfoS2C>().Blacks.push_back({.Id = PlayerIn(arguments).PlayerId});
    return "";
}

} // namespace sandbox
