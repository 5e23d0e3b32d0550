/*
 * Measures what a request costs the main thread, without the server's work or the wait for the
 * network. A small server on a second thread answers over a real loopback connection. The main
 * thread sends one request, then steps the application until its reply has come before sending the
 * next. The connection has to end before the server is destroyed, since its destructor waits for
 * the thread.
 */
#include "base/EngineLog.h"
#include "benchmarks/Bench.h"
#include "network/NetManager.h"
#include "network/ServerEntry.h"
#include "platform/Application.h"
#include "protocol/Packet.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <ctime>
#include <thread>

using namespace network;
using protocol::MessageID;

namespace {

// Accepts all requests, on its own thread, until the connection ends.
class Granter {
public:
    Granter() : listener_(socket(AF_INET, SOCK_STREAM, 0)) {
        address_.sin_family = AF_INET;
        address_.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address_;
        // The port is still 0 here, so the system picks a free one, which getsockname then writes
        // back to address_ for Port(). All this is done before the constructor returns, so a
        // client can connect at once.
        bind(listener_, reinterpret_cast<sockaddr*>(&address_), size);
        listen(listener_, 1);
        getsockname(listener_, reinterpret_cast<sockaddr*>(&address_), &size);
        thread_ = std::thread([this] { Serve(); });
    }
    ~Granter() {
        // Blocks until Serve returns, which needs a client that has connected and then closed its
        // connection.
        thread_.join();
        close(listener_);
    }
    int Port() const { return ntohs(address_.sin_port); }

private:
    void Serve() {
        const int line = accept(listener_, nullptr, nullptr);
        protocol::FrameCutter frames(protocol::RequestFrame::HeaderSize);
        char buffer[4096];
        // Ends at 0, when the other side has closed, and at a negative size, on an error. TCP
        // keeps no message borders: a read may hold several frames or part of one, so frames are
        // cut from all bytes received so far.
        for (ssize_t size = 0; (size = recv(line, buffer, sizeof buffer, 0)) > 0;) {
            frames.Add({buffer, static_cast<size_t>(size)});
            std::string answers;
            for (std::string_view frame; frames.Next(frame);) {
                const auto request = protocol::Packet::UnpackRequest(frame);
                answers += protocol::Packet::Pack(protocol::ReplyFrame{request.seqNo, request.id, {}, 0, {}});
            }
            // Without MSG_NOSIGNAL, writing to a closed connection would raise SIGPIPE and end the
            // process.
            if (send(line, answers.data(), answers.size(), MSG_NOSIGNAL) < 0) break;
        }
        close(line);
    }

    int listener_;
    sockaddr_in address_{};
    std::thread thread_;
};

// Counts the processor time of the calling thread alone, so neither sleeping nor the server's
// thread adds to it.
double ThreadSeconds() {
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

} // namespace

// Main thread time of a request: the call, the frame that sends it, and the frame that delivers the reply.
BENCH("request_overhead_us", "us") {
    constexpr int Requests = 1000;
    double best = 1e9;
    for (int round = 0; round < 5; round++) {
        platform::Application application;
        Granter server;
        ServerEntry::SetGateway({.Host = "127.0.0.1", .Port = server.Port()}, 0);
        bool isConnected = false;
        NetManager::Start("session", [&] { isConnected = true; });
        while (!isConnected) application.Step(0);

        int answered = 0;
        double spent = 0;
        const auto count = [&](const auto& work) {
            const double start = ThreadSeconds();
            work();
            spent += ThreadSeconds() - start;
        };
        for (int i = 0; i < Requests; i++) {
            count([&] {
                NetManager::Call<MessageID::UpgradeHero>({.Id = 3, .Num = 10}, [&](const auto&) { answered++; });
                application.Step(0);
            });
            // Request i is answered once the counter reaches i + 1, so there is never more than
            // one under way.
            while (answered <= i) {
                std::this_thread::sleep_for(std::chrono::microseconds(50)); // simulates the time between frames
                count([&] { application.Step(0); });
            }
        }
        best = std::min(best, spent / Requests);
        // Must come before server goes out of scope at the end of the round, or its destructor
        // would wait for a connection that is still open.
        NetManager::Release();
    }
    return best * 1e6;
}
