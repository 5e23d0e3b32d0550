// The server's event loop: timers, TCP connections and HTTP, on a single thread. Only accepts local connections.
#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

struct event_base;

namespace sandbox {

// A TCP connection. It stays open while it is referenced; Cut closes it immediately.
class Connection {
public:
    virtual ~Connection() = default;
    virtual void Send(std::string_view bytes) = 0;
    virtual void Cut() = 0;
    virtual bool IsOpen() const = 0;

    std::function<void(std::string_view bytes)> OnBytes;
    std::function<void()> OnEnd; // not called after Cut
};

struct HttpCall {
    std::string method;
    std::string path; // without the query
    std::string body;
};
struct HttpAnswer {
    int status = 200;
    std::string body;
};

class Loop {
public:
    Loop();
    ~Loop();
    Loop(const Loop&) = delete;
    Loop& operator=(const Loop&) = delete;

    void Run();
    void Stop();
    void After(std::chrono::milliseconds delay, std::function<void()> work);
    // Port 0 selects any free port. Returns the port; throws IOException if it is in use.
    int Listen(int port, std::function<void(std::shared_ptr<Connection>)> onConnection);
    int ListenHttp(int port, std::function<HttpAnswer(const HttpCall&)> onCall);

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

} // namespace sandbox
