/*
 * Connects to a server on a detached thread and hands the finished socket to a Connection on the
 * main thread. Update drives this: it runs the connection, starts an attempt when one is wanted
 * and due, and collects the result. startTime_ is the switch: Start and a dropped connection set
 * it, Stop and a success clear it. The two threads share nothing but an Attempt, so an abandoned
 * one can end by itself.
 */
#include "network/ConnManager.h"

#include "base/Logger.h"
#include "framework/event/EventDispatcher.h"
#include "network/Define.h"
#include "network/NetworkEvents.h"
#include "protocol/Packet.h"

#include <atomic>
#include <exception>
#include <mutex>
#include <thread>

namespace network {

using base::Logger;
using framework::EventDispatcher;
using platform::Device;
using platform::Reachability;
namespace LaunchEventDef = framework::LaunchEventDef;

namespace {
constexpr int FailuresToTell = 3;
} // namespace

// Shared by the manager and the connecting thread. The last owner closes the socket.
struct ConnManager::Attempt {
    ServerAddress server;
    std::atomic<bool> isGivenUp = false;
    std::atomic<bool> isDone = false;
    Socket socket; // only accessed by the thread until isDone is set

    void Run() {
        try {
            socket = Socket::Connect(server, isGivenUp);
        } catch (const std::exception& failure) {
            GAME_LOG(base::Tag::Network, "Connect to {0}:{1} failed: {2}", server.host, server.port, failure.what());
        }
        // Set last, also after a failure: it hands the socket over to the main thread, and an
        // empty socket means that connecting failed.
        isDone = true;
    }
};

ConnManager::ConnManager(ServerAddress server, base::Action onConnected, base::Action onConnectFailed)
    : server_(std::move(server)), cbDone_(std::move(onConnected)), tcpConnectFail_(std::move(onConnectFailed)) {}

ConnManager::~ConnManager() {
    GiveUpAttempt();
}

void ConnManager::Start() {
    GAME_LOG(base::Tag::Network, "ConnManager.Start");
    GiveUpAttempt();
    // Destroying a connection doesn't raise OnClosed, so OnConnClosed isn't called from here.
    conn_ = nullptr;
    startTime_ = Seconds();
    // Without an end time, the first attempt needn't wait out the interval.
    completeTime_ = std::nullopt;
    connectRetryCount_ = 0;
}

void ConnManager::Stop() {
    GAME_LOG(base::Tag::Network, "ConnManager.Stop");
    GiveUpAttempt();
    conn_ = nullptr;
    startTime_ = std::nullopt;
    connectRetryCount_ = 0;
}

bool ConnManager::CanTry() const {
    // An attempt that ended at second 10 lets the next one begin at 13.
    const bool isRested = !completeTime_ || Seconds() - *completeTime_ >= Define::ConnectIntervalSeconds;
    return startTime_ && !attempt_ && isRested && !IsOk();
}

void ConnManager::TryConnect() {
    if (!CanTry()) return;
    EventDispatcher::TriggerEvent(LaunchEventDef::GatewayTcpConnecting, "");
    if (!startTime_) return; // stopped by a listener
    reachability_ = Device::GetReachability();
    if (!server_ || (reachability_ == Reachability::None && !Device::IsThisMachine(server_.host))) {
        GAME_LOG(base::Tag::Network, "network not reachable");
        // Counts as a failed attempt, so the interval and the failure count apply here too.
        return OnConnectCompleted(Socket());
    }
    GAME_LOG(base::Tag::Network, "try connect");
    attempt_ = std::make_shared<Attempt>();
    attempt_->server = server_;
    std::thread([attempt = attempt_] { attempt->Run(); }).detach();
}

void ConnManager::GiveUpAttempt() {
    if (const auto attempt = std::exchange(attempt_, nullptr)) attempt->isGivenUp = true;
}

void ConnManager::Update() {
    if (conn_) {
        const Reachability now = Device::GetReachability();
        if (now != reachability_ && IsOk()) {
            GAME_LOG(base::Tag::Network, "Network changed: {0} --> {1}", reachability_, now);
            reachability_ = now;
            // Raises OnClosed at once, which sets startTime_, so TryConnect below can already
            // reconnect in this call.
            conn_->Close();
        } else {
            conn_->Update();
        }
    }
    TryConnect();
    if (!attempt_ || !attempt_->isDone) return;
    Socket socket = std::move(attempt_->socket);
    // Drop the attempt before the callbacks run, because they may call Start or Stop.
    GiveUpAttempt();
    if (!socket) GAME_LOG(base::Tag::Network, "TcpClient Connect Fail");
    OnConnectCompleted(std::move(socket));
}

void ConnManager::OnConnectCompleted(Socket socket) {
    completeTime_ = Seconds();
    if (socket) {
        // Replaces a closed connection, which was kept so that its remaining messages could be
        // taken while reconnecting.
        conn_ = std::make_unique<Connection>(std::move(socket));
        conn_->OnClosed = base::Bind<&ConnManager::OnConnClosed>(this);
        startTime_ = std::nullopt;
        connectRetryCount_ = 0;
        EventDispatcher::TriggerEvent(LaunchEventDef::GatewayTcpConnected, "");
        if (IsOk() && cbDone_) cbDone_();
        return;
    }
    // Tells at the third failure in a row and at each later one until the count is reset. This
    // comes last, as the callback may call Stop.
    if (++connectRetryCount_ >= FailuresToTell && tcpConnectFail_) tcpConnectFail_();
}

void ConnManager::OnConnClosed() {
    GAME_LOG(base::Tag::Network, "ConnManager.OnConnClosed");
    startTime_ = Seconds();
}

bool ConnManager::TrySend(uint32_t seqNo, protocol::MessageID id, std::string_view body) {
    return conn_ && conn_->TrySend(protocol::Packet::Pack(protocol::RequestFrame{seqNo, id, body}));
}

bool ConnManager::TryReceive(Message& message) {
    return conn_ && conn_->TryReceive(message);
}

} // namespace network
