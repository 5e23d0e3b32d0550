// A server that does what the test says, step by step, in the test's own thread. The client's time stands still unless
// the test lets it pass.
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

// Frames go by until it holds. Real time passes only while sockets and threads work.
void Until(const std::function<bool()>& condition);
// That many seconds for the client, in frames of a quarter.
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
    // The next request, heartbeats left out.
    Received Next();
    // What came until now.
    std::vector<Received> All();
    bool HasConnection();

    void Answer(const Received& request, protocol::Code code = protocol::Code::Success, const std::string& body = {});
    void Push(protocol::MessageID id, uint32_t seqNo, const std::string& body = {});
    void SendBytes(std::string_view bytes);
    void Cut(); // the connection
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

// A client that has logged in, and its server.
class SessionTest : public testing::Test {
protected:
    SessionTest();
    ~SessionTest() override;
    // Up to the server's acceptance.
    void Connect();
    void AcceptConnection();

    // A callback that adds its code to the answers.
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
