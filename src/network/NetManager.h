// The entry point of all server calls. A request is typed by its id and always completed exactly once, even if it is
// rejected, times out or the session ends.
//
//   const auto reply = co_await NetManager::CallAsync<MessageID::UpgradeHero>({.Id = 3, .Num = 10});
//   if (!reply) co_return ShowRefusal(reply.Code);
//   hero.Level = reply->Lv;
//
//   NetManager::Call<MessageID::UpgradeHero>({.Id = 3}, scope_.Guard([this](const auto& reply) { ... }));
//   NetManager::Send<MessageID::ChatSend>({.Content = text});                    no reply expected
//
// By default a waiting mask blocks input while a request is pending.
//
// Before a session exists, servers are called over HTTP:
//
//   const HttpRsp rsp = co_await NetManager::PostMessage(ServerEntry::LoginUrl(), login, {.timeoutSeconds = 10});
//   if (!rsp) co_return ShowFailure(rsp.ErrorCode);
//   const auto reply = protocol::Decode<protocol::LoginS2C>(rsp.RspContent);
//
// Session events are raised on the event dispatcher: NetEventDef, BattleServerEvent, LaunchEventDef, and
// EventDef::OnConnectPingChange.
#pragma once

#include "base/Delegate.h"
#include "base/Files.h"
#include "base/Subscription.h"
#include "base/Task.h"
#include "engine/core/Singleton.h"
#include "network/Http.h"
#include "network/Reply.h"
#include "protocol/Exchanges.h"
#include "protocol/Request.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace network {

class BattleSession;
class GameSession;

// The network's notifications to the player's session.
class INetworkListener {
public:
    virtual ~INetworkListener() = default;
    virtual void OnConnectionFailed() = 0;              // the gateway refused the session
    virtual void OnConnectionStop() = 0;                // the network stopped; no mask is needed any more
    virtual void OnKeepHeartbeat() = 0;                 // send a heartbeat
    virtual void OnPaused(base::Action retryCall) = 0;  // ask the player; retryCall resumes
    virtual void OnWaiting(const std::string& key) = 0; // show a mask for the key
    virtual void OnWaitingDone(const std::string& key) = 0;
};

struct CallOptions {
    bool useMask = true;
    // nullopt: the message's default time-out. 0: the request is mandatory.
    std::optional<int32_t> timeoutSeconds = {};
};

class NetManager final : public engine::Singleton<NetManager, engine::InClient> {
public:
    template <protocol::MessageID Id>
    using RequestOf = typename protocol::Exchange<Id>::Request;
    template <protocol::MessageID Id>
    using ReplyOf = Reply<typename protocol::Exchange<Id>::Reply>;
    template <protocol::MessageID Id>
    using CallbackOf = std::function<void(const ReplyOf<Id>& reply)>;

    // --- the game's session

    // Ends any existing session first.
    static void Start(const std::string& gameSessionId, base::Action onConnected);
    static void Stop();
    static bool IsStarted();
    // Whether the session is connecting or waits for a reply.
    static bool IsBusy();
    static void Resume();
    // Returns the session's name; empty if there is none.
    static std::string GetDebugInfo();
    static int32_t GameSessionValidTime(); // seconds
    // The listener stays registered until the network stops.
    static void RegisterListener(INetworkListener* listener);

    // A request without a callback is still resent until it is answered.
    template <protocol::MessageID Id>
    static void Call(const RequestOf<Id>& request, CallbackOf<Id> callback, CallOptions options = {}) {
        const auto answer = [callback = std::move(callback)](const Message& reply) {
            if (callback) callback(ReplyOf<Id>(reply));
        };
        Call(Id, Wrap(request), answer, options);
    }
    template <protocol::MessageID Id>
    static base::Task<ReplyOf<Id>> CallAsync(const RequestOf<Id>& request = {}, CallOptions options = {}) {
        return Typed<ReplyOf<Id>>(CallAsync(Id, Wrap(request), options));
    }
    template <protocol::MessageID Id>
    static void Send(const RequestOf<Id>& request = {}) {
        Send(Id, Wrap(request));
    }

    // For a request whose type is only known at run time.
    static void Call(protocol::MessageID id, const protocol::AnyMessage& request,
                     std::function<void(const Message& reply)> callback, CallOptions options = {});
    static base::Task<Message> CallAsync(protocol::MessageID id, const protocol::AnyMessage& request,
                                         CallOptions options = {});
    static void Send(protocol::MessageID id, const protocol::AnyMessage& request);

    // --- the session with the battle server, during a multi-player run

    static void StartBattleConnection(int64_t playerId, uint64_t roomId);
    static void StopBattleConnection();
    template <protocol::MessageID Id>
    static base::Task<ReplyOf<Id>> CallAsyncByBattle(const RequestOf<Id>& request = {}, bool needRsp = true) {
        return Typed<ReplyOf<Id>>(CallAsyncByBattle(Id, Wrap(request), needRsp));
    }

    // --- over HTTP

    static base::Task<HttpRsp> PostMessage(const std::string& uri, const protocol::AnyMessage& message,
                                           HttpOptions options = {});
    static base::Task<HttpRsp> PostJsonMessage(const std::string& uri, const HttpForm& form, HttpOptions options = {});
    static base::Task<HttpRsp> PutFile(const std::string& uri, std::string content, bool showMask = false);
    static base::Task<HttpRsp> GetMessage(const std::string& uri, bool showMask = false);
    static base::Task<HttpRsp> Get(const std::string& uri); // longer time-out
    // Reads the body for PutFile; nullopt if the file is missing.
    static std::optional<std::string> ReadFile(const std::string& fileName) { return base::ReadFile(fileName); }

    // --- waiting masks for other operations

    static void OnWaiting(const std::string& key);
    static void OnWaitingDone(const std::string& key);

private:
    friend class engine::Singleton<NetManager, engine::InClient>;

    template <class M>
    static protocol::AnyMessage Wrap(const M& request) {
        if constexpr (std::is_same_v<M, protocol::NoMessage>)
            return {};
        else
            return protocol::AnyMessage(request);
    }
    template <class R>
    static base::Task<R> Typed(base::Task<Message> call) {
        co_return R(co_await call);
    }
    static base::Task<Message> CallAsyncByBattle(protocol::MessageID id, const protocol::AnyMessage& request,
                                                 bool needRsp);

    void OnUninitialize() override;
    void Update();
    template <class... Args, class... Given>
    void Tell(void (INetworkListener::*notice)(Args...), const Given&... args);
    void OnSessionPaused();

    // Shared, because a session may be stopped during its own update.
    std::shared_ptr<GameSession> gameSession_;
    std::shared_ptr<BattleSession> btSession_;
    std::vector<INetworkListener*> listeners_;
    base::Subscription updating_;
};

} // namespace network
