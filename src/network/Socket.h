// A TCP connection. Read and Write block; Shutdown unblocks them and can be called from any thread.
#pragma once

#include <atomic>
#include <cstddef>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

struct sockaddr;

namespace network {

// A server's host and port. The name is resolved when connecting.
struct ServerAddress {
    std::string host;
    int port = 0;

    explicit operator bool() const { return !host.empty() && port != 0; }
    bool operator==(const ServerAddress&) const = default;
};

class Socket {
public:
    Socket() = default;
    explicit Socket(int handle) : handle_(handle) {}
    Socket(Socket&& other) noexcept : handle_(std::exchange(other.handle_, -1)) {}
    Socket& operator=(Socket&& other) noexcept {
        std::swap(handle_, other.handle_);
        return *this;
    }
    ~Socket();

    // Blocks until the server accepts or refuses, time is up, or `isGivenUp` is set. The time starts once the server's
    // name is resolved, because a name server that doesn't answer delays that by seconds. Throws IOException.
    static Socket Connect(const ServerAddress& server, const std::atomic<bool>& isGivenUp);

    explicit operator bool() const { return handle_ >= 0; }
    // Returns the number of bytes read, or 0 if the connection has ended.
    size_t Read(char* into, size_t size);
    bool Write(std::string_view bytes);
    void Shutdown();

private:
    // Returns 0 or errno.
    int BeginConnect(const sockaddr* address, unsigned size);
    // Waits for a moment. Returns the first socket that has connected, if any, and removes those that have failed.
    static Socket TakeConnected(std::vector<Socket>& connecting, int& error);

    int handle_ = -1;
};

} // namespace network
