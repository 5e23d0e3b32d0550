/*
 * Routes calls to up to two sessions, one with the gateway and one with the battle server, and
 * passes the game session's notices to the registered listeners. A call becomes a MsgRecord that
 * is handed to its session; if there is none, it is refused with Code::Fail, or just logged in the
 * case of Send. Both sessions are replaced in the same order: the member is emptied, the old
 * session stopped, the new one stored and then started.
 */
#include "network/NetManager.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/TypeName.h"
#include "network/BattleSession.h"
#include "network/GameSession.h"
#include "network/MsgEventHandler.h"
#include "network/NetworkEvents.h"
#include "network/RepeatedCalls.h"
#include "network/ServerEntry.h"
#include "platform/loop/Loop.h"

#include <algorithm>
#include <utility>

namespace network {

using base::Bind;
using base::EngineLog;
using base::Format;
using base::Logger;
using protocol::AnyMessage;
using protocol::Code;
using protocol::MessageID;

namespace {

int32_t TimeoutOf(MessageID id, const CallOptions& options) {
    const protocol::ExchangeInfo* exchange = protocol::MsgRegister::Find(id);
    // An explicit option wins, even 0, then the registered time-out, then 0. MsgRecord treats 0 as
    // mandatory, so an unregistered id without an option gives a mandatory request.
    return options.timeoutSeconds.value_or(exchange ? exchange->timeoutSeconds : 0);
}

Message Refusal(MessageID id) {
    return {id, Code::Fail, 0, 0, {}};
}

} // namespace

// --- the game's session

void NetManager::Start(const std::string& gameSessionId, base::Action onConnected) {
    GAME_LOG(base::Tag::Network, "NetManager Start");
    NetManager& self = Instance();
    // The member is emptied before Stop runs, so a call made from within it finds no session
    // instead of joining the one that is ending.
    if (const auto before = std::exchange(self.gameSession_, nullptr)) before->Stop();
    RepeatedCalls::Instance().GiveUp();
    self.gameSession_ = std::make_shared<GameSession>(
        ServerEntry::Gateway(), gameSessionId,
        GameSession::Events{
            .GatewayConnected = std::move(onConnected),
            .ConnectionFailed = [] { Instance().Tell(&INetworkListener::OnConnectionFailed); },
            .Paused = [] { Instance().OnSessionPaused(); },
            .KeepHeartbeat = [] { Instance().Tell(&INetworkListener::OnKeepHeartbeat); },
            .Waiting = Bind<&NetManager::OnWaiting>(),
            .WaitingDone = Bind<&NetManager::OnWaitingDone>(),
        });
    self.updating_ = platform::Loop::On(platform::Phase::Update, Bind<&NetManager::Update>(&self));
    self.gameSession_->Start();
}

void NetManager::Stop() {
    GAME_LOG(base::Tag::Network, "NetManager Stop");
    NetManager& self = Instance();
    if (const auto session = std::exchange(self.gameSession_, nullptr)) session->Stop();
    RepeatedCalls::Instance().GiveUp();
    if (const auto session = std::exchange(self.btSession_, nullptr)) session->Stop();
    self.updating_ = {};
    // Told after both sessions are gone, so IsStarted is already false for the listener, and
    // before the list is cleared, or nobody would hear it. Listeners must register again after
    // this.
    self.Tell(&INetworkListener::OnConnectionStop);
    self.listeners_.clear();
}

void NetManager::OnUninitialize() {
    Stop();
}

bool NetManager::IsStarted() {
    return Instance().gameSession_ != nullptr;
}

bool NetManager::IsBusy() {
    return IsStarted() && Instance().gameSession_->IsBusy();
}

void NetManager::Resume() {
    if (const auto session = Instance().gameSession_) session->Resume();
}

std::string NetManager::GetDebugInfo() {
    return IsStarted() ? std::string(base::TypeName<GameSession>()) : "";
}

int32_t NetManager::GameSessionValidTime() {
    return ServerEntry::GameSessionValidTime();
}

void NetManager::Update() {
    // The local copies keep a session alive if its own update clears the member. btSession_ is
    // read after the first update, so a battle session stopped there isn't updated any more.
    if (const auto session = gameSession_) session->Update();
    if (const auto session = btSession_) session->Update();
}

void NetManager::Call(MessageID id, const AnyMessage& request, std::function<void(const Message& reply)> callback,
                      CallOptions options) {
    // The session is looked up when send runs, not when it is made, so a later run uses the
    // session of that moment. Without one the callback gets Fail at once.
    const auto send = [id, request, options](std::function<void(const Message& reply)> onReply) {
        if (const auto session = Instance().gameSession_)
            return session->AddRecord(
                MsgRecord(id, request, std::move(onReply), options.useMask, TimeoutOf(id, options)));
        EngineLog::Warning(Format("Network.Call without game session, msg: {0}", id));
        if (onReply) onReply(Refusal(id));
    };
    if (RepeatedCalls::Covers(id)) return RepeatedCalls::Call(id, send, std::move(callback));
    send(std::move(callback));
}

// Not a coroutine: the record is added during the call, before the caller awaits the task. Without
// a session the source is completed at once, or the await would never end.
base::Task<Message> NetManager::CallAsync(MessageID id, const AnyMessage& request, CallOptions options) {
    const base::TaskSource<Message> answer;
    if (const auto session = Instance().gameSession_) {
        const auto complete = [answer](const Message& reply) { answer.Complete(reply); };
        MsgRecord record(id, request, complete, options.useMask, TimeoutOf(id, options));
        record.IsAwaited = true;
        session->AddRecord(std::move(record));
    } else {
        EngineLog::Error(Format("Network.Call without game session, msg: {0}", id));
        answer.Complete(Refusal(id));
    }
    return answer.GetTask();
}

void NetManager::Send(MessageID id, const AnyMessage& request) {
    if (const auto session = Instance().gameSession_) return session->AddRecord(MsgRecord::NewSend(id, request));
    EngineLog::Error(Format("Network.Send without game session, msg: {0}", id));
}

// --- the battle server

void NetManager::StartBattleConnection(int64_t playerId, uint64_t roomId) {
    NetManager& self = Instance();
    if (const auto before = std::exchange(self.btSession_, nullptr)) before->Stop();
    self.btSession_ = std::make_shared<BattleSession>(ServerEntry::BattleServer(), playerId, roomId);
    // Renews the one subscription that also serves the game session, so that battle updates don't
    // depend on Start.
    self.updating_ = platform::Loop::On(platform::Phase::Update, Bind<&NetManager::Update>(&self));
    self.btSession_->Start();
}

void NetManager::StopBattleConnection() {
    if (const auto session = std::exchange(Instance().btSession_, nullptr)) session->Stop();
    // Raised even if there was no battle session. updating_ stays, because the game session may
    // still need it.
    MsgEventHandler::TriggerEvent(framework::BattleServerEvent::StopConnection);
}

base::Task<Message> NetManager::CallAsyncByBattle(MessageID id, const AnyMessage& request, bool needRsp) {
    const auto session = Instance().btSession_;
    const base::TaskSource<Message> answer;
    if (session) {
        const auto complete = [answer](const Message& reply) { answer.Complete(reply); };
        MsgRecord record(id, request, complete, false, 0);
        record.IsAwaited = true;
        session->AddRecord(std::move(record), needRsp);
    } else {
        EngineLog::Error(Format("战斗会话为空, id: {0}", id));
        answer.Complete(Refusal(id));
    }
    return answer.GetTask();
}

// --- listeners

void NetManager::RegisterListener(INetworkListener* listener) {
    auto& listeners = Instance().listeners_;
    // A second entry would get every notice twice. The list holds plain pointers and only Stop
    // empties it, so a listener must live until then.
    if (std::ranges::find(listeners, listener) == listeners.end())
        listeners.push_back(listener);
    else
        GAME_LOG(base::Tag::Network, "重复注册监听: {0}", base::TypeName(typeid(*listener)));
}

// Iterates over a copy, because listeners may be added or removed during the call.
template <class... Args, class... Given>
void NetManager::Tell(void (INetworkListener::*notice)(Args...), const Given&... args) {
    const auto listeners = listeners_;
    for (INetworkListener* listener : listeners) (listener->*notice)(args...);
}

void NetManager::OnSessionPaused() {
    // The retry acts on the session present when it is called: after a restart that is the new
    // one, and after Stop it does nothing.
    Tell(&INetworkListener::OnPaused, base::Action(Bind<&NetManager::Resume>()));
}
void NetManager::OnWaiting(const std::string& key) {
    Instance().Tell(&INetworkListener::OnWaiting, key);
}
void NetManager::OnWaitingDone(const std::string& key) {
    Instance().Tell(&INetworkListener::OnWaitingDone, key);
}

} // namespace network
