#include "network/TestGateway.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <optional>
#include <thread>

namespace network {

using protocol::Code;
using protocol::MessageID;

void Until(const std::function<bool()>& condition) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) throw std::runtime_error("it never came about");
        platform::Application::Current().Step(0);
        std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
}

void Pass(double seconds) {
    for (; seconds > 0; seconds -= 0.25) {
        platform::Application::Current().Step(0.25);
        std::this_thread::sleep_for(std::chrono::microseconds(300)); // lets the network threads run
    }
}

TestGateway::TestGateway() : listener_(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    bind(listener_, reinterpret_cast<sockaddr*>(&address), size);
    listen(listener_, 8);
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
}

TestGateway::~TestGateway() {
    Cut();
    StopListening();
}

void TestGateway::StopListening() {
    if (listener_ >= 0) close(std::exchange(listener_, -1));
}

void TestGateway::Cut() {
    if (connection_ >= 0) close(std::exchange(connection_, -1));
    frames_ = protocol::FrameCutter(protocol::RequestFrame::HeaderSize);
}

void TestGateway::Look() {
    if (connection_ < 0 && listener_ >= 0) connection_ = accept4(listener_, nullptr, nullptr, SOCK_NONBLOCK);
    char buffer[4096];
    ssize_t size = -1;
    while (connection_ >= 0 && (size = recv(connection_, buffer, sizeof buffer, 0)) > 0)
        frames_.Add({buffer, static_cast<size_t>(size)});
    std::string_view frame;
    while (frames_.Next(frame)) {
        const protocol::RequestFrame request = protocol::Packet::UnpackRequest(frame);
        received_.push_back({request.seqNo, request.id, std::string(request.body)});
    }
    if (size == 0) Cut();
}

bool TestGateway::HasConnection() {
    Look();
    return connection_ >= 0;
}

Received TestGateway::Next() {
    std::optional<Received> next;
    Until([&] {
        Look();
        std::erase_if(received_, [](const Received& one) { return one.id == MessageID::Heartbeat; });
        if (received_.empty()) return false;
        next = received_.front();
        received_.erase(received_.begin());
        return true;
    });
    return *next;
}

std::vector<Received> TestGateway::All() {
    Look();
    return std::exchange(received_, {});
}

void TestGateway::Answer(const Received& request, Code code, const std::string& body) {
    SendBytes(protocol::Packet::Pack(protocol::ReplyFrame{request.seqNo, request.id, code, 0, body}));
}

void TestGateway::Push(MessageID id, uint32_t seqNo, const std::string& body) {
    SendBytes(protocol::Packet::Pack(protocol::ReplyFrame{seqNo, id, Code::Success, 0, body}));
}

void TestGateway::SendBytes(std::string_view bytes) {
    ASSERT_EQ(send(connection_, bytes.data(), bytes.size(), MSG_NOSIGNAL), static_cast<ssize_t>(bytes.size()));
}

SessionTest::SessionTest() {
    ServerEntry::SetGateway({.Host = "127.0.0.1", .Port = gateway.Port()}, 0);
}

SessionTest::~SessionTest() {
    NetManager::Release();
    application.Step(); // completes pending requests
}

void SessionTest::Connect() {
    NetManager::RegisterListener(&listener);
    NetManager::Start("session7", [this] { connected++; });
    AcceptConnection();
}

void SessionTest::AcceptConnection() {
    const Received connect = gateway.Next();
    ASSERT_EQ(connect.id, MessageID::Connect);
    EXPECT_EQ(connect.As<protocol::ConnectC2S>().GameSessionId, "session7");
    gateway.Answer(connect);
    Until([&] { return connected > 0; });
}

} // namespace network
