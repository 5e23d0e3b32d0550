/*
 * Resolves a server's name, connects to it and then exchanges bytes with blocking calls. Connect
 * lets several non-blocking sockets compete: BeginConnect starts one per address, and
 * TakeConnected waits briefly for a result, so that the loop can check the time and the cancel
 * flag in between. The first to succeed is returned in blocking mode; the rest are closed with the
 * vector that owns them.
 */
#include "network/Socket.h"

#include "base/EngineLog.h"
#include "base/Exceptions.h"
#include "base/Logger.h"
#include "base/Text.h"
#include "network/Define.h"

#include <fcntl.h>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <cstring>
#include <memory>
#include <vector>

namespace network {

namespace {

using base::Format;
using base::IOException;

// How often Connect checks whether it was cancelled.
constexpr int GiveUpMilliseconds = 20;
// An address that doesn't answer must not use up the attempt, so the next one is tried beside it after this time.
constexpr std::chrono::milliseconds HeadStart{250};

using Addresses = std::unique_ptr<addrinfo, void (*)(addrinfo*)>;

Addresses Resolve(const ServerAddress& server) {
    addrinfo wanted{};
    // Accepts both IPv4 and IPv6 addresses.
    wanted.ai_family = AF_UNSPEC;
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    const int error = getaddrinfo(server.host.c_str(), std::to_string(server.port).c_str(), &wanted, &found);
    if (error == 0) return {found, &freeaddrinfo};
    const std::string failure = error == EAI_NONAME ? "域名" + server.host + "无解析记录"
                                                    : Format("服务器地址解析失败: {0}", gai_strerror(error));
    base::EngineLog::Error(failure);
    throw IOException(failure);
}

void Set(int handle, int level, int option, int value) {
    setsockopt(handle, level, option, &value, sizeof value);
}

} // namespace

Socket::~Socket() {
    if (handle_ >= 0) close(handle_);
}

Socket Socket::Connect(const ServerAddress& server, const std::atomic<bool>& isGivenUp) {
    // Owns the address list. The pointers collected below point into it, so it must live until
    // Connect returns.
    const Addresses found = Resolve(server);
    std::vector<const addrinfo*> addresses;
    for (const addrinfo* one = found.get(); one; one = one->ai_next) addresses.push_back(one);
    // Start with a different address each time, to distribute clients over all servers.
    const auto start = std::chrono::system_clock::now().time_since_epoch() / std::chrono::milliseconds(1);
    const auto begin = std::chrono::steady_clock::now();
    std::vector<Socket> connecting;
    int error = 0;
    for (size_t tried = 0; !isGivenUp;) {
        const auto elapsed = std::chrono::steady_clock::now() - begin;
        if (elapsed >= std::chrono::seconds(Define::ConnectIntervalSeconds)) break;
        // Starts the first address at once and the others 250 ms apart: with two tried, the third
        // waits until 500 ms after the beginning. If no attempt is pending, the next address
        // doesn't wait.
        if (tried < addresses.size() && (connecting.empty() || elapsed >= tried * HeadStart)) {
            // With three addresses and a start that leaves remainder 2, the order is 2, 0, 1.
            const addrinfo& address = *addresses[(static_cast<size_t>(start) + tried++) % addresses.size()];
            Socket socket(::socket(address.ai_family, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0));
            error = socket ? socket.BeginConnect(address.ai_addr, address.ai_addrlen) : errno;
            if (error == 0) connecting.push_back(std::move(socket));
        } else if (connecting.empty()) {
            // All addresses were tried and none is pending, so the last recorded error is
            // reported.
            throw IOException(std::strerror(error));
        } else if (Socket socket = TakeConnected(connecting, error)) {
            return socket;
        }
    }
    throw IOException(std::strerror(ETIMEDOUT));
}

int Socket::BeginConnect(const sockaddr* address, unsigned size) {
    // The buffer sizes are set before connecting, because TCP agrees on its window scaling during
    // the handshake.
    Set(handle_, IPPROTO_TCP, TCP_NODELAY, 1);
    Set(handle_, SOL_SOCKET, SO_RCVBUF, Define::ReceiveBufferSize);
    Set(handle_, SOL_SOCKET, SO_SNDBUF, Define::SendBufferSize);
    // A non-blocking connect normally reports EINPROGRESS, which means started, not failed.
    return connect(handle_, address, size) == 0 || errno == EINPROGRESS ? 0 : errno;
}

Socket Socket::TakeConnected(std::vector<Socket>& connecting, int& error) {
    std::vector<pollfd> waiting;
    for (const Socket& socket : connecting) waiting.push_back({socket.handle_, POLLOUT, 0});
    poll(waiting.data(), waiting.size(), GiveUpMilliseconds);
    // Runs backwards, so that erasing an entry doesn't shift those still to be visited, and the
    // indexes of both vectors keep matching.
    for (size_t i = waiting.size(); i-- > 0;) {
        if (waiting[i].revents == 0) continue;
        Socket socket = std::move(connecting[i]);
        connecting.erase(connecting.begin() + static_cast<std::ptrdiff_t>(i));
        socklen_t errorSize = sizeof error;
        // An event says merely that the attempt has ended; SO_ERROR tells whether it succeeded. A
        // failed socket is closed when the local variable goes out of scope.
        getsockopt(socket.handle_, SOL_SOCKET, SO_ERROR, &error, &errorSize);
        if (error != 0) continue;
        // Switch back to blocking mode.
        fcntl(socket.handle_, F_SETFL, fcntl(socket.handle_, F_GETFL) & ~O_NONBLOCK);
        return socket;
    }
    return {};
}

size_t Socket::Read(char* into, size_t size) {
    for (;;) {
        // A count of 0 means that the peer closed the connection. Errors also return 0 after being
        // logged, so callers can't tell them apart, and size must not be 0.
        const ssize_t count = recv(handle_, into, size, 0);
        if (count >= 0) return static_cast<size_t>(count);
        if (errno == EINTR) continue;
        GAME_LOG("ReadFull: {0}", std::strerror(errno));
        return 0;
    }
}

bool Socket::Write(std::string_view bytes) {
    while (!bytes.empty()) {
        // Without MSG_NOSIGNAL, writing to a closed connection would raise SIGPIPE, which ends the
        // process by default. A call may accept just some of the bytes, so the loop sends the
        // remainder.
        const ssize_t count = send(handle_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (count < 0 && errno != EINTR) {
            GAME_LOG("WritePacket: {0}", std::strerror(errno));
            return false;
        }
        if (count > 0) bytes.remove_prefix(static_cast<size_t>(count));
    }
    return true;
}

void Socket::Shutdown() {
    // The handle stays open until the destructor, so its number can't be reused while another
    // thread still reads from it.
    if (handle_ >= 0) shutdown(handle_, SHUT_RDWR);
}

} // namespace network
