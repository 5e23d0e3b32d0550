// A gateway controlled step by step by the test, on the test's own thread. The client's clock only advances when the
// test requests it.
#pragma once

#include "network/Heartbeat.h"
#include "network/NetManager.h"
#include "network/ServerEntry.h"
#include "platform/Application.h"
#include "protocol/Packet.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

namespace network {

// Runs frames until the condition holds. Only waits in real time for sockets and threads.
void Until(const std::function<bool()>& condition);
// Advances the client's clock by that many seconds, in frames of 0.25 s.
void Pass(double seconds);

struct Received {
    uint32_t seqNo;
    protocol::MessageID id;
    std::string body;

    template <class M>
    M As() const {
        return protocol::Decode<M>(body);
    }
};

class TestGateway {
public:
    TestGateway();
    ~TestGateway();

    int Port() const { return port_; }
    // Returns the next request, ignoring heartbeats.
    Received Next();
    // Returns all requests received so far.
    std::vector<Received> All();
    bool HasConnection();

    void Answer(const Received& request, protocol::Code code = protocol::Code::Success, const std::string& body = {});
    void Push(protocol::MessageID id, uint32_t seqNo, const std::string& body = {});
    void SendBytes(std::string_view bytes);
    void Cut(); // closes the connection
    void StopListening();

private:
    void Look();

    int listener_;
    int connection_ = -1;
    int port_ = 0;
    protocol::FrameCutter frames_{protocol::RequestFrame::HeaderSize};
    std::vector<Received> received_;
};

struct Listener : INetworkListener {
    void OnConnectionFailed() override { log.push_back("refused"); }
    void OnConnectionStop() override { log.push_back("stop"); }
    void OnKeepHeartbeat() override {
        heartbeats++;
        heartbeat.Send();
    }
    void OnPaused(base::Action retryCall) override {
        log.push_back("paused");
        retry = retryCall;
    }
    void OnWaiting(const std::string& key) override { masks.push_back(key); }
    void OnWaitingDone(const std::string& key) override { std::erase(masks, key); }

    std::vector<std::string> log;
    std::vector<std::string> masks;
    base::Action retry;
    int heartbeats = 0;
    Heartbeat heartbeat;
};

// A logged-in client and its server.
class SessionTest : public testing::Test {
protected:
    SessionTest();
    ~SessionTest() override;
    // Connects until the server accepts the session.
    void Connect();
    void AcceptConnection();

    // Returns a callback that records its result code in `answers`.
    auto Note() {
        return [this](const auto& reply) { answers.push_back(reply.Code); };
    }

    platform::Application application;
    TestGateway gateway;
    Listener listener;
    int connected = 0;
    std::vector<protocol::Code> answers;
};

} // namespace network
